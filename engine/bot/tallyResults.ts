import { sumUsd } from "../money/dollars";

interface Result {
  outcomeCorrect: 0 | 1 | null;
  pnlUsd: number | null;
}

interface Tally {
  wins: number;
  losses: number;
  pnlUsd: number;
}

/** Adds up what has an outcome. */
export function tallyResults(records: readonly Result[]): Tally {
  const decided = records.filter(({ outcomeCorrect }) => outcomeCorrect !== null);
  const wins = decided.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length;
  return { wins, losses: decided.length - wins, pnlUsd: sumUsd(decided, ({ pnlUsd }) => pnlUsd) };
}
