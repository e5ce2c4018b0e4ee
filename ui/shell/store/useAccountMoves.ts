import { useEffect, useRef } from "react";
import { useApp } from "./useApp";

/**
 * Calls `onMove` when the account's cash changes: after a fill, a settlement or a deposit. With `isEachWord` also at
 * every other word of the account, as prices move, while the window can be seen.
 */
export function useAccountMoves(onMove: () => void, isEachWord: boolean): void {
  const account = useApp(({ account }) => (isEachWord ? account : (account?.cashUsd ?? null)));
  const before = useRef(account);
  useEffect(() => {
    const hasMoved = before.current !== null && account !== null && account !== before.current;
    before.current = account;
    if (hasMoved && !(isEachWord && document.visibilityState === "hidden")) onMove();
  }, [account, isEachWord, onMove]);
}
