import { readableScale } from "../../kit/hud/readableScale";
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

export function beginOverlay(output: Omit<Overlay, "occupied">, pixelRatio: number): Overlay {
  const { context, width, height } = output;
  return { context, width, height, uiScale: readableScale(output, MIN_SCALE * pixelRatio), occupied: [] };
}
