import { useSyncExternalStore } from "react";

const CHROMIUM = /(Chrome|Chromium|Edg)\//;
/** Browsers that carry the name of Chromium on another engine. */
const OTHER_ENGINE = /CriOS|EdgiOS|FxiOS|OPiOS|iPhone|iPad|iPod/;

/** Whether this engine applies an SVG filter to what lies behind an element. */
export function useBackdropSvgFilters(): boolean {
  return useSyncExternalStore(neverChanges, appliesBackdropSvgFilters, () => false);
}

export function appliesBackdropSvgFilters(): boolean {
  return (
    "userAgentData" in navigator ||
    (CHROMIUM.test(navigator.userAgent) && !OTHER_ENGINE.test(navigator.userAgent))
  );
}

function neverChanges(): () => void {
  return () => {};
}
