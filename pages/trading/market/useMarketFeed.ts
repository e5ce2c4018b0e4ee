import type {
  ContractSide,
  MarketDetail,
  MicrostructureReport,
  OrderBook,
  TradeTape,
} from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../../ui/bridge";
import { useLastKnown } from "../../../ui/kit/polling/useLastKnown";
import { marketRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { useEngineData } from "../../../ui/shell/store/useEngineData";

/** What moves all the time about one market. */
export interface MarketFeed {
  conditionId: string;
  /** Null until the first answer, and while the engine is down. */
  market: MarketDetail | null;
  book: OrderBook | null;
  tape: TradeTape | null;
  micro: MicrostructureReport | null;
}

const TAPE_LENGTH = 30;
const nothingKnown = { market: null, book: null, tape: null, micro: null };

/** Asks for all of it in one round, so that its figures are of one moment. What gets no answer stays as it was. */
export function useMarketFeed(conditionId: string, side: ContractSide): MarketFeed {
  const { data } = useEngineData(
    async () => ({ ...feed, ...(await readFeed(conditionId, side)) }),
    marketRefreshMs,
    [conditionId, side],
  );
  const newest = useLastKnown(data);
  // Nothing of another market: an order would go to it.
  const feed: MarketFeed = newest?.conditionId === conditionId ? newest : { conditionId, ...nothingKnown };
  return feed;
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
    ...(book.status === "fulfilled" && { book: book.value }),
    ...(tape.status === "fulfilled" && { tape: tape.value }),
    ...(micro.status === "fulfilled" && { micro: micro.value }),
  };
}
