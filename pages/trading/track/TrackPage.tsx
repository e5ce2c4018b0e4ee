/*
 * Builds the page that shows a wallet's money, positions and orders under tabs, and that starts a
 * reconcile on request. The chosen tab goes into useTrackData, and the readings that come back
 * feed the figures, the notices and the body of that tab. A settled reconcile and a fired standing
 * instruction both lead back to the same refresh, so the views change through new readings and not
 * by local edits. The helpers at the end turn figures and counts into sentences without touching
 * any state.
 */
import { RefreshCw } from "lucide-react";
import { useEffect, useEffectEvent, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { ReconcileResult } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatUsdSigned, isMissing, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { runningEngine } from "#ui/shell/store/appStoreValue";
import { useApp, useAppSource } from "#ui/shell/store/useApp";
import { FillLedger } from "./lists/FillLedger";
import { OrderLog } from "./lists/OrderLog";
import { RestingOrders } from "./lists/RestingOrders";
import { StandingList } from "./lists/StandingList";
import { PaperPortfolioPanel } from "./paper/PaperPortfolioPanel";
import { hasNoWallet, PositionsTab } from "./positions/PositionsTab";
import { type TrackTab, trackTabs } from "./trackTabs";
import { type TrackData, useTrackData } from "./useTrackData";
import { VenuePnlPanel } from "./venue/VenuePnlPanel";
import { WalletFigures } from "./WalletFigures";
import "./track.css";

/**
 * Inclusive, and in either direction: 25.00 against 24.00 agrees, 25.00 against 23.90 does not.
 */
const LARGEST_GAP_USD = 1;
/** Floating point may make a gap of exactly one dollar a little larger. */
const FLOAT_ERROR_USD = 1e-9;

/** What the user really did: money, positions and orders as the exchange's ledger has them. */
export function TrackPage({ onNav }: Pick<PageProps, "onNav">) {
  // useState keeps only the value from the first render, so a later anchor does not move the user
  // off a tab they picked.
  const [tab, setTab] = useState<TrackTab>(useAnchor("track") ?? "positions");
  const data = useTrackData(tab);
  const app = useAppSource();
  const toast = useToast();
  const { isBusy: isReconciling, run } = useAction();
  const wallet = data.wallet.last;
  const notes = wallet ?? data.wallet.standIn;
  const isWalletMissing = useApp(hasNoWallet);
  const comparison = comparePnl(wallet?.venueCashPnlUsd, wallet?.walletPnlUsd);
  // An instruction that has fired no longer counts, even if it is still armed: three armed ones,
  // one of them with a firedAt, give 2. Before the list has loaded the count is 0, which hides the
  // badge.
  const armedCount = data.standing.last?.filter(({ armed, firedAt }) => armed && !firedAt).length ?? 0;

  // An effect event sees the data of the latest render, so the subscription below can stay in
  // place with no dependencies and still call the current refresh.
  const onInstructionFired = useEffectEvent(() => void data.refresh());
  // The arrow returns what onStanding returns, and React takes that as the cleanup. Braces without
  // a return would lose it.
  useEffect(() => tavrek.terminal.onStanding(() => onInstructionFired()), []);

  const reconcile = () =>
    run(() => tavrek.terminal.reconcile(), {
      // A note takes the place of the counts. The snapshot is read when the answer arrives, not
      // when the button was rendered, so an engine that stopped during the run turns the note into
      // an error.
      onSuccess: (result) => {
        if (result.note)
          toast.push(result.note, runningEngine(app.getSnapshot()) === null ? "error" : "info");
        else toast.success(describeReconcile(result));
      },
      onSettled: data.refresh,
    });
  // The market is set before the navigation, so that the page which opens can already find it.
  const openMarket = (conditionId: string) => {
    setCurrentMarket(conditionId);
    onNav("market");
  };

  // The comparison shows in one of two places: a disagreement as a warning above the tabs, an
  // agreement as a quiet line below them. The note about unreconciled fills is held back while no
  // wallet is set up.
  return (
    <PageFrame
      title="Track"
      subtitle="What you actually did, priced from Polymarket's own ledger — not from what we asked for."
      problem={data.problem}
      asOf={data.asOf}
      actions={
        <GlassButton icon={RefreshCw} disabled={isReconciling} isBusy={isReconciling} onClick={reconcile}>
          Reconcile fills
        </GlassButton>
      }
    >
      <EngineDownBanner />
      <WalletFigures record={wallet ?? {}} current={data.wallet.current ?? {}} />
      <VenuePnlPanel />
      <div className="tavrek-track-notes">
        {comparison && !comparison.agrees && <NoticeBox tone="warn">{comparison.text}</NoticeBox>}
        <NoticeBox tone="warn">{!isWalletMissing && notes?.unreconciledNote}</NoticeBox>
        <NoticeBox>{notes?.redeemableNote}</NoticeBox>
      </div>
      <TabStrip>
        {trackTabs.map(({ id, label }) => (
          <TabButton key={id} active={id === tab} onClick={() => setTab(id)}>
            {label}
            {id === "standing" && armedCount > 0 && <span className="tavrek-count">{armedCount}</span>}
          </TabButton>
        ))}
      </TabStrip>
      <TabBody tab={tab} data={data} onOpen={openMarket} onRefresh={data.refresh} />
      {comparison?.agrees && <p className="tavrek-agreement">{comparison.text}</p>}
    </PageFrame>
  );
}

interface TabBodyProps {
  tab: TrackTab;
  data: TrackData;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/**
 * The two callbacks travel together as the rest object, so a callback added to the props reaches
 * each view that spreads it.
 */
function TabBody({ tab, data, ...actions }: TabBodyProps) {
  // The paper panel returns early because it is not wrapped in the card that the other tabs share.
  if (tab === "paper") {
    return <PaperPortfolioPanel paper={data.paper} orders={data.paperOrders} {...actions} />;
  }
  // One view is mounted at a time, so switching tabs discards whatever local state the previous
  // view held.
  return (
    <Card className="is-tabbed">
      {tab === "positions" && <PositionsTab wallet={data.wallet} {...actions} />}
      {tab === "orders" && <RestingOrders orders={data.orders} {...actions} />}
      {tab === "standing" && <StandingList instructions={data.standing} {...actions} />}
      {tab === "fills" && <FillLedger fills={data.fills} onOpen={actions.onOpen} />}
      {tab === "log" && <OrderLog entries={data.log} onOpen={actions.onOpen} />}
    </Card>
  );
}

/** Compares the exchange's P&L of the wallet with our ledger's; null when either is unknown. */
export function comparePnl(
  venueUsd: Maybe<number>,
  ledgerUsd: Maybe<number>,
): { agrees: boolean; text: string } | null {
  // Without this check an undefined side would make the difference NaN and a null side would count
  // as zero, and either could produce a false verdict.
  if (isMissing(venueUsd) || isMissing(ledgerUsd)) return null;
  // 16.1 - 15.1 comes out as 1.0000000000000018, which the added tolerance still accepts. A gap of
  // 1.01 is refused.
  const agrees = Math.abs(venueUsd - ledgerUsd) <= LARGEST_GAP_USD + FLOAT_ERROR_USD;
  // Each branch continues the sentence right after the exchange's figure, hence the leading dash
  // or comma, and ends it with its own full stop.
  const verdict = agrees
    ? " — ours agrees. The small gap is entry fees, which their average price excludes."
    : `, against ${formatUsdSigned(ledgerUsd)} from our ledger. They disagree, so treat neither as settled until a reconcile closes the gap.`;
  const text = `Polymarket’s own P&L across the positions still in this wallet is ${formatUsdSigned(venueUsd)}${verdict} This compares the wallet, not your record: the Realised figure covers every market with fills, redeemed winners included.`;
  return { agrees, text };
}

/** Reconciled 214 fill(s) from Polymarket's ledger: 6 new, 5 order(s) matched. */
export function describeReconcile({ scanned, inserted, matched, corrected }: ReconcileResult): string {
  // Zero and absent both drop the clause; 2 adds ", 2 re-filed under the right outcome".
  const refiled = corrected ? `, ${corrected} re-filed under the right outcome` : "";
  // A count that is absent shows the missing mark, while a real 0 is kept and printed as 0.
  const counts = `${inserted ?? missingMark} new, ${matched ?? missingMark} order(s) matched${refiled}`;
  return `Reconciled ${scanned ?? 0} fill(s) from Polymarket's ledger: ${counts}.`;
}
