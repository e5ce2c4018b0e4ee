import type { PerpsStatus } from "#model/engine/perps";
import { Banner } from "#ui/kit/Banner";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { NoticeBox } from "#ui/kit/NoticeBox";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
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
import { PerpsMarketSelection } from "./settings/PerpsMarketSelection";
import { PerpsStrategySettings } from "./settings/PerpsStrategySettings";
import { usePerpsActions } from "./usePerpsActions";
import { usePerpsFeed } from "./usePerpsFeed";
import "./perps.css";

/** Switches, tunes and watches the market maker for perpetual futures. */
export function PerpsPage({ title }: PageProps) {
  const config = useApp((app) => app.config);
  const isEngineRunning = useEngineRunning();
  const [pageMode, setPageMode] = useStoredChoice("perpsUiMode", ["simple", "advanced"]);
  const feed = usePerpsFeed();
  const [confirm, dialog] = useConfirm();
  const actions = usePerpsActions(confirm, feed.invalidate);

  const { board = null, boardError, status = null } = feed.data ?? {};
  const isAdvanced = pageMode === "advanced";

  return (
    <EnginePageFrame
      title={title}
      subtitle="Polymarket Perps market maker. Rests post-only quotes around the mid to build maker volume and earn the $75k/day liquidity-rewards pool — tune where it quotes, how big, and how it handles inventory below."
      pageMode={pageMode}
      onPageModeChange={setPageMode}
      feed={feed}
      engineSwitch={<PerpsEngineSwitch feed={feed} isBusy={actions.busyAction !== null} />}
    >
      <PerpsTodayCard status={status} actions={actions} />
      {status && <PerpsAccountLink status={status} actions={actions} />}
      {status && <PerpsNotices status={status} />}
      <NoticeBox tone="bad">{isEngineRunning && boardError}</NoticeBox>
      <PerpsRewardsPanel board={board} status={status} />
      {config && (
        <>
          <PerpsStrategySettings config={config} isAdvanced={isAdvanced} quoteScore={board?.myQuoteScore} />
          {isAdvanced && <PerpsBacktestPanel />}
          <PerpsMarketSelection config={config} />
        </>
      )}
      <PerpsQuoteCards board={board} status={status} isLoading={feed.loading} />
      {board && <PerpsMarketBoard board={board} isAdvanced={isAdvanced} />}
      <PerpsRecentFills fills={status?.recentFills} />
      {dialog}
    </EnginePageFrame>
  );
}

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
