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
