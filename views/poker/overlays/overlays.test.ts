/*
 * Checks the layout of the poker overlays on a recording canvas instead of comparing pixels. Every
 * character is made 10 wide whatever the font, so the expected positions can be worked out by hand
 * from the constants in the painters. The tests then read back the texts drawn, the arguments of
 * canvas calls or the plates returned.
 */
import { describe, expect, test } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { POKER_PERSONAS } from "../cast/personas";
import { mapMembers } from "../cast/tableMembers";
import { PokerHand } from "../hands/PokerHand";
import { drawHandCard } from "./drawHandCard";
import { drawPokerBubbles } from "./drawPokerBubbles";
import { layOutPlates } from "./tableLabels";

function makeOutput(width = 1280) {
  const canvas = recordCanvas();
  // Replaces the measurement before any painter runs; the numbers expected below depend on it.
  canvas.context.measureText = (text) => ({ width: 10 * text.length }) as TextMetrics;
  return { ...canvas, width, height: 720 };
}

describe("the hand's card", () => {
  // Paints one frame with t at 8, long after the flight, so the card is at rest unless a test
  // overrides the field. The given fields are written straight onto the hand.
  function drawCard(fields: Partial<PokerHand>, { title = "Lakers win", x = 640, width = 1280 } = {}) {
    const output = makeOutput(width);
    const texts = { kicker: "SPORTS", title, dir: "YES", dirLine: "YES @ 62¢", facts: "" } as const;
    const hand = new PokerHand({
      n: 1,
      ticker: null,
      texts,
      votes: mapMembers((_, seat) => seat >= 2),
      doneAt: 11,
    });
    drawHandCard(output, Object.assign(hand, { t: 8, ...fields }), { x: 0, y: 0 }, { x, y: 700 }, 1);
    return output;
  }

  test("shows two lines of a long title, and marks what is missing", () => {
    // Each word is 300 wide and the room is 410 - 48 = 362, so no two share a line and four lines
    // result, of which two are kept.
    const title = ["a", "b", "c", "d"].map((letter) => letter.repeat(30)).join(" ");
    const lines = drawCard({}, { title })
      .texts()
      .filter((text) => /^[a-d]{3}/.test(String(text)));
    expect(lines).toEqual(["a".repeat(30), `${"b".repeat(30)}…`]);
  });

  test.for([
    [3, "3 – 0"],
    [5, "4 – 1"],
  ] as const)("after %d of six bets the tally reads %s", ([shownVotes, tally]) => {
    expect(drawCard({ phase: "vote", shownVotes }).texts()).toContain(tally);
  });

  test.for([
    { place: "right of it", x: 640, width: 1280, at: [928, 624] },
    { place: "left of one at the edge", x: 2000, width: 1280, at: [777, 624] },
    { place: "above one that fills the picture", x: 215, width: 430, at: [215, 495] },
  ])("the stamp goes $place", ({ at, ...layout }) => {
    const stamp = { text: "BOT CALLS", sub: "BUY", color: "#fff", t: 1 };
    // The stamp is painted last, so the last translate holds its middle. It is 9 * 10 + 44 = 134
    // wide; on the right that gives 640 + 205 + 16 + 67 = 928.
    expect(drawCard({ stamp }, layout).argsOf("translate").at(-1)).toEqual(at);
  });
});

test("plates that would cover one another are stacked in their order; the others stay", () => {
  const places = [
    [300, 420],
    [340, 410],
    [380, 400],
    [900, 400],
  ] as const;
  const plates = places.map(([x, y]) => ({ x, y, name: "Whale Watcher", color: "", vote: null, dim: false }));
  // Boxes are 25 high with their gap. The plate at 410 moves below the one at 400, to 425; the one
  // at 420 passes both and lands at 450. The last is too far to the side to be touched. Results
  // keep the order of the input.
  expect(layOutPlates(makeOutput(), plates, 1).map(({ y }) => y)).toEqual([450, 425, 400, 400]);
});

test("a long name is cut before its fair value and stays in the picture; one who sits outside it has no plate", () => {
  const plate = { y: 400, name: `${"W".repeat(20)} · large-model · 62¢`, color: "", vote: null, dim: false };
  const plates = [-1, 1270].map((x) => ({ ...plate, x }));
  // The room of 230 less 60 for the value leaves 17 characters, 16 letters and the ellipsis. The
  // plate is then 258 wide, so its middle can be at most 1280 - 2 - 129 = 1149.
  expect(layOutPlates(makeOutput(), plates, 1)).toMatchObject([
    { name: `${"W".repeat(16)}… · 62¢`, x: 1149 },
  ]);
});

test("a new bubble rises above an older one, and all stay inside the picture", () => {
  const output = makeOutput();
  const { style } = POKER_PERSONAS.quant;
  const bubble = { who: "quant", text: "variance", age: 1, life: 3, seed: 0 } as const;
  const tips = [
    [400, 300],
    [420, 300],
    [-50, 5],
  ] as const;
  drawPokerBubbles(
    output,
    tips.map(([x, y]) => ({ bubble, style, x, y, lift: 0 })),
    1,
    0,
  );
  const [older = [], newer = [], cornered = []] = output.argsOf("rect") as number[][];
  // Both tips are at the same height and close together, so the second bubble's lower edge must
  // rest on the first one's top.
  expect(Number(newer[1]) + Number(newer[3])).toBeCloseTo(Number(older[1]));
  // The third tip lies outside the corner, so its box is held at the margin of 8 both ways.
  expect(cornered.slice(0, 2)).toEqual([8, 8]);
});
