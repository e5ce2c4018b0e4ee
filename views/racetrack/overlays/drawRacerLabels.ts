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

/** Most tried places are taken, so only the one that is kept gets a box of its own. */
const tried: ScreenBox = { x0: 0, y0: 0, x1: 0, y1: 0 };

/** Earlier labels choose their place first. One that finds none is left out. */
export function drawRacerLabels(overlay: Overlay, labels: readonly RaceLabel[]): void {
  const { context, uiScale: u, occupied } = overlay;
  let drawn = 0;
  let fontSize = 0;
  context.save();
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.lineWidth = u;
  for (const label of labels) {
    if (drawn === MAX_LABELS) break;
    if (!label.at.ok || label.alpha <= MIN_ALPHA) continue;
    if (label.size !== fontSize) context.font = fontSpec(500, 10.5 * u * label.size, FONT_MONO, true);
    fontSize = label.size;
    const box = findPlace(overlay, label);
    if (!box) continue;
    drawLabel(overlay, label, box);
    occupied.push(box);
    drawn += 1;
  }
  context.restore();
}

function findPlace(overlay: Overlay, { at, text, size }: RaceLabel): ScreenBox | null {
  const { context, width, height, uiScale: u, occupied } = overlay;
  const textWidth = context.measureText(text).width;
  const lineHeight = 13 * u * size;
  for (const { isLeft, lines, gap } of places) {
    const x = isLeft ? at.x - textWidth - 9 * u : at.x + 9 * u;
    const baseline = at.y + lines * lineHeight + gap * u;
    tried.x0 = x - 3 * u;
    tried.y0 = baseline - lineHeight;
    tried.x1 = x + textWidth + 3 * u;
    tried.y1 = baseline + 3 * u;
    const isInPicture = tried.x0 >= 0 && tried.y0 >= 0 && tried.x1 <= width && tried.y1 <= height;
    if (isInPicture && !overlapsAny(tried, occupied)) return { ...tried };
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
