import type { ScreenBox } from "../../kit/hud/screenBox";

/** One frame's lettering over the picture. */
export interface Overlay {
  context: CanvasRenderingContext2D;
  width: number;
  height: number;
  /** Painters multiply their sizes by it. */
  uiScale: number;
  /** Each painter keeps clear of these and adds what it covers. */
  occupied: ScreenBox[];
}

/** Below it, the smallest lettering would be less than 9 CSS pixels high. */
const MIN_SCALE = 0.9;
/** In units of `uiScale`: the HUD's figures and the legend side by side. */
const MIN_WIDTH = 760;
const PORTRAIT_HEIGHT = 1280;

/** In a small or upright picture the lettering is larger than the stage's scale, which would make it unreadable. */
export function beginOverlay(
  { context, width, height, uiScale }: Omit<Overlay, "occupied">,
  pixelRatio: number,
): Overlay {
  const readable = Math.max(uiScale, MIN_SCALE * pixelRatio, height / PORTRAIT_HEIGHT);
  return { context, width, height, uiScale: Math.min(readable, width / MIN_WIDTH), occupied: [] };
}
