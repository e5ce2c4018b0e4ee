/*
 * Checks the pay table over every line the reels can show, then plays spins with fixed draws to
 * check the timing, the payout, the feed and the bet that follows a loss.
 */
import { expect, test } from "vitest";
import { fakeCasino, press, wait } from "../testing/fakeCasino";
import { REEL_STRIP, type SlotSymbol, slotPays } from "./reels";
import { SlotsGame } from "./SlotsGame";

function sitDown(line: SlotSymbol[], chips = 1000) {
  // Points each draw at the middle of the symbol's first stop on the strip.
  const draws = line.map((symbol) => (REEL_STRIP.indexOf(symbol) + 0.5) / REEL_STRIP.length);
  const casino = fakeCasino({ chips, draws });
  return { casino, game: new SlotsGame(casino, 4) };
}

test("the machines return 455 chips of 484", () => {
  const lines = REEL_STRIP.flatMap((a) => REEL_STRIP.flatMap((b) => REEL_STRIP.map((c) => [a, b, c])));
  // The 22³ = 10,648 equally likely lines pay 10,010 in total, which is 455 / 484.
  expect(lines.reduce((sum, line) => sum + slotPays(line), 0) / lines.length).toBe(455 / 484);
});

test.each<[SlotSymbol[], number, string[]]>([
  [["seven", "seven", "seven"], 2000, ["🎰 3 × 7: you won 1,990 chips"]],
  [["cherry", "cherry", "cherry"], 100, []],
  [["cherry", "lemon", "cherry"], 20, []],
  [["bar", "bar", "cherry"], 0, []],
])("%j pays %i for the 10 that were bet, once the reels stand", (line, paid, brags) => {
  const { casino, game } = sitDown(line);
  // Equal and the second Space arrive while the reels turn, so the bet stays 10 and is charged
  // once.
  press(game, "Space Equal Space");
  wait(game, 2.3);
  expect(casino.save.chips).toBe(990);
  wait(game, 3);
  expect(casino.save).toMatchObject({ chips: 990 + paid, stats: { rounds: 1, staked: 10, returned: paid } });
  expect(casino.spinSlot.mock.calls).toEqual([[4, line.map((symbol) => REEL_STRIP.indexOf(symbol)), 2.2]]);
  expect(casino.slotWin).toHaveBeenCalledTimes(paid > 0 ? 1 : 0);
  expect(casino.brag.mock.calls.flat()).toEqual(brags);
});

test.each([
  [17, 7, undefined],
  [13, 5, "Not enough chips"],
])("after a loss from %i chips the bet is %i", (chips, bet, refusal) => {
  const { game } = sitDown(["bar", "bell", "lemon"], chips);
  game.click("lever");
  wait(game, 3);
  // With 3 chips left, the minimum bet of 5 can't be paid.
  game.click("lever");
  expect([game.bet, game.msg?.text]).toEqual([bet, refusal]);
});
