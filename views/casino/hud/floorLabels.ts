/*
 * Paints the signs of the rooms and the speech bubbles over the casino floor, and tells which part
 * of the canvas each one takes up. Painting and box share one measuring function per kind, so a
 * change of padding or font reaches both. The measuring functions also leave a font set on the
 * context, and the painters write their main text right after, relying on it for the signs.
 * Positions are in canvas pixels, and `u` scales the sizes.
 */
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { boxAround, type ScreenBox } from "../../kit/hud/screenBox";
import { BUBBLE_TONES, type Tone } from "../../kit/hud/tones";
import { HUD_COLORS } from "./hudColors";
import { drawOutlinedText, drawPixelFrame, pixelSize } from "./pixelPainters";

type Context = CanvasRenderingContext2D;

export interface RoomLabel {
  /** Of the sign's middle. */
  x: number;
  y: number;
  alpha: number;
  focused: boolean;
  /** The room's heat, from 0 to 1. */
  hot: number;
  icon: string;
  name: string;
  counter: string;
  /** "#" and six digits. */
  accent: string;
}

export interface SpeechBubble {
  /** Of the speaker's head. */
  x: number;
  y: number;
  text: string;
  tone: Tone;
  /** Seconds, like `life`. */
  age: number;
  life: number;
  big: boolean;
}

const POP_S = 0.12;
const FADE_S = 0.35;

export function drawRoomLabels(context: Context, labels: readonly RoomLabel[], u: number, W: number): void {
  for (const label of labels) {
    if (label.alpha <= 0.01) continue;
    context.save();
    drawRoomLabel(context, label, u, W);
    context.restore();
  }
}

export function drawBubbles(context: Context, bubbles: readonly SpeechBubble[], u: number, W: number): void {
  for (const bubble of bubbles) {
    // Past its life a bubble's fade would be negative. The canvas ignores an alpha outside 0 to 1,
    // so the bubble would come back opaque.
    if (bubble.age >= bubble.life) continue;
    context.save();
    drawBubble(context, bubble, u, W);
    context.restore();
  }
}

/** Where `drawRoomLabels` would draw the label. */
export function roomLabelBox(context: Context, label: RoomLabel, u: number, W: number): ScreenBox {
  const { left, width, height } = measureRoomLabel(context, label, u, W);
  return boxAround(left + width / 2, label.y, width, height);
}

/** Where `drawBubbles` would draw the bubble, with its tail. */
export function bubbleBox(context: Context, bubble: SpeechBubble, u: number, W: number): ScreenBox {
  const { left, top, width } = measureBubble(context, bubble, u, W);
  return { x0: left, y0: top, x1: left + width, y1: bubble.y - 2 * pixelSize(u) };
}

/** Leaves the title's font set. */
function measureRoomLabel(context: Context, label: RoomLabel, u: number, W: number) {
  const { x, focused, hot, counter } = label;
  // Focus and heat multiply: a focused room at full heat gets 1.2 × 1.08 = 1.296, hence a title of
  // about 19.4 units instead of 15.
  const scale = u * (focused ? 1.2 : 1) * (1 + 0.08 * hot);
  const size = 15 * scale;
  const title = `${label.icon} ${label.name}`;
  const titleFont = fontSpec(700, size, FONT_DISPLAY, true);
  const counterFont = fontSpec(600, 0.82 * size, FONT_MONO);
  context.font = counterFont;
  const counterWidth = context.measureText(counter).width;
  // The title is measured last so that its font stays set for `drawRoomLabel`, which writes the
  // title without setting one.
  context.font = titleFont;
  const titleWidth = context.measureText(title).width;
  const [padding, gap, height] = [10 * scale, 9 * scale, 1.85 * size];
  // The extra 8 units allow for the counter's plate, which sticks out 4 units on either side of
  // its text.
  const width = titleWidth + gap + counterWidth + 2 * padding + 8 * u;
  const left = leftOnCanvas(x, width, u, W);
  const titleLeft = left + padding;
  const counterLeft = titleLeft + titleWidth + gap;
  return { left, width, height, size, title, titleLeft, counterFont, counterLeft, counterWidth };
}

