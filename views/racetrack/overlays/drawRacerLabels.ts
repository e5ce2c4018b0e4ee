import { clamp } from "#model/values/clamp";
import { FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { overlapsAny, type ScreenBox } from "../../kit/hud/screenBox";
import type { ScreenPoint } from "../../kit/stage/Stage";
import type { Overlay } from "./overlay";

export interface RaceLabel {
  /** Just above the horse. */
  at: ScreenPoint;
  text: string;
  color: string;
  alpha: number;
  /** A factor on the lettering. */
  size: number;
}

const MAX_LABELS = 16;
const MIN_ALPHA = 0.25;

/** In order of preference. The baseline lies `lines` of text and `gap` units below the anchor. */
const places = [
  { isLeft: false, lines: 0, gap: -9 },
  { isLeft: false, lines: -1, gap: -15 },
  { isLeft: true, lines: 0, gap: -9 },
  { isLeft: false, lines: 1, gap: 10 },
];

/** Earlier labels choose their place first. One that finds none is left out. */
export function drawRacerLabels(overlay: Overlay, labels: readonly RaceLabel[]): void {
  const { context, uiScale: u, occupied } = overlay;
  let drawn = 0;
  context.save();
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.lineWidth = u;
  for (const label of labels) {
    if (drawn === MAX_LABELS) break;
    if (!label.at.ok || label.alpha <= MIN_ALPHA) continue;
    context.font = fontSpec(500, 10.5 * u * label.size, FONT_MONO, true);
    const box = findPlace(overlay, label);
    if (!box) continue;
    drawLabel(overlay, label, box);
    occupied.push(box);
    drawn += 1;
  }
  context.restore();
}

function findPlace(overlay: Overlay, { at, text, size }: RaceLabel): ScreenBox | null {
  const { context, uiScale: u, occupied } = overlay;
  const textWidth = context.measureText(text).width;
  const lineHeight = 13 * u * size;
  for (const { isLeft, lines, gap } of places) {
    const x = isLeft ? at.x - textWidth - 9 * u : at.x + 9 * u;
    const baseline = at.y + lines * lineHeight + gap * u;
    const box = { x0: x - 3 * u, y0: baseline - lineHeight, x1: x + textWidth + 3 * u, y1: baseline + 3 * u };
    const isInPicture = box.x0 >= 0 && box.y0 >= 0 && box.x1 <= overlay.width && box.y1 <= overlay.height;
    if (isInPicture && !overlapsAny(box, occupied)) return box;
  }
  return null;
}

function drawLabel({ context, uiScale: u }: Overlay, label: RaceLabel, { x0, y0, x1, y1 }: ScreenBox): void {
  const { at, text, color, alpha } = label;
  context.globalAlpha = 0.55 * alpha;
  context.strokeStyle = color;
  context.beginPath();
  context.moveTo(at.x, at.y - 2 * u);
  context.lineTo(clamp(at.x, x0, x1), y1 < at.y ? y1 : y0);
  context.stroke();

  context.globalAlpha = alpha;
  context.fillStyle = "rgba(2,6,18,0.85)";
  context.fillRect(x0, y0, x1 - x0, y1 - y0);
  context.fillStyle = color;
  context.fillText(text, x0 + 3 * u, (y0 + y1 + u) / 2);
}
