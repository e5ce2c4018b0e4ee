/*
 * Polls the order book of one market side and passes it to the panel that draws it.
 */
import { tavrek } from "../../../ui/bridge";
import { marketRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { useEngineData } from "../../../ui/shell/store/useEngineData";
import { OrderBookPanel, type OrderBookPanelProps } from "./OrderBookPanel";

export interface LiveOrderBookProps extends Omit<OrderBookPanelProps, "book"> {
  conditionId: string;
}

/** Follows a book apart from its page, which so renders less. */
export function LiveOrderBook({ conditionId, side, onPick }: LiveOrderBookProps) {
  // The market and the side are dependencies because the request reads both: a change of either
  // has to fetch another book.
  const { data: book } = useEngineData(() => tavrek.terminal.book(conditionId, side), marketRefreshMs, [
    conditionId,
    side,
  ]);
  return <OrderBookPanel book={book} side={side} onPick={onPick} />;
}
