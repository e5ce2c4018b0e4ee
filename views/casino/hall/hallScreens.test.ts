/*
 * Checks what the hall's screens draw by giving the painters recording canvases and comparing the
 * texts and line points these received. The three painters are called directly with sample data.
 * The video wall is driven through its board, ping and update calls instead, with its canvases
 * stubbed before it is built so that a monitor's texts can be read by index.
 */
import { expect, test } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { makeRow } from "../games/testing/fakeCasino";
import { stubCanvases } from "../textures/testing/stubCanvases";
import { type BacktestChart, drawBets, drawDisplay, drawMarquee } from "./hallScreens";
import { VideoWall } from "./VideoWall";

const counting = (count: number) => Array.from({ length: count }, (_, index) => index);
const boardOf = (rows: number) => ({
  rows: counting(rows).map((row) => makeRow(`m${row}`)),
  at: null,
  note: null,
});

test.each([
  { numbers: [], texts: ["LAST", "no spins"] },
  { numbers: counting(20), texts: ["LAST", "19", "18", "17", "16", "15", "14", "13", "12", "11"] },
])("the marquee shows the newest nine of $numbers.length numbers", ({ numbers, texts }) => {
  const canvas = recordCanvas();
  drawMarquee(canvas.context, 128, 400, numbers, 0);
  expect(canvas.texts()).toEqual(texts);
});

test.each([
  { count: 0, lines: ["no real orders yet"] },
  { count: 8, lines: ["bet 3", "bet 4", "bet 5", "bet 6", "bet 7"] },
])("the bets board shows the last five of $count lines", ({ count, lines }) => {
  const canvas = recordCanvas();
  drawBets(
    canvas.context,
    384,
    160,
    counting(count).map((bet) => ({ text: `bet ${bet}`, color: "#fff" })),
  );
  // The first text is the heading, which is drawn with or without lines, so it is cut off before
  // comparing.
  expect(canvas.texts().slice(1)).toEqual(lines);
});

test.each([
  { name: "one point as a sub line", series: [5], progress: 1, ys: [], texts: ["idle", "RUN"] },
  {
    name: "a flat series along the bottom",
    series: [7, 7, 7],
    progress: 1,
    ys: [182, 182, 182],
    texts: ["RUN"],
  },
  { name: "two points at the start", series: [-4, 0, 4, 2], progress: 0, ys: [182, 107], texts: ["RUN"] },
  { name: "the share replayed", series: [-4, 0, 4, 2], progress: 0.8, ys: [182, 107, 32], texts: ["RUN"] },
])("the display draws $name", ({ series, progress, ys, texts }) => {
  const canvas = recordCanvas();
  const chart: BacktestChart = {
    series,
    progress,
    verdict: null,
    isReplaying: false,
    label: "RUN",
    sub: "idle",
  };
  drawDisplay(canvas.context, 320, 200, chart);
  // At a height of 200 the lowest value lies at y 182 and the highest at y 32. For -4, 0, 4, 2 at
  // progress 0.8, floor(4 × 0.8) leaves three points, and the value 0 is halfway up, at 182 − 75 =
  // 107.
  expect(canvas.argsOf("lineTo").map(([, y]) => y)).toEqual(ys);
  expect(canvas.texts()).toEqual(texts);
});

test.each([
  { rows: 12, titles: ["MARKETS 1–5", "MARKETS 11–12", "SPORTSBOOK"] },
  { rows: 40, titles: ["MARKETS 1–5", "MARKETS 11–15", "MARKETS 31–35"] },
])("a board of $rows rows is shared out over the monitors at once, and only once", ({ rows, titles }) => {
  const canvases = stubCanvases();
  const [wall, board] = [new VideoWall(), boardOf(rows)];
  wall.setBoard(board);
  wall.setBoard(board);
  const titlesOn = (monitor: number) =>
    canvases[monitor]?.texts().filter((text) => /^(MARKETS|SPORTSBOOK)/.test(`${text}`));
  // Exactly two titles are expected on a monitor, so a repaint caused by the second setBoard would
  // show up as a third.
  expect([1, 3, 7].map(titlesOn)).toEqual(titles.map((title) => ["SPORTSBOOK", title]));
});

test("a ping lights a row that is on the wall for three seconds, and then the rows are left alone", () => {
  const canvases = stubCanvases();
  const wall = new VideoWall();
  wall.setBoard(boardOf(100));
  const fills: unknown[] = [];
  // A plain property would keep just its last value; the setter logs each colour set during a
  // paint.
  Object.defineProperty(canvases[7]?.context, "fillStyle", { set: (fill) => fills.push(fill) });
  const titles = () => canvases[7]?.texts().filter((text) => text === "Game m34").length;
  const paintAfter = (seconds: number) => {
    const titlesBefore = titles();
    fills.length = 0;
    wall.update(seconds, 0);
    const isLit = fills.some((fill) => `${fill}`.startsWith("rgba(251, 191, 36"));
    return { isLit, hasRows: titles() !== titlesBefore };
  };
  // A draw of 0.999 has to land on m34, the last row on monitor 7, and not on m99, which is on the
  // board but not on the wall.
  wall.blip(() => 0.999);
  // The steps add up to 2, 3.1 and 4.1 seconds. The second passes the three-second mark and needs
  // one more paint to take the light away; the third must leave the rows untouched.
  expect([2, 1.1, 1].map(paintAfter)).toEqual([
    { isLit: true, hasRows: true },
    { isLit: false, hasRows: true },
    { isLit: false, hasRows: false },
  ]);
});
