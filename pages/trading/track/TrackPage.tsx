import { RefreshCw } from "lucide-react";
import { useEffect, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { ReconcileResult } from "#model/engine/terminalPortfolio";
import { isBackendDownText } from "#model/texts/backendDownText";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatUsdSigned, isMissing, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import type { PartProblems } from "#ui/kit/polling/usePolledParts";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { FillLedger } from "./lists/FillLedger";
import { OrderLog } from "./lists/OrderLog";
import { RestingOrders } from "./lists/RestingOrders";
import { StandingList } from "./lists/StandingList";
import { PaperPortfolioPanel } from "./paper/PaperPortfolioPanel";
import { PositionsTab } from "./positions/PositionsTab";
import { type TrackTab, trackTabs } from "./trackTabs";
import { type TrackData, useTrackData } from "./useTrackData";
import { VenuePnlPanel } from "./venue/VenuePnlPanel";
import { WalletFigures } from "./WalletFigures";
import "./track.css";

const LARGEST_GAP_USD = 1;
/** Floating point may make a gap of exactly one dollar a little larger. */
const FLOAT_ERROR_USD = 1e-9;

/** What the user really did: money, positions and orders as the exchange's ledger has them. */
export function TrackPage({ onNav }: Pick<PageProps, "onNav">) {
  const [tab, setTab] = useState<TrackTab>(useAnchor("track") ?? "positions");
  const { parts: data, problem, problems, reload } = useTrackData(tab);
  const toast = useToast();
  const { isBusy: isReconciling, run } = useAction();
  const { wallet, standing = [] } = data;
  const comparison = comparePnl(wallet?.venueCashPnlUsd, wallet?.walletPnlUsd);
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
      <EngineDownBanner />
      <WalletFigures wallet={wallet} />
      <VenuePnlPanel />
      <div className="tavrek-track-notes">
        {comparison && !comparison.agrees && <NoticeBox tone="warn">{comparison.text}</NoticeBox>}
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
      <TabBody tab={tab} data={data} problems={problems} onOpen={openMarket} onRefresh={reload} />
      {comparison?.agrees && <p className="tavrek-agreement">{comparison.text}</p>}
    </PageFrame>
  );
}

interface TabBodyProps {
  tab: TrackTab;
  data: Partial<TrackData>;
  problems: PartProblems<TrackData>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

function TabBody({ tab, data, problems, ...actions }: TabBodyProps) {
  if (tab === "paper") {
    return (
      <PaperPortfolioPanel
        portfolio={data.paper}
        problem={problems.paper}
        orders={data.paperOrders}
        ordersProblem={problems.paperOrders}
        {...actions}
      />
    );
  }
  return (
    <Card className="is-tabbed">
      {tab === "positions" && <PositionsTab wallet={data.wallet} problem={problems.wallet} {...actions} />}
      {tab === "orders" && <RestingOrders orders={data.orders} problem={problems.orders} {...actions} />}
      {tab === "standing" && (
        <StandingList instructions={data.standing} problem={problems.standing} {...actions} />
      )}
      {tab === "fills" && <FillLedger fills={data.fills} problem={problems.fills} onOpen={actions.onOpen} />}
      {tab === "log" && <OrderLog entries={data.log} problem={problems.log} onOpen={actions.onOpen} />}
    </Card>
  );
}

/** Compares the exchange's P&L of the wallet with our ledger's; null when either is unknown. */
export function comparePnl(
  venueUsd: Maybe<number>,
  ledgerUsd: Maybe<number>,
): { agrees: boolean; text: string } | null {
  if (isMissing(venueUsd) || isMissing(ledgerUsd)) return null;
  const agrees = Math.abs(venueUsd - ledgerUsd) <= LARGEST_GAP_USD + FLOAT_ERROR_USD;
  const verdict = agrees
    ? " — ours agrees. The small gap is entry fees, which their average price excludes."
    : `, against ${formatUsdSigned(ledgerUsd)} from our ledger. They disagree, so treat neither as settled until a reconcile closes the gap.`;
  const text = `Polymarket’s own P&L across the positions still in this wallet is ${formatUsdSigned(venueUsd)}${verdict} This compares the wallet, not your record: the Realised figure covers every market with fills, redeemed winners included.`;
  return { agrees, text };
}

/** Reconciled 214 fill(s) from Polymarket's ledger: 6 new, 5 order(s) matched. */
export function describeReconcile({ scanned, inserted, matched, corrected }: ReconcileResult): string {
  const refiled = corrected ? `, ${corrected} re-filed under the right outcome` : "";
  const counts = `${inserted ?? missingMark} new, ${matched ?? missingMark} order(s) matched${refiled}`;
  return `Reconciled ${scanned ?? 0} fill(s) from Polymarket's ledger: ${counts}.`;
}
