/*
 * Drives the HUD through its public calls and reads back what it draws on a recording canvas.
 * Snapshots set the figures and marks, log lines and paydays add texts that expire, and update
 * moves time on by the seconds given. Text widths are stubbed in each drawing test, so the layout
 * doesn't depend on real fonts.
 */
import { expect, it } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import type { ViewSnapshot } from "../liveView";
import { makeAccount, makeSnapshot } from "../testing/fixtures";
import { SessionHud } from "./SessionHud";
import { boxAround, overlapsAny } from "./screenBox";

function textsOf(hud: SessionHud) {
  const { context, texts } = recordCanvas();
  context.measureText = () => ({ width: 50 }) as TextMetrics;
  hud.draw({ context, width: 1280, height: 720, uiScale: 1 });
  return texts();
}

const withPnl = (sessionPnlUsd: number | null) => makeSnapshot({ account: makeAccount({ sessionPnlUsd }) });

// An amount that rounds to zero must lose its sign, as -0.004 does. The minus expected is the
// typographic one, not a hyphen.
it.each([
  [null, "—"],
  [0, "$0.00"],
  [-0.004, "$0.00"],
  [-234.5, "−$234.50"],
  [1234.5, "+$1,234.50"],
])("shows a P&L of %s", (pnl, text) => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  hud.ingest(withPnl(pnl));
  expect(textsOf(hud).slice(0, 2)).toEqual(["SESSION P&L", text]);
});

it.each<[Partial<ViewSnapshot>, string[]]>([
  [{}, []],
  [{ isPractice: true }, ["practice"]],
  [{ isPractice: true, engineStatus: "stopped" }, ["practice", "engine stopped"]],
])("marks figures that are practice or old: %j", (snapshot, marks) => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  hud.ingest(makeSnapshot(snapshot));
  expect(textsOf(hud).filter((text) => /practice|engine/.test(String(text)))).toEqual(marks);
});

// The first figure has nothing to be compared with, so it gives no pulse. The drop from 300 to 295
// is then a change of 5.
it("pulses by the change's share of the bankroll, but not for a first figure", () => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  hud.ingest(withPnl(300));
  expect(hud.pnlPulse).toBe(0);
  hud.ingest(withPnl(295));
  expect(hud.pnlPulse).toBe(0.5);
});

it("shows the newest four lines and the banner, each for its time", () => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  for (const line of ["line 1", "line 2", "line 3", "line 4"]) hud.log(line, "neutral");
  hud.payday({ kind: "settlement", amountUsd: 431, label: "BTC" });
  const shownAfter = (seconds: number) => {
    hud.update(seconds);
    return textsOf(hud).filter((text) => /line|PAYDAY/.test(String(text)));
  };
  const lines = ["line 2", "line 3", "line 4", "🏆 PAYDAY +$431.00 · BTC"];
  // The seconds add up: the checks fall at 1, 3.3 and 9.3. The banner is gone by the second, the
  // lines by the third.
  expect(shownAfter(1)).toEqual([...lines, "PAYDAY!"]);
  expect(shownAfter(2.3)).toEqual(lines);
  expect(shownAfter(6)).toEqual([]);
});

it("cuts a line that would be squeezed past reading", () => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  for (const length of [60, 300]) hud.log("x".repeat(length), "loss");
  hud.update(1);
  const { context, texts } = recordCanvas();
  // At 10 pixels a character the short line takes 600 and stays whole. The long one would take
  // 3000 on a canvas of 1280 and is cut to 61 characters and the ellipsis.
  context.measureText = (text) => ({ width: 10 * text.length }) as TextMetrics;
  hud.draw({ context, width: 1280, height: 720, uiScale: 1 });
  expect(texts().slice(-2)).toEqual(["x".repeat(60), `${"x".repeat(61)}…`]);
});

it("reports a box round each text that it draws", () => {
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  for (const line of ["one", "two", "three", "four", "five"]) hud.log(line, "neutral");
  hud.update(1);
  const { context, argsOf } = recordCanvas();
  context.measureText = (text) => ({ width: 7 * text.length }) as TextMetrics;
  const output = { context, width: 1280, height: 720, uiScale: 1 };
  hud.draw(output);
  const boxes = hud.boxes(output);
  // Tests a one-pixel box at the point where the text was drawn, not the text's full width.
  const isCovered = ([, x, y]: unknown[]) => overlapsAny(boxAround(Number(x), Number(y), 1, 1), boxes);
  expect(argsOf("fillText").filter((args) => !isCovered(args))).toEqual([]);

  hud.update(9);
  // Five lines were logged but just four were showing, so four boxes go when they expire.
  expect(hud.boxes(output)).toHaveLength(boxes.length - 4);
});
