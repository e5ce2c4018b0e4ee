import { useCallback, useEffect, useRef, useState } from "react";
import type { WorkingOrder } from "../../../model/engine/terminalOrders";
import { positionHereRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { pollWhileVisible } from "../../../ui/shell/store/pollWhileVisible";
import { type Holdings, readHoldings, readWorkingOrders } from "./readPositionHere";

interface PositionHere extends Holdings {
  orders: WorkingOrder[];
}

/** An order's fill reaches the portfolio a little later than its answer. */
const SECOND_LOOK_MS = 3000;

const nothingHere: PositionHere = { positions: [], note: null, orders: [] };

/** Holdings and working orders of a market, read again when `refreshKey` changes and now and then. */
export function usePositionHere(conditionId: string | undefined, isPaper: boolean, refreshKey: number) {
  const place = `${conditionId} ${isPaper ? "paper" : "live"}`;
  const [here, setHere] = useState({ ...nothingHere, place });
  const newestPlace = useRef(place);
  const loads = useRef({ started: 0, holdings: 0, orders: 0 });

  const reload = useCallback(() => {
    if (!conditionId) return;
    loads.current.started += 1;
    const load = loads.current.started;
    /** Answers may overtake each other: nothing older than what is shown may replace it. */
    const show = (part: "holdings" | "orders", answer: Partial<PositionHere> | null) => {
      if (!answer || newestPlace.current !== place || load < loads.current[part]) return;
      loads.current[part] = load;
      setHere((here) => ({ ...(here.place === place ? here : nothingHere), ...answer, place }));
    };
    void readWorkingOrders(conditionId, isPaper).then((orders) => show("orders", orders && { orders }));
    void readHoldings(conditionId, isPaper).then((holdings) => show("holdings", holdings));
  }, [conditionId, isPaper, place]);

  useEffect(() => {
    newestPlace.current = place;
    reload();
    const stopPolling = pollWhileVisible(reload, positionHereRefreshMs);
    const secondLook = refreshKey > 0 ? setTimeout(reload, SECOND_LOOK_MS) : undefined;
    return () => {
      stopPolling();
      clearTimeout(secondLook);
    };
  }, [reload, place, refreshKey]);

  return { ...(here.place === place ? here : nothingHere), reload };
}
