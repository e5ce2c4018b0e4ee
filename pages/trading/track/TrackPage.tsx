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
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { comparePnl } from "./comparePnl";
import { describeReconcile } from "./describeReconcile";
import { useFirstTab } from "./firstTab";
import { TabBody } from "./TabBody";
import { trackTabs } from "./trackTabs";
import { useTrackData } from "./useTrackData";
import { VenuePnlPanel } from "./venue/VenuePnlPanel";
import { WalletFigures } from "./WalletFigures";
import "./track.css";

/** What the user really did: money, positions and orders as the exchange's ledger has them. */
export function TrackPage({ onNav }: Pick<PageProps, "onNav">) {
  const [tab, setTab] = useState(useFirstTab());
  const { parts: data, problem, reload } = useTrackData(tab);
  const toast = useToast();
  const { isBusy: isReconciling, run } = useAction();
  const { wallet, standing = [] } = data;
  const armedCount = standing.filter(({ armed, firedAt }) => armed && !firedAt).length;

  useEffect(() => tavrek.terminal.onStanding(() => void reload()), [reload]);

  const reconcile = () =>
    run(() => tavrek.terminal.reconcile(), {
      onSuccess: (result) => {
        if (result.note) toast.push(result.note, isBackendDownText(result.note) ? "error" : "info");
        else toast.success(describeReconcile(result));
      },
      onSettled: reload,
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
