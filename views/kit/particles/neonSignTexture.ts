/*
 * Paints a sign into a canvas texture: a dark panel, the text drawn twice, and the smaller line if
 * there is one. Sizes and positions are shares of the panel's width and height, so the layout
 * scales with it. The font has to be fitted before the first pass, because both passes of the text
 * use it.
 */
import type { CanvasTexture } from "three";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../hud/fonts";
import { makePaintedTexture } from "../stage/paintedTexture";

const MIN_FONT_PX = 8;

/** One line in neon on a dark panel, shrunk to fit, with an optional smaller line under it. */
export function neonSignTexture(
  text: string,
  color: string,
  width: number,
  height: number,
  sub?: string | null,
): CanvasTexture {
  function paint(context: CanvasRenderingContext2D): void {
    context.fillStyle = "#07050b";
    context.fillRect(0, 0, width, height);
    context.textAlign = "center";
    context.textBaseline = "middle";
    fitFont(context, text, height * (sub ? 0.5 : 0.62), 0.92 * width);
    const y = height * (sub ? 0.4 : 0.54);

    context.fillStyle = color;
    context.shadowColor = color;
    context.shadowBlur = 0.16 * height;
    context.fillText(text, width / 2, y);

    // Without its shadow, the nearly white second pass brightens only the letters and leaves the
    // coloured halo around them.
    context.shadowBlur = 0;
    context.fillStyle = "#FFFFFF";
    context.globalAlpha = 0.85;
    context.fillText(text, width / 2, y);
    if (!sub) return;

    context.fillStyle = color;
    context.globalAlpha = 0.9;
    context.font = fontSpec(600, 0.2 * height, FONT_MONO);
    context.fillText(sub, width / 2, 0.8 * height);
  }
  return makePaintedTexture(width, height, paint);
}

function fitFont(context: CanvasRenderingContext2D, text: string, largestPx: number, maxWidth: number): void {
  // measureText uses the font that is currently set, so each size is set before it is measured.
  // The clamp makes the last step land on 8 px, where the loop ends even if the text is still too
  // wide.
  for (let px = largestPx; ; px = Math.max(MIN_FONT_PX, px - 2)) {
    context.font = fontSpec(700, px, FONT_DISPLAY);
    if (px <= MIN_FONT_PX || context.measureText(text).width <= maxWidth) return;
  }
}
