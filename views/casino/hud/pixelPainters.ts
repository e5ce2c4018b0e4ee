/*
 * Draws HUD pieces in a pixel-art look, from flat rectangles, hard shadows and thick outlines.
 * Positions are rounded to whole pixels and line widths have a lower limit, so edges stay sharp
 * and visible at small scales. Layers go from back to front, and the order of the fills matters.
 * The frame, the badge and the key cap restore the context, whereas the outlined text and the
 * arrow leave their settings behind for the caller to undo.
 */
import { FONT_DISPLAY, FONT_PIXEL, fontSpec } from "../../kit/hud/fonts";
import { HUD_COLORS } from "./hudColors";

type Context = CanvasRenderingContext2D;

export interface OutlinedTextOptions {
  /**
   * Only sets the outline's width. The size of the text is passed in pixels and is not multiplied
   * by it.
   */
  u?: number;
  /** In the pixel font. */
  pixel?: boolean;
  weight?: number;
  align?: CanvasTextAlign;
  base?: CanvasTextBaseline;
}

const DROP_SHADOW = "rgba(0, 0, 0, 0.55)";

export function drawPixelFrame(
  context: Context,
  x: number,
  y: number,
  w: number,
  h: number,
  u: number,
  accent: string,
  alpha = 0.9,
): void {
  const [width, height] = [Math.round(w), Math.round(h)];
  const line = edgeWidth(u);
  context.save();
  context.translate(Math.round(x), Math.round(y));
  context.fillStyle = DROP_SHADOW;
  // Drawn first, so that the body covers all but a strip along the right and lower edges. As the
  // body is translucent, the shadow also darkens it a little.
  context.fillRect(2 * line, 2 * line, width, height);

  const body = context.createLinearGradient(0, 0, 0, height);
  body.addColorStop(0, `rgba(30, 22, 64, ${alpha})`);
  body.addColorStop(0.55, `rgba(14, 10, 34, ${alpha})`);
  body.addColorStop(1, `rgba(5, 4, 12, ${alpha})`);
  context.fillStyle = body;
  context.fillRect(0, 0, width, height);
  context.fillStyle = "rgba(255, 255, 255, 0.07)";
  // A light sheen over the top 18 percent, but at least three lines high: with `u` 1 and a height
  // of 60 it takes 11 pixels.
  context.fillRect(0, 0, width, Math.max(3 * line, Math.round(0.18 * height)));

  strokeInside(context, 0, 0, width, height, line, HUD_COLORS.cream);
  const inset = 2 * line;
  const accentWidth = Math.max(1, Math.round(u));
  // With `u` 1 the cream edge covers pixels 0 and 1 and the accent line starts at 4, so two pixels
  // of the body show between them.
  strokeInside(context, inset, inset, width - 2 * inset, height - 2 * inset, accentWidth, accent);
  context.fillStyle = accent;
  // The four corner squares come last, as they paint over the corners of the cream edge.
  context.fillRect(0, 0, inset, inset);
  context.fillRect(width - inset, 0, inset, inset);
  context.fillRect(0, height - inset, inset, inset);
  context.fillRect(width - inset, height - inset, inset, inset);
  context.restore();
}

/** Leaves its font, alignment, colors and line settings in the context. */
export function drawOutlinedText(
  context: Context,
  text: string,
  x: number,
  y: number,
  size: number,
  color: string,
  { u = 1, pixel = false, weight = 700, align = "left", base = "middle" }: OutlinedTextOptions = {},
): void {
  const [left, top] = [Math.round(x), Math.round(y)];
  const outline = edgeWidth(u);
  context.font = pixel ? pixelFont(size) : fontSpec(weight, size, FONT_DISPLAY, true);
  // The pixel font squeezes "fi" into one cell unless ligatures are off.
  context.textRendering = pixel ? "optimizeSpeed" : "auto";
  context.textAlign = align;
  context.textBaseline = base;
  context.fillStyle = "rgba(0, 0, 0, 0.85)";
  // A hard shadow, one outline's width down and to the right. It lies below the stroke, and the
  // colored fill comes last so that the outline does not eat into the letters.
  context.fillText(text, left + outline, top + outline);
  context.strokeStyle = "rgba(0, 0, 0, 0.9)";
  context.lineWidth = outline;
  context.lineJoin = "miter";
  context.strokeText(text, left, top);
  context.fillStyle = color;
  context.fillText(text, left, top);
}

