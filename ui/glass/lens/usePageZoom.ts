import { useSyncExternalStore } from "react";

/** How much the user has enlarged the page; 1 where that doesn't matter or can't be told. */
export function usePageZoom(matters: boolean): number {
  return useSyncExternalStore(
    subscribe,
    () => (matters ? readPageZoom() : 1),
    () => 1,
  );
}

function subscribe(onChange: () => void): () => void {
  window.addEventListener("resize", onChange);
  return () => window.removeEventListener("resize", onChange);
}

function readPageZoom(): number {
  const zoom = Math.round((window.outerWidth / window.innerWidth) * 500) / 500;
  return zoom >= 0.2 && zoom <= 12 && Math.abs(zoom - 1) >= 0.04 ? zoom : 1;
}
