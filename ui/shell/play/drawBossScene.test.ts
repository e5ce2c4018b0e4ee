/*
 * Runs the scene against a recording canvas and checks the calls it made: where mascot and health
 * bar land at two sizes, and which texts appear before and after the win.
 */
import { expect, it } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { bossProgress } from "./bossProgress";
import { drawBossScene } from "./drawBossScene";

const sprite = {} as HTMLImageElement;

it.each([
  ["button", 420, 92, true, { mascot: [4.6, 12.88, 73.6], bar: [89.24, 75.44, 257.12, 9.2] }],
  ["arena", 880, 380, false, { mascot: [19, 53.2, 304], bar: [368.6, 311.6, 218.8, 38] }],
])("fits the scene of the %s", (_place, width, height, isCompact, { mascot, bar }) => {
  const canvas = recordCanvas();
  // Frame 9 wraps around the eight frames to frame 1, hence the source x of 48 below. A profit of
  // 5 leaves the first boss half its health.
  drawBossScene(canvas.context, width, height, sprite, 9, bossProgress(5), 0, isCompact);
  const rounded = (numbers: unknown[] = []) => numbers.map((value) => Math.round(Number(value) * 100) / 100);
  const [x, y, size] = mascot;
  expect(rounded(canvas.argsOf("drawImage")[0]?.slice(1))).toEqual([48, 0, 48, 48, x, y, size, size]);
  // The empty track is painted before the fill, so the order of the calls tells them apart.
  const [track, fill] = canvas.argsOf("roundRect").map((args) => rounded(args.slice(0, 4)));
  expect(track).toEqual(bar);
  expect(fill?.[2]).toBeCloseTo(Number(bar[2]) / 2, 1);
});

it.each([
  [5, true, ["$10", "PROFIT"]],
  [10_000, true, ["WON", "CHAMPION"]],
  [5, false, ["$10"]],
  [10_000, false, ["CHAMPION"]],
])("names what a profit of $%d still has to reach", (damageUsd, isCompact, texts) => {
  const canvas = recordCanvas();
  drawBossScene(canvas.context, 420, 92, sprite, 0, bossProgress(damageUsd), 0, isCompact);
  expect(canvas.texts()).toEqual(texts);
});
