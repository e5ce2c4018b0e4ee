import { useLayoutEffect, useState } from "react";
import type {
  ContractSide,
  MarketDetail,
  MicrostructureReport,
  OrderBook,
  TradeTape,
} from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useEngineData } from "#ui/shell/store/useEngineData";

/** The fast-changing data of one market. */
export interface MarketFeed {
  conditionId: string;
  /** Null until the first answer, and while the engine is down. */
  market: MarketDetail | null;
  book: OrderBook | null;
  tape: TradeTape | null;
  micro: MicrostructureReport | null;
  /** True until the first round for this market has ended. */
  isLoading: boolean;
  /** Why the newest price is missing. */
  problem: string | null;
  bookProblem: string | null;
  tapeProblem: string | null;
}

const marketRefreshMs = 4000;
/** The user is about to order at this price. */
const orderRefreshMs = 1000;
const TAPE_LENGTH = 30;
/** Three rounds without an answer. */
const LATE_MS = 3 * marketRefreshMs;
const lateText = "the engine has not answered for a while.";
const emptyFeed = {
  market: null,
  book: null,
  tape: null,
  micro: null,
  isLoading: true,
  problem: null,
  bookProblem: null,
  tapeProblem: null,
};

/** Polls all four in one round, so that the figures are of one moment. A request that fails keeps its last value. */
export function useMarketFeed(conditionId: string, side: ContractSide, isOrdering = false): MarketFeed {
  const { current, standIn } = useEngineData(
    ["marketFeed", conditionId, side],
    async () => ({ ...last, ...(await readFeed(conditionId, side)) }),
    {
      everyMs: isOrdering ? orderRefreshMs : marketRefreshMs,
      followsAccount: true,
      keepsPrevious: true,
    },
  );
  // The previous round may be one of the other side, but never of another market: the ticket would trade at its price.
  const last: MarketFeed = current?.conditionId === conditionId ? current : { conditionId, ...emptyFeed };
  const feed = standIn ?? last;

  const [isLate, setLate] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: starts again with every answer
  useLayoutEffect(() => {
    setLate(false);
    const timer = setTimeout(() => setLate(true), LATE_MS);
    return () => clearTimeout(timer);
  }, [conditionId, current, standIn]);
  return isLate ? { ...feed, problem: lateText, bookProblem: lateText, tapeProblem: lateText } : feed;
}

async function readFeed(conditionId: string, side: ContractSide): Promise<Partial<MarketFeed>> {
  const { terminal } = tavrek;
  const [detail, book, tape, micro] = await Promise.allSettled([
    terminal.market(conditionId),
    terminal.book(conditionId, side),
    terminal.tape(conditionId, TAPE_LENGTH),
    terminal.micro(conditionId, side),
  ]);
  return {
    ...(detail.status === "fulfilled" && { market: detail.value.market }),
    // The side that was asked for, also when the reply leaves it out.
    ...(book.status === "fulfilled" && { book: { ...book.value, tokenSide: side } }),
    ...(tape.status === "fulfilled" && { tape: tape.value }),
    ...(micro.status === "fulfilled" && { micro: micro.value }),
    isLoading: false,
    problem: problemOf(detail),
    bookProblem: problemOf(book),
    tapeProblem: problemOf(tape),
  };
}

function problemOf(outcome: PromiseSettledResult<unknown>): string | null {
  return outcome.status === "rejected" ? friendlyError(outcome.reason) : null;
}