function drawRoomLabel(context: Context, label: RoomLabel, u: number, W: number): void {
  const { x, y, alpha, focused, hot, counter, accent } = label;
  const { left, width, height, size, title, titleLeft, counterFont, counterLeft, counterWidth } =
    measureRoomLabel(context, label, u, W);

  context.globalAlpha = 0.55 * alpha;
  context.fillStyle = accent;
  context.fillRect(x - u, y + height / 2, 2 * u, 10 * u);

  context.globalAlpha = alpha;
  context.fillStyle = HUD_COLORS.pane;
  context.shadowColor = accent;
  context.shadowBlur = (10 + 22 * hot) * u;
  drawBox(context, left, y - height / 2, width, height, height / 2);
  // Without this, the outline and the texts below would glow too.
  context.shadowBlur = 0;
  context.strokeStyle = accent;
  context.lineWidth = (focused ? 2.5 : 1.6) * u;
  // Strokes the current path, the one `drawBox` has left, so no other path may begin in between.
  context.stroke();

  context.textAlign = "left";
  context.textBaseline = "middle";
  context.fillStyle = HUD_COLORS.white;
  context.fillText(title, titleLeft, y + 1);

  // The appended "33" is the alpha in hex, 51 of 255 or 20 %. This is why the accent needs exactly
  // six digits.
  context.fillStyle = `${accent}33`;
  drawBox(context, counterLeft - 4 * u, y - 0.62 * size, counterWidth + 8 * u, 1.24 * size, 0.4 * size);
  context.font = counterFont;
  context.fillStyle = accent;
  context.fillText(counter, counterLeft, y + 1);
}

/** Leaves the text's font set. */
function measureBubble(context: Context, { x, y, text, big }: SpeechBubble, u: number, W: number) {
  const size = (big ? 17 : 14) * u;
  context.font = fontSpec(700, size, FONT_DISPLAY, true);
  const width = context.measureText(text).width + 24 * u;
  const height = size + 16 * u;
  return { left: leftOnCanvas(x, width, u, W), top: y - height - 4 * pixelSize(u), width, height, size };
}

function drawBubble(context: Context, bubble: SpeechBubble, u: number, W: number): void {
  const { x, text, age } = bubble;
  const colors = BUBBLE_TONES[bubble.tone];
  const pop = Math.min(1, age / POP_S);
  // Stays 1 until the last 0.35 seconds, then falls to 0 as `age` nears `life`.
  const fade = Math.min(1, (bubble.life - age) / FADE_S);
  const { left, top: restingTop, width, height, size } = measureBubble(context, bubble, u, W);
  const pixel = pixelSize(u);
  const top = restingTop - (1 - fade) * 10 * u;
  // The frame opens from its middle line: at an age of 0.06 seconds it has half its height, and it
  // is never lower than two pixel rows.
  const shownHeight = Math.max(2 * pixel, height * pop);

  context.globalAlpha = fade;
  drawPixelFrame(context, left, top + (height - shownHeight) / 2, width, shownHeight, u, colors.edge, 0.86);
  // Tail and text wait until the frame is fully open, as they are placed for its full height.
  if (pop < 1) return;
  // The tail points at the speaker but stays under the bubble when the canvas's edge has pushed
  // the bubble aside.
  const tailX = Math.round(Math.max(left + 3 * pixel, Math.min(x, left + width - 4 * pixel)));
  drawTail(context, tailX, top + height, pixel);
  drawOutlinedText(context, text, left + 12 * u, top + height / 2 + u, size, colors.text, { u });
}

function drawTail(context: Context, x: number, y: number, pixel: number): void {
  // The rows are 3, 2 and 1 pixels wide, each on a cream strip one pixel wider. The last has no
  // dark fill and forms the tip.
  for (let row = 0; row < 3; row++) {
    const width = (3 - row) * pixel;
    const top = Math.round(y + row * pixel - 1);
    context.fillStyle = HUD_COLORS.cream;
    context.fillRect(x - (width + pixel) / 2, top, width + pixel, pixel);
    context.fillStyle = "rgba(14, 10, 34, 0.9)";
    if (width > pixel) context.fillRect(x - width / 2, top, width - pixel, pixel - 1);
  }
}

/** Centres a box on `x` as far as the canvas allows; the left edge wins when it fits neither way. */
function leftOnCanvas(x: number, width: number, u: number, W: number): number {
  // On a canvas of 1280 with `u` 1, a box of 100 around x 1270 starts at 1174 instead of 1220, 6
  // pixels short of the right edge.
  return Math.max(6 * u, Math.min(W - width - 6 * u, x - width / 2));
}
