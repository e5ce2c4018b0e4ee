import type {
  ContractSide,
  MarketDetail,
  MicrostructureReport,
  OrderBook,
  TradeTape,
} from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { useIsLate } from "#ui/kit/polling/useIsLate";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useLastAnswer } from "#ui/shell/store/useLastAnswer";

const marketRefreshMs = 4_000;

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
export function useMarketFeed(conditionId: string, side: ContractSide): MarketFeed {
  const { data } = useEngineData(
    async () => ({ ...feed, ...(await readFeed(conditionId, side)) }),
    marketRefreshMs,
    [conditionId, side],
  );
  const newest = useLastAnswer(data);
  const isLate = useIsLate(newest, LATE_MS);
  // Never show the previous market's data: the ticket would send its order there.
  const feed: MarketFeed = newest?.conditionId === conditionId ? newest : { conditionId, ...emptyFeed };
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
