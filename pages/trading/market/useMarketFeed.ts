import { useState } from "react";
import type {
  ContractSide,
  MarketDetail,
  MicrostructureReport,
  OrderBook,
  TradeTape,
} from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../../ui/bridge";
import { marketRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { useRepeatedRequest } from "../useRepeatedRequest";

export interface MarketFeed {
  /** Null until the first answer, and while the engine is down. */
  market: MarketDetail | null;
  book: OrderBook | null;
  tape: TradeTape | null;
  micro: MicrostructureReport | null;
}

const TAPE_LENGTH = 30;
const emptyFeed: MarketFeed = { market: null, book: null, tape: null, micro: null };

/** What moves all the time, asked for together. Parts that get no answer stay as they were. */
export function useMarketFeed(conditionId: string, side: ContractSide): MarketFeed {
  const [feed, setFeed] = useState({ ...emptyFeed, conditionId });
  // Nothing of another market: an order would go to it.
  const current = feed.conditionId === conditionId ? feed : { ...emptyFeed, conditionId };
  useRepeatedRequest(
    () => readFeed(conditionId, side),
    (answers) => setFeed({ ...current, ...answers }),
    marketRefreshMs,
    [conditionId, side],
  );
  return current;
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
