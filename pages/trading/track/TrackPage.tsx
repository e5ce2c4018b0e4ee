import { RefreshCw } from "lucide-react";
import { useEffect, useState } from "react";
import { isBackendDownText } from "#model/texts/backendDownText";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { comparePnl } from "./comparePnl";
import { describeReconcile } from "./describeReconcile";
import { TabBody } from "./TabBody";
import { type TrackTab, trackTabs } from "./trackTabs";
import { useChange } from "./useChange";
import { useTrackData } from "./useTrackData";
import { VenuePnlPanel } from "./venue/VenuePnlPanel";
import { WalletFigures } from "./WalletFigures";
import "./track.css";

/** What the user really did: money, positions and orders as the exchange's ledger has them. */
export function TrackPage({ onNav }: Pick<PageProps, "onNav">) {
  const [tab, setTab] = useState<TrackTab>("positions");
  const { parts: data, problem, reload } = useTrackData(tab);
  const { isBusy: isReconciling, change } = useChange(reload);
  const { wallet, standing = [] } = data;
  const armedCount = standing.filter(({ armed, firedAt }) => armed && !firedAt).length;

  useEffect(() => tavrek.terminal.onStanding(() => void reload()), [reload]);

  const reconcile = () =>
    change(async () => {
      const result = await tavrek.terminal.reconcile();
      if (!result.note) return { kind: "success", text: describeReconcile(result) };
      return { kind: isBackendDownText(result.note) ? "error" : "info", text: result.note };
    });
  const openMarket = (conditionId: string) => {
    setCurrentMarket(conditionId);
    onNav("market");
  };

  return (
    <PageFrame
      title="Track"
      subtitle="What you actually did, priced from Polymarket's own ledger — not from what we asked for."
      problem={problem}
      actions={
        <GlassButton icon={RefreshCw} disabled={isReconciling} isBusy={isReconciling} onClick={reconcile}>
          Reconcile fills
        </GlassButton>
      }
    >
      <WalletFigures wallet={wallet} />
      <VenuePnlPanel />
      {!isMissing(wallet?.venueCashPnlUsd) && !isMissing(wallet?.walletPnlUsd) && (
        <p className="tavrek-agreement">{comparePnl(wallet.venueCashPnlUsd, wallet.walletPnlUsd)}</p>
      )}
      <div className="tavrek-track-notes">
        <NoticeBox tone="warn">{wallet?.unreconciledNote}</NoticeBox>
        <NoticeBox>{wallet?.redeemableNote}</NoticeBox>
      </div>
      <TabStrip>
        {trackTabs.map(({ id, label }) => (
          <TabButton key={id} active={id === tab} onClick={() => setTab(id)}>
            {label}
            {id === "standing" && armedCount > 0 && <span className="tavrek-count">{armedCount}</span>}
          </TabButton>
        ))}
      </TabStrip>
      <TabBody tab={tab} data={data} onOpen={openMarket} onRefresh={reload} />
    </PageFrame>
  );
}
