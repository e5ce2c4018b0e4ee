/*
 * Shares the colors, fonts and small drawing helpers of the HUD canvases. A loop calls fitCanvas
 * before it draws; that sizes the backing store and hands back a surface whose coordinates are CSS
 * pixels, on which the other helpers then work. They take plain points and keep no state of their
 * own.
 */
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { fillDisc, linePath, strokePath } from "#ui/kit/canvas/shapes";

export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

/** A canvas that is ready to be drawn on in CSS pixels. */
export interface Surface extends Size {
  context: CanvasRenderingContext2D;
  /** Its backing store was just reallocated, which cleared it. */
  isResized: boolean;
}

export const hudColors = {
  primary: "#3b82f6",
  accent: "#38bdf8",
  lightSky: "#a5e3ff",
  bright: "#eaf6ff",
  muted: "#93a9c9",
  ground: "#070c1a",
  good: "#43d68a",
  bad: "#fb7185",
  warn: "#f7bc57",
};

export const hudFonts = {
  plain: '11px "JetBrains Mono", monospace',
  bold: '700 11px "JetBrains Mono", monospace',
};

/** Bounds the backing stores on dense displays. */
const MAX_PIXEL_RATIO = 2;

/** Matches the backing store to the canvas's size on the page. Null where nothing can be drawn. */
export function fitCanvas(canvas: HTMLCanvasElement | null): Surface | null {
  const context = canvas?.getContext("2d");
  if (!canvas || !context) return null;
  const { clientWidth: width, clientHeight: height } = canvas;
  const ratio = Math.min(globalThis.devicePixelRatio || 1, MAX_PIXEL_RATIO);
  // Rounded because canvas.width holds whole numbers: a fraction would differ at each call and
  // clear the canvas every time.
  const backing = { width: Math.round(width * ratio), height: Math.round(height * ratio) };
  const isResized = canvas.width !== backing.width || canvas.height !== backing.height;
  // Assigning a size clears a canvas even when the size stays the same, hence the condition.
  if (isResized) Object.assign(canvas, backing);
  // Replaces the transform instead of adding to it, and is needed again after a resize, which
  // resets the context.
  context.setTransform(ratio, 0, 0, ratio, 0, 0);
  return { context, width, height, isResized };
}

export function centerOf({ width, height }: Size): Point {
  return { x: width / 2, y: height / 2 };
}

export function pointBetween(from: Point, to: Point, fraction: number): Point {
  return { x: from.x + (to.x - from.x) * fraction, y: from.y + (to.y - from.y) * fraction };
}

export function pointOnCircle({ x, y }: Point, radius: number, angle: number): Point {
  return { x: x + Math.cos(angle) * radius, y: y + Math.sin(angle) * radius };
}

/** Takes a color written as "#rrggbb". */
export function withOpacity(color: string, opacity: number): string {
  const alpha = Math.round(opacity * 255).toString(16);
  // An opacity of 0.02 becomes 5 and needs the leading zero, “05”. It has to lie between 0 and 1
  // to fit two digits.
  return color + alpha.padStart(2, "0");
}

export function drawLine(
  context: CanvasRenderingContext2D,
  points: readonly Point[],
  color: string,
  width = 1,
): void {
  linePath(context, toPairs(points));
  strokePath(context, color, width);
}

export function toPairs(points: readonly Point[]): [x: number, y: number][] {
  return points.map(({ x, y }) => [x, y]);
}

export function drawBrightDot(
  context: CanvasRenderingContext2D,
  { x, y }: Point,
  radius: number,
  glowPx: number,
): void {
  drawGlowing(context, hudColors.accent, glowPx, () => fillDisc(context, x, y, radius, hudColors.bright));
}
