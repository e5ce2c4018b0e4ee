import { useSyncExternalStore } from "react";

const SAFARI = /^((?!chrome|chromium|android).)*safari/i;

/** Safari reads a displacement map otherwise and lays filters out in zoomed pixels. */
export function useIsSafari(): boolean {
  return useSyncExternalStore(
    neverChanges,
    () => SAFARI.test(navigator.userAgent),
    () => false,
  );
}

function neverChanges(): () => void {
  return () => {};
}
