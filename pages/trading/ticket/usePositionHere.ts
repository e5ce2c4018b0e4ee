import { useEffect } from "react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { usePolledParts } from "#ui/kit/polling/usePolledParts";
import { type Holdings, readHoldings, readWorkingOrders } from "./readPositionHere";

/** Of the user's position on the market page. */
export const positionHereRefreshMs = 12_000;

interface PositionHere {
  holdings: Holdings;
  orders: WorkingOrder[];
}

/** An order's fill reaches the portfolio a little later than its answer. */
const SECOND_LOOK_MS = 3000;

/** Holdings and working orders of one market, read again when `refreshKey` changes and now and then. */
export function usePositionHere(conditionId: string, isPaper: boolean, refreshKey: number) {
  const { parts, reload } = usePolledParts<PositionHere>(
    {
      holdings: () => readHoldings(conditionId, isPaper),
      orders: () => readWorkingOrders(conditionId, isPaper),
    },
    positionHereRefreshMs,
    [refreshKey],
  );
  useEffect(() => {
    if (refreshKey === 0) return;
    const secondLook = setTimeout(reload, SECOND_LOOK_MS);
    return () => clearTimeout(secondLook);
  }, [refreshKey, reload]);

  const { holdings, orders = [] } = parts;
  return { positions: holdings?.positions ?? [], note: holdings?.note, orders, reload };
}