/** `x` and `y` are its upper left corner. Returns its width. */
export function drawBadge(
  context: Context,
  x: number,
  y: number,
  text: string,
  color: string,
  u: number,
): number {
  const line = edgeWidth(u);
  context.save();
  context.translate(Math.round(x), Math.round(y));
  // Must be set before the text is measured; `writeInInk` later draws in the same font.
  context.font = pixelFont(11 * u);
  // Leaves 11 units on each side, which is where the text starts.
  const width = Math.round(context.measureText(text).width + 22 * u);
  const height = Math.round(24 * u);
  context.fillStyle = DROP_SHADOW;
  context.fillRect(2 * line, 2 * line, width, height);
  context.fillStyle = color;
  context.fillRect(0, 0, width, height);
  context.fillStyle = "rgba(0, 0, 0, 0.25)";
  // A darker band along the bottom gives the badge some thickness. The cream edge is drawn over
  // it.
  context.fillRect(0, height - 2 * line, width, 2 * line);
  strokeInside(context, 0, 0, width, height, line, HUD_COLORS.cream);
  writeInInk(context, text, 11 * u, height / 2 + u, "left");
  context.restore();
  return width;
}

/** `x` is its left edge and `y` its middle. Returns its width. */
export function drawKeyCap(context: Context, x: number, y: number, text: string, u: number): number {
  context.save();
  context.font = pixelFont(10 * u);
  // At least as wide as it is high, so a single letter gets a square key. With `u` 1, a text of 8
  // pixels gives 22 and one of 50 gives 62.
  const width = Math.round(Math.max(22 * u, context.measureText(text).width + 12 * u));
  const height = Math.round(22 * u);
  const [left, top] = [Math.round(x), Math.round(y - height / 2)];
  const band = 2 * edgeWidth(u);
  context.fillStyle = HUD_COLORS.cream;
  context.fillRect(left, top, width, height);
  context.fillStyle = "rgba(0, 0, 0, 0.3)";
  context.fillRect(left, top + height - band, width, band);
  writeInInk(context, text, left + width / 2, y + u, "center");
  context.restore();
  return width;
}

export function drawBlinkArrow(
  context: Context,
  x: number,
  y: number,
  direction: "right" | "down",
  u: number,
  time: number,
  color: string = HUD_COLORS.gold,
): void {
  // Blinks with `time` in seconds: a cycle takes 2π / 9, about 0.7 seconds, and the arrow is
  // hidden for some 44 percent of it.
  if (Math.sin(9 * time) < -0.2) return;
  const pixel = pixelSize(u);
  const fillArrow = (left: number, top: number) => {
    for (let step = 0; step < 4; step++) {
      // Four strips, each a square shorter at both ends than the one before: 7, 5, 3 and 1
      // squares, ending in the tip.
      const reach = (3 - step) * pixel;
      if (direction === "right") context.fillRect(left + step * pixel, top - reach, pixel, 2 * reach + pixel);
      else context.fillRect(left - reach, top + step * pixel, 2 * reach + pixel, pixel);
    }
  };
  context.fillStyle = "rgba(0, 0, 0, 0.8)";
  // The dark copy lies one square down and to the right, beneath the colored one.
  fillArrow(Math.round(x) + pixel, Math.round(y) + pixel);
  context.fillStyle = color;
  fillArrow(Math.round(x), Math.round(y));
}

function pixelFont(size: number): string {
  return fontSpec(400, size, FONT_PIXEL);
}

/** The side of the squares that arrows and the tails of bubbles are made of. */
export function pixelSize(u: number): number {
  // Whole pixels, so that neighbouring squares meet without seams; 3 at `u` 1 and never below 2.
  return Math.max(2, Math.round(3 * u));
}

function edgeWidth(u: number): number {
  // Without the lower limit a `u` under 0.25 would round to 0, and a `lineWidth` of 0 is ignored
  // by the canvas.
  return Math.max(1, Math.round(2 * u));
}

function strokeInside(
  context: Context,
  x: number,
  y: number,
  w: number,
  h: number,
  lineWidth: number,
  color: string,
): void {
  context.strokeStyle = color;
  context.lineWidth = lineWidth;
  context.lineJoin = "miter";
  // A canvas stroke straddles its path, so the path moves in by half a line. A width of 100 with a
  // line of 2 is stroked from 1 to 99 and covers exactly 0 to 100.
  context.strokeRect(x + lineWidth / 2, y + lineWidth / 2, w - lineWidth, h - lineWidth);
}

/**
 * Uses the font that is current in the context, so the caller sets it first.
 */
function writeInInk(context: Context, text: string, x: number, y: number, align: CanvasTextAlign): void {
  context.fillStyle = HUD_COLORS.ink;
  context.textAlign = align;
  context.textBaseline = "middle";
  context.fillText(text, x, y);
}
