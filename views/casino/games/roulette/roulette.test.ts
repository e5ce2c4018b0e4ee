/*
 * Checks the wheel's layout, the bets and the felt's cells, then plays whole rounds by key press.
 * The bet tests take their keys from the felt, so a cell without a valid bet behind it would fail.
 * The round tests fix the random draw to choose the winning number and move time by hand to look
 * at the stack before and after the payout.
 */
import { describe, expect, test } from "vitest";
import { seededRandom } from "../../../kit/random";
import { rouletteCellAt, rouletteCells } from "../../seats/rouletteCells";
import { fakeCasino, press, wait } from "../testing/fakeCasino";
import { betKey, parseBetKey, type RouletteBet, randomRouletteBet, rouletteReturn } from "./bets";
import { RouletteGame } from "./RouletteGame";
import { rouletteColor, WHEEL_ORDER } from "./wheel";

const returnOf = (key: string, number: number) =>
  rouletteReturn([{ bet: parseBetKey(key) as RouletteBet, stake: 1 }], number);

test("the wheel holds each number once, red and black by turns", () => {
  expect(WHEEL_ORDER.toSorted((a, b) => a - b)).toEqual([...Array(37).keys()]);
  // Zero comes first, then 18 pairs of red and black.
  expect(WHEEL_ORDER.map(rouletteColor).join("")).toBe(`green${"redblack".repeat(18)}`);
});

describe("bets", () => {
  // Straights return 36 once, dozens and columns 3 on 12 numbers, and even-money bets 2 on 18.
  test("each of the felt's 49 returns 36 chips over the 37 numbers", () => {
    expect(rouletteCells.size).toBe(49);
    for (const key of rouletteCells.keys()) {
      expect(
        WHEEL_ORDER.reduce((sum, number) => sum + returnOf(key, number), 0),
        key,
      ).toBe(36);
    }
  });

  test.each([
    [0, "n0"],
    [12, "c3 d1 even low n12 red"],
    [19, "c1 d2 high n19 odd red"],
    [26, "black c2 d3 even high n26"],
  ])("%i wins %s", (number, keys) => {
    expect(
      [...rouletteCells.keys()]
        .filter((key) => returnOf(key, number) > 0)
        .sort()
        .join(" "),
    ).toBe(keys);
  });

  test.each([
    [2.35, -0.7, "n0"],
    [2.55, -0.9, "n3"],
    [2.55, -0.5, "n1"],
    [4.4, -0.9, "n36"],
    [4.55, -0.5, "c1"],
    [3.4, -0.3, "d2"],
    [3.3, -0.14, "red"],
    [2.3, -0.14, undefined],
  ])("the felt at (%f, %f) takes %s", (x, z, key) => {
    // A point off the cells finds nothing, which the optional chaining turns into undefined.
    expect(rouletteCellAt({ x, z })?.key).toBe(key);
  });

  test("only keys of the table are read, and agents draw no others, nor columns", () => {
    expect(["n37", "d4", "c0", "blue", "n"].map(parseBetKey)).toEqual(Array(5).fill(null));
    const rng = seededRandom(5);
    // The seed is fixed, so the 5000 draws are the same on each run and must reach all 46 keys
    // outside the columns.
    const drawn = new Set(Array.from({ length: 5000 }, () => betKey(randomRouletteBet(rng))));
    expect([...drawn].sort()).toEqual([...rouletteCells.keys()].filter((key) => !key.startsWith("c")).sort());
  });
});

describe("at the wheel", () => {
  function stepUp(number: number, chips = 1000) {
    // Aims at the middle of the number's share of the range, away from rounding at its edges.
    const casino = fakeCasino({ chips, draws: [(number + 0.5) / 37] });
    return { casino, game: new RouletteGame(casino) };
  }

  test("undo, clear and leaving give back exactly what was put down", () => {
    const { casino, game } = stepUp(0, 160);
    const table = () => [
      [...game.bets].map(([key, { stake }]) => `${key} ${stake}`).join(", "),
      casino.save.chips,
    ];
    // Undo and clear do nothing on an empty felt. Two reds of 25 and 100 on the second dozen leave
    // 10 of 160, too few for another 100 on black.
    press(game, "KeyU KeyC KeyR KeyR Equal Digit2 KeyB");
    expect([...table(), game.msg?.text]).toEqual(["red 50, d2 100", 10, "Not enough chips"]);
    press(game, "KeyU Backspace");
    expect(table()).toEqual(["red 25", 135]);
    // Eighteen steps down from 17 pass 0 and wrap to 36; one step up wraps back to 0.
    press(game, `KeyC Minus Minus Minus ${"Comma ".repeat(18)}KeyN Period KeyN`);
    expect(table()).toEqual(["n36 5, n0 5", 150]);
    game.close();
    expect(table()).toEqual(["", 160]);
  });

  test("a spin waits for the agents' to end, closes the bets, and pays once after 5.7 s", () => {
    const { casino, game } = stepUp(17);
    casino.wheelBusy.mockReturnValueOnce(true);
    // The first Space meets an empty felt and returns before it asks whether the wheel is busy, so
    // the single busy answer is left for the last Space.
    press(game, "Space KeyN KeyR Space");
    expect(casino.spinWheel).not.toHaveBeenCalled();
    press(game, "Space Space KeyB KeyU KeyC");
    expect([casino.spinWheel.mock.calls, casino.wheelJoin.mock.calls]).toEqual([[[17, 5.5]], [[17, 5.5]]]);
    // The ball has stopped at 5.5 s, but the payout is still 0.05 s away.
    wait(game, 5.65);
    expect(casino.save.chips).toBe(950);
    wait(game, 0.1);
    expect(game.outcome).toMatchObject({ number: 17, net: 850, bets: [{ back: 900 }, { back: 0 }] });
    // More time and leaving must not pay again: 950 + 900 stays 1850.
    wait(game, 7);
    game.close();
    expect(casino.save).toMatchObject({ chips: 1850, stats: { rounds: 1, staked: 50, returned: 900 } });
    expect(casino.brag.mock.calls).toEqual([["🎡 17 came in: you won 850 chips"]]);
  });

  test("leaving while the ball rolls forfeits the bets", () => {
    const { casino, game } = stepUp(1);
    press(game, "KeyR Space");
    game.close();
    expect(casino.save.chips).toBe(975);
  });
});
