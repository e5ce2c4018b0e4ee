/*
 * Lays out and paints one frame of the fight: mascot on the left, boss on the right, health bar
 * and text between them. Sizes are shares of the height, and the width just decides how much room
 * the bar gets. The caller supplies progress, frame and time; nothing is kept between calls except
 * the settings left on the context.
 */
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { fillPath, roundRectPath } from "#ui/kit/canvas/shapes";
import { formatNumber } from "#ui/kit/formatters";
import { bossAt } from "./bossLadder";
import type { BossProgress } from "./bossProgress";
import { drawBoss } from "./drawBoss";
import { drawMascot } from "./mascotWalk";

type Context = CanvasRenderingContext2D;

/**
 * The mascot faces the current boss, with the boss's health and the profit that defeats it between them. `isCompact`
 * is for the small scene, which has room for larger figures only.
 */
export function drawBossScene(
  context: Context,
  width: number,
  height: number,
  sprite: CanvasImageSource,
  frame: number,
  progress: BossProgress,
  timeMs: number,
  isCompact = false,
): void {
  // After a win `idx` still points at the last boss, so there is one to look up and to show
  // dimmed.
  const { idx, hp, won } = progress;
  const { color, thresholdUsd } = bossAt(idx);
  const mascotSize = 0.8 * height;
  const mascotX = 0.05 * height;
  // Whole boss pixels, at least 2: a height of 92 gives 5, a height of 380 gives 19.
  const pixel = Math.max(2, Math.round(height / 20));
  const bossX = width - 0.42 * height;
  const bossY = 0.4 * height;

  context.clearRect(0, 0, width, height);
  drawMascot(context, sprite, frame, [mascotX, (height - mascotSize) / 2 + 0.04 * height, mascotSize]);
  drawBoss(context, bossX, bossY, pixel, idx, timeMs);
  // Has to come before the bar is painted: the bar's right end reaches into this square and would
  // be darkened too.
  if (won) dim(context, bossX - 9 * pixel, bossY - 9 * pixel, 18 * pixel);

  const barX = mascotX + mascotSize + 0.12 * height;
  // Ends 7 boss pixels before the boss's middle. At 420 × 92 that is 381.36 - 35 - 89.24 = 257.12.
  const barWidth = Math.max(20, bossX - 7 * pixel - barX);
  const barY = 0.82 * height;
  const barHeight = 0.1 * height;
  fillBar(context, barX, barY, barWidth, barHeight, "rgb(255 255 255 / 0.1)");
  drawGlowing(context, color, 0.05 * height, () => {
    // Not narrower than it is high, which keeps both ends round; at zero health a dot remains.
    fillBar(context, barX, barY, Math.max(barHeight, barWidth * hp), barHeight, color);
  });

  const price = `$${formatNumber(thresholdUsd)}`;
  const textX = barX + barWidth / 2;
  context.textAlign = "center";
  context.textBaseline = "alphabetic";
  context.fillStyle = "#FFFFFF";
  if (!isCompact) {
    context.font = fontOf(700, 0.15 * height);
    context.fillText(won ? "CHAMPION" : price, textX, barY - 0.08 * height);
    return;
  }
  context.font = fontOf(700, 0.36 * height);
  drawGlowing(context, color, 0.06 * height, () => {
    context.fillText(won ? "WON" : price, textX, 0.47 * height);
  });
  context.fillStyle = "rgb(161 161 170 / 0.95)";
  context.font = fontOf(600, 0.16 * height);
  context.fillText(won ? "CHAMPION" : "PROFIT", textX, 0.67 * height);
}

/** Darkens what is painted there, and not the ground behind it. */
function dim(context: Context, x: number, y: number, side: number): void {
  // Paints just where the canvas already has paint, which relies on the clearing at the start of
  // the frame.
  context.globalCompositeOperation = "source-atop";
  context.fillStyle = "rgb(10 10 15 / 0.25)";
  context.fillRect(x, y, side, side);
  // Without this reset the bar and the texts would show only on top of earlier paint.
  context.globalCompositeOperation = "source-over";
}

/** Round at both ends. */
function fillBar(context: Context, x: number, y: number, width: number, height: number, color: string): void {
  roundRectPath(context, x, y, width, height, height / 2);
  fillPath(context, color);
}

function fontOf(weight: number, sizePx: number): string {
  return `${weight} ${Math.round(sizePx)}px "Chakra Petch", sans-serif`;
}
