/*
 * Paints the shareable stats picture at a fixed size, from the background up to the product label.
 * Later layers lie on top of earlier ones, so the order of the calls matters. The coordinates are
 * absolute and fit this one size. `write` places each text on the centre line unless it is given
 * another x, and relies on the alignment that `drawStatsCard` sets first.
 */
import { productPageLabel } from "#model/product/productLinks";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { fillPath, framePath, roundRectPath, strokePath } from "#ui/kit/canvas/shapes";
import { drawMascot } from "./mascotWalk";
import type { StatsRecord } from "./statsRecord";
/**
 * The canvas element takes its size from these two; the fixed coordinates below have to be adapted
 * when they change.
 */
export const STATS_CARD_WIDTH = 1080;
export const STATS_CARD_HEIGHT = 1350;

const CENTRE = STATS_CARD_WIDTH / 2;
const GROUND = "#0A0A0F";
const CLEAR = "rgb(10 10 15 / 0)";
const LABEL = "rgb(161 161 170 / 0.95)";
const WIN = "#22C55E";
const LOSS = "#EF4444";
const WARN = "#F59E0B";
const SKY = "#38BDF8";

const fonts = {
  pixel: '"Press Start 2P", monospace',
  text: '"Chakra Petch", sans-serif',
  figures: '"JetBrains Mono", monospace',
};

type Context = CanvasRenderingContext2D;

/** A picture to share. Its text is the same wherever it is made. */
export function drawStatsCard(
  context: Context,
  sprite: CanvasImageSource,
  frame: number,
  { pnl, volume, trades }: StatsRecord,
  isPractice = false,
): void {
  context.textAlign = "center";
  context.textBaseline = "alphabetic";
  drawBackground(context);
  write(context, "TAVREK WENDREL", 140, `34px ${fonts.pixel}`, "rgb(255 255 255 / 0.95)");
  write(
    context,
    "A U T O - T R A D E R   S T A T S",
    192,
    `500 30px ${fonts.text}`,
    "rgb(161 161 170 / 0.9)",
  );

  // A pool of light under the mascot, painted first so that the mascot stands on it. The light's
  // outer radius equals the ellipse's half width, so it has faded out at the sides.
  context.fillStyle = radialLight(context, 560, [10, 230], "rgb(56 189 248 / 0.32)");
  context.beginPath();
  context.ellipse(CENTRE, 560, 230, 80, 0, 0, 2 * Math.PI);
  context.fill();
  // 390 plus half of 300 is 540, the centre line; the lower edge lies at 570, inside the pool of
  // light.
  drawMascot(context, sprite, frame, [390, 270, 300]);

  write(context, "PROFIT / LOSS", 700, `600 34px ${fonts.text}`, LABEL);
  // A result of exactly zero counts as a win and reads "+$0.00".
  const tone = pnl >= 0 ? WIN : LOSS;
  drawGlowing(context, tone, 45, () => {
    // The sign is written apart from the amount so that it stands before the dollar: -12.5 becomes
    // "-$12.50".
    const result = `${pnl >= 0 ? "+" : "-"}$${formatFixed(Math.abs(pnl), 2)}`;
    write(context, result, 815, `700 118px ${fonts.figures}`, tone);
  });

  drawStatColumn(context, 0.3 * STATS_CARD_WIDTH, "VOLUME", `$${formatFixed(volume, 0)}`);
  drawStatColumn(context, 0.7 * STATS_CARD_WIDTH, "TRADES", formatFixed(trades, 0));
  context.fillStyle = "rgb(255 255 255 / 0.1)";
  context.fillRect(CENTRE - 1, 952, 2, 100);
  if (isPractice) drawPracticeNote(context);

  drawGlowing(context, "rgb(56 189 248 / 0.6)", 18, () => {
    // Moves down by 28 when the practice note takes up 1100 to 1196 above it.
    write(context, productPageLabel, isPractice ? 1268 : 1240, `600 40px ${fonts.text}`, SKY);
  });
}

function drawStatColumn(context: Context, x: number, label: string, value: string): void {
  write(context, label, 1000, `600 32px ${fonts.text}`, LABEL, x);
  write(context, value, 1072, `700 66px ${fonts.figures}`, "#FFFFFF", x);
}

/** The picture is shared without the window around it, so it carries the note itself. */
function drawPracticeNote(context: Context): void {
  roundRectPath(context, 70, 1100, STATS_CARD_WIDTH - 140, 96, 20);
  fillPath(context, "rgb(245 158 11 / 0.14)");
  // Breaks after a colon, keeping the colon and dropping the space. Two lines sit at 1140 and
  // 1179, inside the box that ends at 1196; a third would land at 1218, below it.
  PRACTICE_TEXT.split(/(?<=:) /).forEach((line, index) => {
    write(context, line, 1140 + 39 * index, `600 34px ${fonts.text}`, WARN);
  });
}

function drawBackground(context: Context): void {
  const fillAll = (style: string | CanvasGradient) => {
    context.fillStyle = style;
    context.fillRect(0, 0, STATS_CARD_WIDTH, STATS_CARD_HEIGHT);
  };
  // The opaque ground comes first: it wipes the previous frame, and the translucent lights need
  // something to shine on.
  fillAll(GROUND);
  fillAll(radialLight(context, 405, [60, 918], "rgb(59 130 246 / 0.3)"));
  fillAll(radialLight(context, 1282.5, [40, 756], "rgb(56 189 248 / 0.12)"));
  drawGlowing(context, "rgb(59 130 246 / 0.45)", 30, () => {
    framePath(context, STATS_CARD_WIDTH, STATS_CARD_HEIGHT, 26, 40);
    strokePath(context, "rgb(99 140 246 / 0.45)", 5);
  });
}

/** Fades away from the card's middle line. */
function radialLight(
  context: Context,
  y: number,
  [innerRadius, outerRadius]: [number, number],
  color: string,
): CanvasGradient {
  // Full colour inside the inner radius, then a fade to nothing at the outer one.
  const light = context.createRadialGradient(CENTRE, y, innerRadius, CENTRE, y, outerRadius);
  light.addColorStop(0, color);
  light.addColorStop(1, CLEAR);
  return light;
}

function write(context: Context, text: string, y: number, font: string, color: string, x = CENTRE): void {
  context.font = font;
  context.fillStyle = color;
  context.fillText(text, x, y);
}

function formatFixed(value: number, decimals: number): string {
  // The locale is fixed, so the reader's system does not change the separators. With no decimals
  // 1234.56 is rounded to "1,235".
  return value.toLocaleString("en-US", { minimumFractionDigits: decimals, maximumFractionDigits: decimals });
}
