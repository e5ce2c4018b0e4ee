import { clamp } from "#model/values/clamp";

export const MIN_BET = 5;

const BET_LADDER: readonly number[] = [MIN_BET, 10, 25, 50, 100, 250, 500, 1000];

/** The chips that can be clicked at the tables. */
export const CHIP_VALUES: readonly number[] = [5, 25, 100, 500];

const PLAIN_CHIP_COLOR = "#e5e7eb";

const CHIP_COLORS: Readonly<Record<number, string>> = {
  1: PLAIN_CHIP_COLOR,
  5: "#dc2626",
  25: "#16a34a",
  100: "#1f2937",
  500: "#7c3aed",
  1000: "#eab308",
};

const DENOMINATIONS = [1000, 500, 100, 25, 5, 1];

export function chipColor(denomination: number): string {
  return CHIP_COLORS[denomination] ?? PLAIN_CHIP_COLOR;
}

/** One rung up or down, never above the stack and never below the least bet. */
export function stepBet(bet: number, step: number, chips: number): number {
  const rung = BET_LADDER.findIndex((value) => value >= bet);
  const top = BET_LADDER.length - 1;
  const next = BET_LADDER[clamp((rung < 0 ? top : rung) + step, 0, top)] as number;
  return Math.max(MIN_BET, Math.min(next, chips));
}

/** The denominations of the pile that shows an amount, from the bottom up. */
export function chipBreakdown(amount: number, maxChips = 18): number[] {
  const chips: number[] = [];
  let rest = Math.round(amount);
  for (const denomination of DENOMINATIONS) {
    for (; rest >= denomination && chips.length < maxChips; rest -= denomination) chips.push(denomination);
  }
  return chips;
}
