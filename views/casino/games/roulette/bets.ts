/*
 * Defines the bets of the table, their text keys and what they return. One rule for each kind
 * gives the odds, the key's prefix and the numbers covered. The keys of all valid bets are built
 * from those rules into a map when the module loads, and parsing a key is a lookup in it. Payment
 * filters the staked bets by the winning number and sums their returns.
 */
import { type Rng, randomInt, randomPick } from "../../../kit/random";
import { rollRouletteNumber, rouletteColor } from "./wheel";

const EVEN_MONEY_KINDS = ["red", "black", "odd", "even", "low", "high"] as const;

export type RouletteBet =
  | { kind: (typeof EVEN_MONEY_KINDS)[number]; n?: undefined }
  /** `n` is the number, or the dozen or column from 1 to 3. */
  | { kind: "straight" | "dozen" | "column"; n: number };

export interface StakedBet {
  bet: RouletteBet;
  stake: number;
}

interface BetRule {
  /** To 1. */
  odds: number;
  /** What a bet's key starts with. */
  prefix: string;
  covers: (number: number, n: number | undefined) => boolean;
}

/**
 * For 26, the dozen is ceil(26 / 12) = 3 and the column is (25 % 3) + 1 = 2. Zero is ruled out in
 * `rouletteBetWins`, not here.
 */
const BET_RULES: Record<RouletteBet["kind"], BetRule> = {
  straight: { odds: 35, prefix: "n", covers: (number, n) => number === n },
  dozen: { odds: 2, prefix: "d", covers: (number, n) => Math.ceil(number / 12) === n },
  column: { odds: 2, prefix: "c", covers: (number, n) => ((number - 1) % 3) + 1 === n },
  red: { odds: 1, prefix: "red", covers: (number) => rouletteColor(number) === "red" },
  black: { odds: 1, prefix: "black", covers: (number) => rouletteColor(number) === "black" },
  odd: { odds: 1, prefix: "odd", covers: (number) => number % 2 === 1 },
  even: { odds: 1, prefix: "even", covers: (number) => number % 2 === 0 },
  low: { odds: 1, prefix: "low", covers: (number) => number <= 18 },
  high: { odds: 1, prefix: "high", covers: (number) => number >= 19 },
};

/**
 * Holds 37 straights, 3 dozens, 3 columns and 6 even-money bets, 49 in all. It calls `betKey`
 * while the module loads, so it has to stand below `BET_RULES`.
 */
const BETS_BY_KEY = new Map(
  [
    ...Array.from({ length: 37 }, (_, n): RouletteBet => ({ kind: "straight", n })),
    ...[1, 2, 3].flatMap((n): RouletteBet[] => [
      { kind: "dozen", n },
      { kind: "column", n },
    ]),
    ...EVEN_MONEY_KINDS.map((kind): RouletteBet => ({ kind })),
  ].map((bet) => [betKey(bet), bet]),
);

const BET_LABELS: Readonly<Record<string, string>> = {
  red: "RED",
  black: "BLACK",
  odd: "ODD",
  even: "EVEN",
  low: "1–18",
  high: "19–36",
  d1: "1st 12",
  d2: "2nd 12",
  d3: "3rd 12",
  c1: "Column 1",
  c2: "Column 2",
  c3: "Column 3",
};

/** The keys of the bets that have a key on the keyboard, by its code. */
export const OUTSIDE_BETS: Readonly<Record<string, string>> = {
  KeyR: "red",
  KeyB: "black",
  KeyO: "odd",
  KeyE: "even",
  KeyL: "low",
  KeyH: "high",
  Digit1: "d1",
  Digit2: "d2",
  Digit3: "d3",
};

/** n17, d2, c3, red. */
export function betKey(bet: RouletteBet): string {
  // `??` keeps the 0 of a straight on zero, giving "n0"; `||` would drop it.
  return `${BET_RULES[bet.kind].prefix}${bet.n ?? ""}`;
}

export function parseBetKey(key: string): RouletteBet | null {
  return BETS_BY_KEY.get(key) ?? null;
}

export function betLabel(key: string): string {
  // Straights have no label of their own, so "n17" becomes "17".
  return BET_LABELS[key] ?? key.slice(1);
}

/** Short enough for a speech bubble. */
export function rouletteBetLabel(bet: RouletteBet): string {
  return bet.kind === "column" ? `col ${bet.n}` : betLabel(betKey(bet));
}

export function rouletteOdds(bet: RouletteBet): number {
  return BET_RULES[bet.kind].odds;
}

function rouletteBetWins(bet: RouletteBet, number: number): boolean {
  // Without the zero check, 0 would win on even and low, as 0 % 2 is 0 and 0 is below 18.
  return (number !== 0 || bet.kind === "straight") && BET_RULES[bet.kind].covers(number, bet.n);
}

/** Stakes included. */
export function rouletteReturn(bets: readonly StakedBet[], number: number): number {
  // A winner gets its stake back plus the odds: 25 on a straight returns 25 × 36 = 900.
  return bets
    .filter(({ bet }) => rouletteBetWins(bet, number))
    .reduce((sum, { bet, stake }) => sum + stake * (1 + rouletteOdds(bet)), 0);
}

/** What an agent backs: mostly even money, never a column. */
export function randomRouletteBet(rng: Rng): RouletteBet {
  // The first draw picks the kind: 18% straight, 18% dozen and the remaining 64% even money.
  const draw = rng();
  if (draw < 0.18) return { kind: "straight", n: rollRouletteNumber(rng) };
  if (draw < 0.36) return { kind: "dozen", n: randomInt(rng, 3) + 1 };
  return { kind: randomPick(EVEN_MONEY_KINDS, rng) };
}
