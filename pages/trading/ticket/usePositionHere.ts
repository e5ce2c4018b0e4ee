import { useEffect, useState } from "react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import type { PaperPortfolio, WalletPortfolio, WalletPosition } from "#model/engine/terminalPortfolio";
import { isMissing } from "#ui/kit/formatters";
import { useApp } from "#ui/shell/store/useApp";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";
import { useLostRows } from "#ui/shell/store/useLostRows";
import { readRestingOrders } from "../orderRequests";
import { usePortfolio } from "../usePortfolio";

const positionHereRefreshMs = 12_000;

const unreadOrdersText =
  "Could not read your resting orders, so what still works here is unknown — not nothing.";

/** An order's fill reaches the portfolio a little later than its answer. */
const FOLLOW_UP_MS = 3000;

/** Holdings and working orders of one market, read again after each of `orderResults`, after `reload`, and periodically. */
export function usePositionHere(conditionId: string, isPaper: boolean, orderResults: number) {
  const portfolio = usePortfolio(isPaper ? "paper" : "wallet");
  const working = useEngineData(
    ["workingOrders", conditionId, isPaper],
    () => readWorkingOrders(conditionId, isPaper),
    { everyMs: positionHereRefreshMs, followsAccount: true },
  );

  const [reloads, setReloads] = useState(0);
  const changes = orderResults + reloads;
  const { invalidate: readPortfolio } = portfolio;
  const { invalidate: readOrders } = working;
  const readAccount = useApp(({ refresh }) => refresh.account);
  useEffect(() => {
    if (changes === 0) return;
    // The market's price is read with the account: a holding never stands there at a newer one.
    const readAgain = () => void Promise.all([readAccount(), readPortfolio(), readOrders()]);
    readAgain();
    const followUp = setTimeout(readAgain, FOLLOW_UP_MS);
    return () => clearTimeout(followUp);
  }, [changes, readAccount, readPortfolio, readOrders]);

  const { positions, note } = listHoldings(portfolio, conditionId, isPaper);
  const lostRows = useLostRows(isPaper ? "terminalPaperPortfolio" : "terminalPortfolio");
  return {
    positions,
    note: note ?? lostRows ?? (working.error && !working.last ? unreadOrdersText : null),
    orders: working.last ?? [],
    asOf: portfolio.asOf ?? working.asOf,
    reload: () => setReloads((count) => count + 1),
  };
}

interface Holdings {
  positions: WalletPosition[];
  /** Why the holdings are unknown. */
  note: string | null;
}

/** What the account in use holds in a market. */
function listHoldings(
  { last, standIn, error }: EngineData<WalletPortfolio | PaperPortfolio>,
  conditionId: string,
  isPaper: boolean,
): Holdings {
  const unknown = `Could not read your ${isPaper ? "paper account" : "wallet"}, so what you hold here is unknown — not nothing.`;
  const portfolio = last ?? standIn;
  if (!portfolio) return { positions: [], note: error && unknown };
  if (!portfolio.walletReadable) return { positions: [], note: portfolio.unreconciledNote ?? unknown };
  const isHeldHere = (held: WalletPosition) =>
    held.conditionId === conditionId && (isMissing(held.size) || held.size > 0);
  return { positions: (portfolio.positions ?? []).filter(isHeldHere), note: null };
}

/** The wallet's orders that still wait in a market. */
async function readWorkingOrders(conditionId: string, isPaper: boolean): Promise<WorkingOrder[]> {
  if (isPaper) return [];
  const orders = await readRestingOrders(conditionId);
  return orders.filter(({ remainingSize }) => isMissing(remainingSize) || remainingSize > 0);
}
