import { useEffect } from "react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { isMissing } from "#ui/kit/formatters";
import { usePolledParts } from "#ui/kit/polling/usePolledParts";

const positionHereRefreshMs = 12_000;

interface PositionHere {
  holdings: Holdings;
  orders: WorkingOrder[];
}

/** An order's fill reaches the portfolio a little later than its answer. */
const FOLLOW_UP_MS = 3000;

/** Holdings and working orders of one market, read again when `refreshKey` changes and periodically. */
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
    const followUp = setTimeout(reload, FOLLOW_UP_MS);
    return () => clearTimeout(followUp);
  }, [refreshKey, reload]);

  const { holdings, orders = [] } = parts;
  return { positions: holdings?.positions ?? [], note: holdings?.note, orders, reload };
}

interface Holdings {
  positions: WalletPosition[];
  /** Why the holdings are unknown. */
  note: string | null;
}

/** What the account in use holds in a market. */
async function readHoldings(conditionId: string, isPaper: boolean): Promise<Holdings> {
  const unknown = `Could not read your ${isPaper ? "paper account" : "wallet"}, so what you hold here is unknown — not nothing.`;
  try {
    const { paperPortfolio, portfolio } = tavrek.terminal;
    const { walletReadable, unreconciledNote, positions } = await (isPaper ? paperPortfolio() : portfolio());
    if (!walletReadable) return { positions: [], note: unreconciledNote ?? unknown };
    const isHeldHere = (held: WalletPosition) =>
      held.conditionId === conditionId && (isMissing(held.size) || held.size > 0);
    return { positions: (positions ?? []).filter(isHeldHere), note: null };
  } catch {
    return { positions: [], note: `${unknown} Nothing was sold.` };
  }
}

/** The wallet's orders that still wait in a market. */
async function readWorkingOrders(conditionId: string, isPaper: boolean): Promise<WorkingOrder[]> {
  if (isPaper) return [];
  const { orders } = await tavrek.terminal.orders(conditionId);
  return orders.filter(({ remainingSize }) => isMissing(remainingSize) || remainingSize > 0);
}
