/*
 * Checks the voting rules, the spoken lines and the speech bubbles against hand-made signals,
 * without any drawing. The signals pass through the same `sigFeatures` that real ones do, so the
 * tests also cover how missing or impossible figures become null. Fixed random functions make the
 * picks and seeds predictable.
 */
import { describe, expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { SignalRecord } from "#model/engine/ledger";
import { makeAccount, makeSignal } from "../../kit/testing/fixtures";
import { sigFeatures } from "./handFeatures";
import { pickLine } from "./personaLines";
import { POKER_PERSONAS, ruleVotes } from "./personas";
import { SpeechBubbles } from "./SpeechBubbles";
import { TABLE_MEMBERS } from "./tableMembers";

function handOf(signal: Partial<SignalRecord>, openCount: number | null = null, maxOpenPositions = 0) {
  // Only `maxOpenPositions` is read from the config here, so the cast stands in for the rest of
  // it.
  const state = { account: makeAccount({ openCount }), config: { maxOpenPositions } as AppConfig };
  // The spread comes last, so a case can override the source and the price, while the defaults
  // describe a signal with neither whale nor price.
  return sigFeatures(makeSignal(1, { source: "momentum", priceCents: null, ...signal }), state);
}

// The cases sit on the thresholds. A confidence of 59 misses FOMO's 60, an edge of 14 with 75 just
// wins DOUBT, and 93¢ is one too many for GREED. 17 of 20 is exactly the 0.85 share that stops
// RISK. A price of 100 votes like no price at all.
test.for([
  { name: "a signal without any figure", hand: handOf({}), yes: "greed risk" },
  { name: "a whale", hand: handOf({ source: "whale" }), yes: "greed fomo risk" },
  { name: "a price that no market has", hand: handOf({ priceCents: 100 }), yes: "greed risk" },
  { name: "a sure thing", hand: handOf({ priceCents: 85, confidence: 80 }), yes: "panic greed fomo" },
  { name: "pennies to win", hand: handOf({ priceCents: 93 }), yes: "fomo" },
  { name: "a fair edge", hand: handOf({ edgePts: 10, confidence: 59 }), yes: "greed quant risk" },
  { name: "a large edge", hand: handOf({ edgePts: 14, confidence: 75 }), yes: "doubt greed fomo quant risk" },
  { name: "17 of 20 positions open", hand: handOf({}, 17, 20), yes: "greed" },
  { name: "17 positions and no cap", hand: handOf({}, 17, 0), yes: "greed risk" },
])("on $name, YES is voted by: $yes", ({ hand, yes }) => {
  const votes = ruleVotes(hand);
  // Filtering TABLE_MEMBERS gives the names in seat order, so the expected strings must list them
  // in that order too.
  expect(TABLE_MEMBERS.filter((id) => votes[id]).join(" ")).toBe(yes);
});

test("a line whose fact is missing is left out, and someone without any falls back", () => {
  const bare = handOf({});
  const said = Object.values(POKER_PERSONAS).flatMap(({ pro, con }) => [...pro(bare), ...con(bare)]);
  expect(said.filter(Boolean).join("\n")).not.toMatch(/null|undefined|NaN|¢|%/);
  // 0.99 picks the last usable line. Without a figure that is the truck line, which quotes only
  // the side and the label.
  expect(pickLine(POKER_PERSONAS.greed.pro(bare), () => 0.99)).toContain("Market 1");
  // Each of the quant's lines for a trade needs the edge or the confidence, so nothing is left but
  // the fallback.
  expect(pickLine(POKER_PERSONAS.quant.pro(bare), () => 0, "yes.")).toBe("yes.");
});

describe("speech bubbles", () => {
  const speakers = ({ shown }: SpeechBubbles) => shown.map(({ who, text }) => `${who} ${text}`);

  test("a speaker goes on only when the last line has been read, or by force", () => {
    const bubbles = new SpeechBubbles(() => 0);
    bubbles.say("greed", "one", { life: 2 });
    bubbles.update(1.1);
    // With a life of 2 a line is read after 1.2 seconds: 1.1 is too early, and 1.3 is enough.
    expect(bubbles.say("greed", "two")).toBe(false);
    bubbles.update(0.2);
    expect(bubbles.say("greed", "three")).toBe(true);
    expect(bubbles.say("greed", "four", { force: true })).toBe(true);
    expect(speakers(bubbles)).toEqual(["greed four"]);
    bubbles.update(2.8);
    expect(bubbles.shown).toEqual([]);
  });

  test("a sixth is refused, unless it is forced in for the oldest", () => {
    const bubbles = new SpeechBubbles(() => 0);
    // The five places are taken in seat order, so the sixth member is turned away. The forced
    // dealer then pushes out DOUBT, the oldest.
    expect(TABLE_MEMBERS.map((id) => bubbles.say(id, "hi"))).toEqual([true, true, true, true, true, false]);
    bubbles.say("dealer", "order", { force: true });
    expect(speakers(bubbles)).toEqual(["panic hi", "greed hi", "fomo hi", "quant hi", "dealer order"]);
  });
});
