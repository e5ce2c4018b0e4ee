/*
 * Checks odds, scale, the placing of labels and signs, floating texts and the tote board through
 * the calls that a recording canvas has received. Drawing tests share a 1280 by 720 overlay at
 * scale 1 with letters of fixed width, so positions can be worked out by hand. The floats and the
 * board keep state between frames, so the order of updates and paints matters in their tests.
 */
import { describe, expect, test, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import type { ScreenBox } from "../../kit/hud/screenBox";
import { makeAccount, makePosition, makeSnapshot } from "../../kit/testing/fixtures";
import { positionEntry, Racer } from "../rules/Racer";
import { drawSignBadge } from "./courseSigns";
import { drawRacerLabels, type RaceLabel } from "./drawRacerLabels";
import { fractionalOdds } from "./fractionalOdds";
import { beginOverlay, type Overlay } from "./overlay";
import { RaceFloats } from "./RaceFloats";
import { ToteBoard } from "./ToteBoard";

function makeOverlay(occupied: ScreenBox[] = []) {
  const { context, texts, argsOf } = recordCanvas();
  // Every character is 6 wide whatever the font, so a font change can't move the expected
  // positions.
  context.measureText = (text) => ({ width: 6 * text.length }) as TextMetrics;
  const overlay: Overlay = { context, width: 1280, height: 720, uiScale: 1, occupied };
  return { overlay, texts, places: () => argsOf("fillText").map(([, x, y]) => ({ x, y })) };
}

function label(text: string, x: number, y: number, fields: Partial<RaceLabel> = {}): RaceLabel {
  return { at: { x, y, ok: true }, text, color: "#fff", alpha: 1, size: 1, ...fields };
}

test("prices are shown as the nearest odds of the ladder", () => {
  // Integer keys are enumerated in ascending order, which keeps prices and odds paired. At 40¢ the
  // fair odds are 60 / 40 = 1.5, just what "6-4" pays.
  const odds = { 1: "99-1", 10: "10-1", 33: "2-1", 40: "6-4", 50: "EVS", 60: "4-6", 75: "1-3", 99: "1-9" };
  expect(Object.keys(odds).map(Number).map(fractionalOdds)).toEqual(Object.values(odds));
});

test.for([
  { picture: "full screen", width: 1920, height: 1080, pixelRatio: 1, scale: 1.5 },
  { picture: "a small window", width: 828, height: 440, pixelRatio: 1, scale: 0.9 },
  { picture: "a small window on a fine display", width: 1656, height: 880, pixelRatio: 2, scale: 1.8 },
  { picture: "an upright trailer", width: 1080, height: 1920, pixelRatio: 1, scale: 1.42 },
])("lettering in $picture has the scale $scale", ({ width, height, pixelRatio, scale }) => {
  // By size alone the two small windows would get 0.61 and 1.22. The minimum of 0.9 times the
  // pixel ratio raises them to 0.9 and 1.8.
  const stage = { ...recordCanvas(), width, height, uiScale: Math.min(width / 1280, height / 720) };
  expect(beginOverlay(stage, pixelRatio).uiScale).toBeCloseTo(scale);
});

describe("labels", () => {
  test("four find room round one spot; the fifth is left out and the next still gets its turn", () => {
    const { overlay, texts } = makeOverlay();
    // The first four labels use up the four entries of `places` round 400, 400, so "e" has nowhere
    // to go. "f" is far enough away to take its first choice.
    drawRacerLabels(overlay, [...[..."abcde"].map((text) => label(text, 400, 400)), label("f", 800, 400)]);
    expect(texts()).toEqual([..."abcdf"]);
  });

  test("at most 16 are drawn, not counting the faint and those behind the camera", () => {
    const { overlay, texts } = makeOverlay();
    // At 50 units apart these short labels don't touch, so it is the count that stops the drawing
    // and not a lack of room.
    const field = Array.from({ length: 20 }, (_, index) => label(`${index}`, 50 + 50 * index, 400));
    const behind = label("behind", 0, 0, { at: { x: 50, y: 200, ok: false } });
    // An alpha of 0.25 equals the limit and is already too faint.
    drawRacerLabels(overlay, [label("faint", 50, 100, { alpha: 0.25 }), behind, ...field]);
    expect(texts()).toEqual(field.slice(0, 16).map(({ text }) => text));
  });

  test("one at the edge of the picture turns inward", () => {
    const { overlay, places } = makeOverlay();
    // To the right the box would end at 1270 + 9 + 60 + 3 = 1342, beyond 1280, so the first two
    // places fail and the one on the left is taken.
    drawRacerLabels(overlay, [label("Lakers win", 1270, 400)]);
    expect(places()).toMatchObject([{ x: 1270 - 60 - 9 }]);
  });

  test("a sign at the edge moves inward, and is left out once its spot has left the picture", () => {
    const { overlay, places } = makeOverlay();
    // The badge is 60 wide and would end at 1305. It moves 29 to the left, to end at 1276, and its
    // margin of 2 makes the recorded edge 1278. The text is drawn at 1246 plus half its letter
    // spacing, 1247.
    drawSignBadge(overlay, { x: 1275, y: 400, ok: true }, { text: "LOSSES", color: "#fff" }, 0);
    drawSignBadge(overlay, { x: -5, y: 400, ok: true }, { text: "gone", color: "#fff" }, 0);
    expect(overlay.occupied).toMatchObject([{ x1: 1278 }]);
    expect(places()).toMatchObject([{ x: 1247 }]);
  });

  test("a sign is left out under the HUD and behind the camera", () => {
    const { overlay, texts } = makeOverlay([{ x0: 0, y0: 0, x1: 300, y1: 130 }]);
    // The anchor lies outside the occupied box, but the badge is 68 wide and reaches left to 276,
    // which is enough to drop it.
    drawSignBadge(overlay, { x: 310, y: 100, ok: true }, { text: "covered", color: "#fff" }, 0);
    drawSignBadge(overlay, { x: 600, y: 400, ok: false }, { text: "behind", color: "#fff" }, 0);
    drawSignBadge(overlay, { x: 600, y: 400, ok: true }, { text: "free", color: "#fff" }, 0);
    expect(texts()).toEqual(["free"]);
  });
});

test("the second float on a spot stands above the first, and sinks gently once that is gone", () => {
  const floats = new RaceFloats();
  const showFrame = () => {
    const { overlay, places } = makeOverlay();
    floats.layout(overlay, {
      // Both floats project to the same pixel, so any difference in height comes from their
      // stacking.
      project: (_point, into) => Object.assign(into ?? {}, { x: 400, y: 400, ok: true }),
    });
    floats.draw(overlay);
    return places().map(({ y }) => y);
  };
  floats.add({ x: 0, y: 0, z: 0 }, "first", "#fff", { life: 1 });
  floats.add({ x: 0, y: 0, z: 0 }, "second", "#fff", { life: 2 });
  expect(showFrame()).toEqual([400, 400 - 21]);
  floats.update(1);
  // The second float is expected at about 369.35: it has risen by 17 and still keeps 0.65 of its
  // 21 units of stacking, instead of dropping by all of them at once.
  expect(showFrame()).toEqual([expect.closeTo(400 - 17 - 0.65 * 21)]);
});

test("the tote board lists the six favourites, and is painted again only for a change", ({
  onTestFinished,
}) => {
  const canvas = recordCanvas();
  // Has to be in place before the board is built, so that the canvas it creates is the recording
  // one.
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => canvas.context }) });
  onTestFinished(() => void vi.unstubAllGlobals());
  const board = new ToteBoard();
  const field = {
    racers: [] as Racer[],
    tally: { wins: 0, winPnl: 0, losses: 0, lossPnl: 0, isPaper: false },
  };
  const textsAfter = (seconds: number) => {
    // Remembers how much was painted before, so that the result holds the texts of this update
    // alone.
    const before = canvas.texts().length;
    board.update(seconds, field);
    return canvas.texts().slice(before).map(String);
  };
  expect(textsAfter(0).join("|")).toContain("—|BANKROLL  —|WON   0|LOST  0|$0.00|$0.00|ON TRACK  0");
  expect(textsAfter(5)).toEqual([]);

  board.ingest(makeSnapshot({ account: makeAccount({ totalUsd: 1234.4, sessionPnlUsd: -12 }) }));
  // The racer without a price counts among the seven on the track but is missing from the six
  // prices.
  field.racers = [10, null, 60, 50, 75, 33, 40].map(
    (avgFillPriceCents, id) => new Racer(positionEntry(makePosition(id, { avgFillPriceCents })), 0),
  );
  // The change isn't painted in the first 0.3 s but is there after 0.6 s. The last step of the
  // test shows that 0.5 s is enough.
  expect(textsAfter(0.3)).toEqual([]);
  const texts = textsAfter(0.3);
  expect(texts).toEqual(
    expect.arrayContaining(["−$12.00", "BANKROLL  $1,234", "ON TRACK  7", "MARKET 4 YES"]),
  );
  expect(texts.filter((text) => text.endsWith("¢"))).toEqual(["75¢", "60¢", "50¢", "40¢", "33¢", "10¢"]);

  // Leaves the racers at 10¢ and without a price. The latter is painted last, with dashes.
  field.racers = field.racers.slice(0, 2);
  expect(textsAfter(0.5).slice(-3)).toEqual(["MARKET 1 YES", "—", "—"]);
});
