/*
 * Paints one moment of the film over the whole canvas: a title card, or a live scene's picture
 * with its caption. Nothing is remembered between frames; fades, zoom and slide all follow from
 * the seconds since the step began and its length. Text sizes come from the shorter side of the
 * frame, so upright and wide films share the same code.
 */
import { clamp } from "#model/values/clamp";
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { fillPath, roundRectPath, strokePath } from "#ui/kit/canvas/shapes";
import { FONT_DISPLAY, FONT_PIXEL, fontSpec } from "../kit/hud/fonts";
import { wrapLines } from "../kit/hud/wrapLines";
import { type CardStep, type ShotStep, trailerOpeningCard } from "./timeline";

const FADE_S = 0.35;
const CAPTION_FADE_S = 0.3;
const TEXT_WIDTH_SHARE = 0.86;

/** As shares of the frame's shorter side; `captionTop` of its height. */
const layouts = {
  portrait: { brand: 0.075, title: 0.058, sub: 0.036, caption: 0.04, captionTop: 0.78 },
  landscape: { brand: 0.07, title: 0.05, sub: 0.032, caption: 0.034, captionTop: 0.8 },
};

/** Rises from 0 to 1 at the start of a step and falls again at its end. */
function fadeRamp(time: number, dur: number, ramp = FADE_S): number {
  // The nearer end of the step decides. With a ramp of 0.35, a time of 0.175 gives 0.5, and so
  // does the same distance before the end. Times outside the step give 0.
  return clamp(Math.min(time, dur - time) / ramp, 0, 1);
}

export function paintTitleCard(context: CanvasRenderingContext2D, card: CardStep, local: number): void {
  const { width, height, side, layout } = frameOf(context);
  const backdrop = context.createLinearGradient(0, 0, width, height);
  backdrop.addColorStop(0, "#04050c");
  backdrop.addColorStop(1, "#140b2e");
  context.fillStyle = backdrop;
  context.fillRect(0, 0, width, height);

  const isBrand = card.end || card.title === trailerOpeningCard.title;
  const size = Math.round(side * (isBrand ? layout.brand : layout.title));
  // Grows evenly to 1.04 over the card. The origin moves to the centre first, so the text swells
  // from the middle.
  const zoom = 1 + 0.04 * Math.min(1, local / card.dur);
  context.save();
  context.translate(width / 2, height / 2);
  context.scale(zoom, zoom);
  // Set after the backdrop is filled, so only the text fades.
  context.globalAlpha = fadeRamp(local, card.dur);
  context.textAlign = "center";
  context.textBaseline = "middle";
  // Must precede the wrapping, which measures in the current font.
  context.font = isBrand ? fontSpec(400, size, FONT_PIXEL) : fontSpec(700, size, FONT_DISPLAY);
  context.fillStyle = "#ffffff";

  const lines = wrapEvenly(context, card.title, width * TEXT_WIDTH_SHARE);
  const lineHeight = 1.25 * size;
  // Lines are placed by their middles: two lines at size 63 are 78.75 apart, so they sit at
  // -39.375 and 39.375. A subtitle moves the title up by 0.55 of its size.
  const halfBlock = ((lines.length - 1) * lineHeight) / 2;
  const top = (card.sub ? -0.55 * size : 0) - halfBlock;
  drawGlowing(context, "rgba(96,165,250,0.85)", 0.6 * size, () => {
    for (const [index, line] of lines.entries()) context.fillText(line, 0, top + index * lineHeight);
  });
  if (card.sub) {
    // Multiplied, so the subtitle comes in from 0.25 to 0.65 seconds but leaves together with the
    // title.
    context.globalAlpha *= clamp((local - 0.25) / 0.4, 0, 1);
    context.font = fontSpec(600, side * layout.sub, FONT_DISPLAY);
    context.fillStyle = "#bfdbfe";
    context.fillText(card.sub, 0, 0.95 * size + halfBlock);
  }
  context.restore();
}

/** A last word alone on its line would look forgotten. */
function wrapEvenly(context: CanvasRenderingContext2D, text: string, maxWidth: number): string[] {
  const lines = wrapLines(context, text, maxWidth);
  // Wraps again at an equal share of the text's width plus 15% slack for uneven words: 1000 pixels
  // on two lines get a limit of 575. The result counts only if it needs no extra line.
  const even = wrapLines(context, text, (1.15 * context.measureText(text).width) / lines.length);
  return even.length === lines.length ? even : lines;
}

export function paintShot(
  context: CanvasRenderingContext2D,
  scene: HTMLCanvasElement,
  { caption, dur }: ShotStep,
  local: number,
  isAfterCard: boolean,
): void {
  const { width, height } = context.canvas;
  // The scene's canvas is transparent until its view paints, and the previous frame would show
  // through.
  context.fillStyle = "#000000";
  context.fillRect(0, 0, width, height);
  context.globalAlpha = isAfterCard ? Math.min(1, local / FADE_S) : 1;
  context.drawImage(scene, 0, 0, width, height);
  // There is no save and restore here, so a leftover fade would weaken the next frame's
  // background.
  context.globalAlpha = 1;
  if (caption) paintCaption(context, caption, local, dur);
}

function paintCaption(context: CanvasRenderingContext2D, text: string, local: number, dur: number): void {
  // Both arguments are shifted by 0.3, so in a shot of 3.2 seconds the caption is hidden until
  // 0.3, full from 0.6 to 2.9 and gone at the end.
  const opacity = fadeRamp(local - CAPTION_FADE_S, dur - CAPTION_FADE_S, CAPTION_FADE_S);
  if (opacity === 0) return;
  const { width, height, side, layout } = frameOf(context);
  const size = side * layout.caption;
  context.save();
  context.globalAlpha = opacity;
  context.font = fontSpec(700, size, FONT_DISPLAY);
  const textWidth = Math.min(context.measureText(text).width, width * TEXT_WIDTH_SHARE);
  const [pillWidth, pillHeight] = [textWidth + 1.8 * size, 2.1 * size];
  const top = height * layout.captionTop + (1 - opacity) * 0.6 * size;
  roundRectPath(context, (width - pillWidth) / 2, top, pillWidth, pillHeight, pillHeight / 2);
  fillPath(context, "rgba(8,6,22,0.72)");
  strokePath(context, "rgba(96,165,250,0.55)", Math.max(2, 0.06 * size));
  context.fillStyle = "#ffffff";
  context.textAlign = "center";
  context.textBaseline = "middle";
  // The last argument squeezes a text that is too wide into the pill.
  context.fillText(text, width / 2, top + pillHeight / 2, textWidth);
  context.restore();
}

/**
 * A square frame counts as landscape.
 */
function frameOf({ canvas: { width, height } }: CanvasRenderingContext2D) {
  return {
    width,
    height,
    side: Math.min(width, height),
    layout: layouts[height > width ? "portrait" : "landscape"],
  };
}
