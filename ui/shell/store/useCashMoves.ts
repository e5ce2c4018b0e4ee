import { useEffect, useRef } from "react";
import { isMissing } from "#ui/kit/formatters";
import { useApp } from "./useApp";

/** Calls `onMove` when the account's cash changes: after a fill, a settlement or a deposit. */
export function useCashMoves(onMove: () => void): void {
  const cashUsd = useApp(({ account }) => account?.cashUsd);
  const before = useRef(cashUsd);
  useEffect(() => {
    const hasMoved = !isMissing(before.current) && !isMissing(cashUsd) && cashUsd !== before.current;
    before.current = cashUsd;
    if (hasMoved) onMove();
  }, [cashUsd, onMove]);
}
