/*
 * Paints a fixed legend panel: a row of silk names with coloured dots, and two notes below it. It
 * adds its box to `occupied` without looking for overlaps, so painters that should give way to it
 * have to run later in the frame.
 */
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { SOURCE_SILKS } from "../rules/raceColors";
import type { Overlay } from "./overlay";

/** From right to left. */
const silks = [
  { text: "momentum silks", color: SOURCE_SILKS.momentum },
  { text: "whale silks", color: SOURCE_SILKS.whale },
];

/**
 * Heights in unscaled units, multiplied by `uiScale` when drawn.
 */
const notes = [
  { y: 82, text: "racers = open trades · cap = category · size = stake" },
  { y: 97, text: "inner lane = favourite · outer lane = longshot" },
] as const;

/** Under the brand, in the upper right corner. */
export function drawRaceLegend({ context, width, uiScale: u, occupied }: Overlay): void {
  const right = width - 18 * u;
  context.save();
  context.font = fontSpec(500, 10 * u, FONT_MONO);
  context.textAlign = "right";
  context.textBaseline = "middle";

  // The first note alone sets the panel's width, so it has to stay the longest line.
  const left = right - context.measureText(notes[0].text).width;
  const box = { x0: left - 8 * u, y0: 58 * u, x1: right + 8 * u, y1: 106 * u };
  occupied.push(box);
  // A floodlight or the grandstand may stand behind it.
  context.fillStyle = "rgba(2,6,18,0.8)";
  drawBox(context, box.x0, box.y0, box.x1 - box.x0, box.y1 - box.y0, 8 * u);

  let x = right;
  for (const { text, color } of silks) {
    context.fillStyle = "rgba(226,232,240,0.75)";
    context.fillText(text, x, 66 * u);
    // `x` is the right edge of the text, then the centre of its dot, then the right edge of the
    // next text.
    x -= context.measureText(text).width + 8 * u;
    context.fillStyle = color;
    drawBox(context, x - 3.5 * u, 62.5 * u, 7 * u, 7 * u, 3.5 * u);
    x -= 16 * u;
  }
  context.fillStyle = "rgba(253,230,138,0.75)";
  for (const { y, text } of notes) context.fillText(text, right, y * u);
  context.restore();
}
