/*
 * Stacks the panels that study one market and feeds them in three ways: from the feed that the
 * parent hands in, from requests repeated here on a timer, and from requests sent at the press of
 * a button. The viewed side and range choose the price history, while related markets depend on
 * the id alone. The venue comparison is held once and shared, so the price card's overlay and the
 * comparison panel show the same result.
 */
import { memo, useState } from "react";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { useAction } from "#ui/kit/useAction";
import { useAiStatus } from "#ui/shell/ai/useAiStatus";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { AiAnalysisPanel } from "./AiAnalysisPanel";
import { CrossVenuePanel } from "./CrossVenuePanel";
import { MicrostructurePanel } from "./MicrostructurePanel";
import { PriceCard, type PriceCardProps } from "./PriceCard";
import { QuoteCard } from "./QuoteCard";
import { RecentTradesPanel } from "./RecentTradesPanel";
import { RelatedMarketsPanel } from "./RelatedMarketsPanel";
import { ResolutionRiskPanel } from "./ResolutionRiskPanel";
import { TopHoldersPanel } from "./TopHoldersPanel";
import { useCrossVenue } from "./useCrossVenue";
import type { MarketFeed } from "./useMarketFeed";

/**
 * The view and the limit price belong to the parent, because the order book and the ticket beside
 * this column work with the same side and price.
 */
export interface MarketStudyProps extends Pick<PriceCardProps, "view" | "onChangeView" | "limitCents"> {
  feed: MarketFeed;
  onOpenMarket: (conditionId: string) => void;
}

const HISTORY_REFRESH_MS = 30_000;
const RELATED_REFRESH_MS = 60_000;

/** The page's main column. Keyed by market, so that no state of the previous one stays. */
export const MarketStudy = memo(function MarketStudy(props: MarketStudyProps) {
  const { feed, view, onOpenMarket } = props;
  const { conditionId, market, tape, micro } = feed;
  const { side, range } = view;
  const { terminal, ai } = tavrek;

  const history = useEngineData(
    ["priceHistory", conditionId, side, range],
    // Named after the request: a reply that leaves them out would pass for the other side's line.
    async () => ({ ...(await terminal.history(conditionId, side, range)), side, interval: range }),
    { everyMs: HISTORY_REFRESH_MS, keepsPrevious: true },
  );
  const related = useEngineData(["relatedMarkets", conditionId], () => terminal.related(conditionId), {
    everyMs: RELATED_REFRESH_MS,
  });
  const aiStatus = useAiStatus();

  const venues = useCrossVenue(conditionId, range);
  const risk = useOnDemand(() => terminal.resolution(conditionId));
  const reading = useOnDemand(() => ai.analyze(conditionId));
  // One reason serves both on-demand panels that get it; null means that nothing blocks them.
  const blockedBy = useBackendRunning() ? null : "The trading engine is not running, so it can't be asked.";

  return (
    <div className="tavrek-stack tavrek-study">
      <PriceCard
        market={market}
        isOutdated={feed.problem !== null}
        history={history.current ?? history.standIn}
        problem={history.error}
        view={view}
        onChangeView={props.onChangeView}
        venues={venues}
        limitCents={props.limitCents}
      />
      {market && <QuoteCard market={market} side={side} />}
      {feed.isLoading && (
        <Card className="tavrek-quote-wait">
          <LoadingNote problem={feed.problem} />
        </Card>
      )}
      <MicrostructurePanel report={micro} />
      <CrossVenuePanel result={venues.result} isBusy={venues.isBusy} isOn={venues.isOn} onRun={venues.run} />
      <RelatedMarketsPanel related={related.current ?? related.standIn} onOpen={onOpenMarket} />
      <ResolutionRiskPanel report={risk.result} isBusy={risk.isBusy} blockedBy={blockedBy} onRun={risk.run} />
      {market && <TopHoldersPanel conditionId={conditionId} outcomes={market.outcomes} />}
      <AiAnalysisPanel
        analysis={reading.result}
        status={aiStatus.current}
        statusProblem={aiStatus.error}
        isBusy={reading.isBusy}
        blockedBy={blockedBy}
        onRun={reading.run}
      />
      <RecentTradesPanel tape={tape} problem={feed.tapeProblem} />
    </div>
  );
});

/** A request that is sent when the user asks for it. When it fails, the last result stays. */
function useOnDemand<Result>(request: () => Promise<Result>) {
  // The result is set only after the request resolves, so a rejection skips that step and goes to
  // useAction. Starting a new run doesn't clear the old result either. Nothing here ties a result
  // to its market: that rests on the component being mounted anew for each one.
  const [result, setResult] = useState<Result | null>(null);
  const { isBusy, run } = useAction();
  return { result, isBusy, run: () => run(async () => setResult(await request())) };
}
