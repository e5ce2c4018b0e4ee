import { useEffect, useState } from "react";
import { flushSync } from "react-dom";

/** By then a hand that was on its way to something has pressed it. */
const AIMING_MS = 1000;
const LONGEST_MS = 5000;

/** While the pointer moves, and a second longer, what refreshes by itself stands still: the hand may be on its way to it. */
export function useAiming(): boolean {
  const [isAiming, setAiming] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let latest = 0;
    const release = () => {
      latest = 0;
      // At once: the next movement would take it back before the newest was drawn.
      flushSync(() => setAiming(false));
    };
    const hold = () => {
      latest ||= Date.now() + LONGEST_MS;
      clearTimeout(timer);
      timer = setTimeout(release, Math.min(AIMING_MS, latest - Date.now()));
      setAiming(true);
    };
    window.addEventListener("pointermove", hold);
    return () => {
      window.removeEventListener("pointermove", hold);
      clearTimeout(timer);
    };
  }, []);
  return isAiming;
}
