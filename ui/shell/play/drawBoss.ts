/*
 * Paints one boss as blocky pixel art from its row widths and colour. `drawBoss` works out a
 * `Spot` once, and the painters of the parts place their squares relative to it. They run from
 * back to front, so that each part may cover what lies behind it. They share the context and set
 * its fill style anew; image smoothing stays off afterwards.
 */
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { type Boss, bossAt, bossShapes } from "./bossLadder";

/**
 * Divides the time inside a sine, so a full bob takes 2π × 350, about 2200 ms.
 */
const BOB_MS = 350;
const DARK = 0.55;
const LIGHT = 1.3;
const PUPIL = "#0A0A0F";
/** Half the height of a body, in boss pixels. */
const HALF_BODY = 5;

/** Where the boss is drawn: the middle of its body, its top edge and the side of its pixels. */
interface Spot {
  x: number;
  y: number;
  top: number;
  pixel: number;
}

type Context = CanvasRenderingContext2D;

/** The higher a boss stands on the ladder, the more eyes and horns it has; the later ones glow and have a mouth. */
export function drawBoss(
  context: Context,
  centreX: number,
  centreY: number,
  pixel: number,
  idx: number,
  timeMs: number,
): void {
  const boss = bossAt(idx);
  // Adding `idx` shifts the phase, so bosses drawn at the same time do not bob in step.
  const y = centreY + Math.sin(timeMs / BOB_MS + idx) * 1.3 * pixel;
  const spot: Spot = { x: centreX, y, top: y - HALF_BODY * pixel, pixel };
  context.imageSmoothingEnabled = false;
  if (idx >= 4) drawAura(context, spot, boss);
  // No horns for places 0 and 1, then one more per place: 4 at place 5, and 7 at places 8 and 9.
  drawHorns(context, spot, boss, Math.min(7, Math.max(0, idx - 1)));
  drawBody(context, spot, boss);
  // One eye for places 0 to 2, two for 3 to 5, three from 6 on.
  drawEyes(context, spot, boss, Math.min(3, 1 + Math.floor(idx / 3)));
  if (idx >= 3) drawMouth(context, spot);
}

function drawAura(context: Context, { x, y, pixel }: Spot, { color }: Boss): void {
  const aura = context.createRadialGradient(x, y, pixel, x, y, pixel * 8);
  // Two hex digits of alpha are appended, so a boss colour has to be written as "#rrggbb".
  aura.addColorStop(0, `${color}55`);
  aura.addColorStop(1, `${color}00`);
  context.fillStyle = aura;
  context.fillRect(x - pixel * 8, y - pixel * 8, pixel * 16, pixel * 16);
}

/** The body covers their feet. */
function drawHorns(context: Context, { x, top, pixel }: Spot, { color, shape }: Boss, count: number): void {
  const crownWidth = (bossShapes[shape][0] ?? 0) * 2.2 * pixel;
  context.fillStyle = shade(color, DARK);
  for (let horn = 0; horn < count; horn++) {
    // Spreads the horns evenly around the middle: three of them stand at -1/3, 0 and 1/3 of the
    // crown width. With a count of 0 the loop does not run, so nothing is divided by zero.
    const hornX = x + ((horn - (count - 1) / 2) * crownWidth) / count;
    // Three squares, widest at the bottom. The lowest starts one pixel above the body's top edge
    // and reaches two pixels into it.
    for (const [step, side] of [3, 2, 1].entries()) {
      fillSquare(context, hornX - (side * pixel) / 2, top - (step + 1) * pixel, side * pixel);
    }
  }
}

function drawBody(context: Context, { x, top, pixel }: Spot, { color, shape }: Boss): void {
  const rows = bossShapes[shape];
  rows.forEach((halfWidth, row) => {
    const isHem = shape === "ghost" && row === rows.length - 1;
    // Both ends and the middle column count, so a half width of 6 makes a row of 13 squares.
    for (let column = -halfWidth; column <= halfWidth; column++) {
      // Cuts gaps into the ghost's last row: with a half width of 6, columns -5, -2, 1 and 4 stay
      // empty.
      if (isHem && (column + halfWidth) % 3 === 1) continue;
      const isEdge = !isHem && (row === 0 || Math.abs(column) === halfWidth);
      const isBelly = row >= 2 && row <= 4 && Math.abs(column) <= 1;
      context.fillStyle = isBelly ? shade(color, LIGHT) : isEdge ? shade(color, DARK) : color;
      fillSquare(context, x + (column - 0.5) * pixel, top + row * pixel, pixel);
    }
  });
}

function drawEyes(context: Context, { x, top, pixel }: Spot, { color }: Boss, count: number): void {
  const eyesTop = top + 2 * pixel;
  drawGlowing(context, color, 2 * pixel, () => {
    for (let eye = 0; eye < count; eye++) {
      const eyeX = x + (eye - (count - 1) / 2) * 2.4 * pixel;
      context.fillStyle = "#FFFFFF";
      fillSquare(context, eyeX - pixel, eyesTop, 2 * pixel);
      context.fillStyle = PUPIL;
      fillSquare(context, eyeX - pixel / 2, eyesTop + 0.4 * pixel, pixel);
    }
  });
}

function drawMouth(context: Context, { x, top, pixel }: Spot): void {
  context.fillStyle = PUPIL;
  for (const column of [-2, 0, 2]) {
    fillSquare(context, x + (column - 0.5) * pixel, top + 7 * pixel, pixel);
  }
}

/** On whole pixels of the canvas, without gaps. */
function fillSquare(context: Context, x: number, y: number, side: number): void {
  context.fillRect(Math.round(x), Math.round(y), Math.ceil(side), Math.ceil(side));
}

/** "#rrggbb" made darker or lighter. */
function shade(color: string, factor: number): string {
  const channels = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  // Capped at 255, because LIGHT can push a channel past it: 245 × 1.3 is 318. With DARK,
  // "#22C55E" becomes "rgb(18 108 51)".
  return `rgb(${channels.map((channel) => Math.min(255, Math.floor(channel * factor))).join(" ")})`;
}
