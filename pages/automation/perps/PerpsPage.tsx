/*
 * Builds the page of the Perps market maker from two readings, the market board and the engine
 * status, and hands them down to the panels. Each reading has a `current` and a `last` value: the
 * notices drawn here follow `current`, while the board and most figures are taken from `last`. One
 * set of actions, sharing one confirm dialog, serves the today card, the account link and the
 * engine switch. The stored choice between simple and advanced decides whether the backtest panel
 * is mounted at all and how much the settings and the board show.
 */
import type { PerpsStatus } from "#model/engine/perps";
import { Banner } from "#ui/kit/Banner";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useConfig } from "#ui/shell/store/useConfig";
import { useStoredChoice } from "#ui/state/pageStorage";
import { EnginePageFrame } from "../widgets/EnginePageFrame";
import { PerpsBacktestPanel } from "./backtest/PerpsBacktestPanel";
import { PerpsMarketBoard } from "./markets/PerpsMarketBoard";
import { PerpsQuoteCards } from "./markets/PerpsQuoteCards";
import { PerpsRecentFills } from "./markets/PerpsRecentFills";
import { PerpsAccountLink } from "./PerpsAccountLink";
import { PerpsEngineSwitch } from "./PerpsEngineSwitch";
import { PerpsRewardsPanel } from "./PerpsRewardsPanel";
import { PerpsTodayCard } from "./PerpsTodayCard";
import { usePerpsBoard, usePerpsStatus } from "./perpsReadings";
import { PerpsMarketSelection } from "./settings/PerpsMarketSelection";
import { PerpsStrategySettings } from "./settings/PerpsStrategySettings";
import { usePerpsActions } from "./usePerpsActions";
import "./perps.css";

/** Switches, tunes and watches the market maker for perpetual futures. */
export function PerpsPage({ title }: PageProps) {
  const config = useConfig();
  // The choice is kept under this key in local storage, and the backtest panel's tests write the
  // same key to open the page in advanced mode, so a renamed key has to change there too.
  const [pageMode, setPageMode] = useStoredChoice("perpsUiMode", ["simple", "advanced"]);
  const boardReading = usePerpsBoard();
  const status = usePerpsStatus();
  // The two belong together: `confirm` asks the question and `dialog` is the element that shows
  // it, so `dialog` has to stay in the tree below or a question would have nowhere to appear.
  const [confirm, dialog] = useConfirm();
  const actions = usePerpsActions(confirm, status.invalidate);

  const isAdvanced = pageMode === "advanced";
  // A refused reply raises the notice through `reply`, while the figures come from `last`, so the
  // error and the figures are decided independently of each other.
  const { current: reply, last } = boardReading;
  // The zeros of a board that could not be built are no figures to show.
  const board = last?.ok ? last : null;

  return (
    <EnginePageFrame
      title={title}
      subtitle="Polymarket Perps market maker. Rests post-only quotes around the mid to build maker volume and earn the $75k/day liquidity-rewards pool — tune where it quotes, how big, and how it handles inventory below."
      pageMode={pageMode}
      onPageModeChange={setPageMode}
      readings={[boardReading, status]}
      engineSwitch={<PerpsEngineSwitch status={status} isBusy={actions.busy.length > 0} />}
    >
      <PerpsTodayCard status={status} actions={actions} />
      <PerpsAccountLink status={status} actions={actions} />
      {status.current && <PerpsNotices status={status.current} />}
      <NoticeBox tone="bad">
        {reply?.ok === false && friendlyError(reply.error, "The market board could not be read.")}
      </NoticeBox>
      <PerpsRewardsPanel board={board} status={status.last} />
      <PerpsStrategySettings config={config} isAdvanced={isAdvanced} quoteScore={board?.myQuoteScore} />
      {isAdvanced && <PerpsBacktestPanel />}
      <PerpsMarketSelection config={config} />
      <PerpsQuoteCards board={board} status={status} />
      {board && <PerpsMarketBoard board={board} isAdvanced={isAdvanced} />}
      <PerpsRecentFills fills={status.last?.recentFills} />
      {dialog}
    </EnginePageFrame>
  );
}

/**
 * The conditions are independent, so a breaker, a liquidation and an error can all show at once.
 * The page mounts this with the current status, not the last one, so that an old halt isn't
 * presented as still in force.
 */
function PerpsNotices({ status: { haltReason, account, lastError } }: { status: PerpsStatus }) {
  return (
    <>
      {haltReason && <Banner title={`Quoting paused by a breaker: ${haltReason}`} />}
      {account?.inLiquidation && (
        <Banner tone="loss" title="Your Perps account is in liquidation.">
          New orders are blocked by the exchange.
        </Banner>
      )}
      <NoticeBox tone="bad">{lastError}</NoticeBox>
    </>
  );
}
