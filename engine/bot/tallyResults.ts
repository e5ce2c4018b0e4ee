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

/** Counts and results of positions. */
export interface PositionTally {
  opened: number;
  /** Of them, those that got any contracts. */
  bought: number;
  resolved: number;
  wins: number;
  losses: number;
  /** Of wins and losses. */
  decidedPnlUsd: number;
  /** Also of what was sold of open positions. */
  pnlUsd: number;
}

export const noPositions: PositionTally = tallyPositions([]);

export function tallyPositions(
  positions: readonly (Result & { filledContracts: number; resolved: boolean })[],
): PositionTally {
  const { pnlUsd: decidedPnlUsd, ...decided } = tallyResults(positions);
  return {
    opened: positions.length,
    bought: positions.filter(({ filledContracts }) => filledContracts > 0).length,
    resolved: positions.filter(({ resolved }) => resolved).length,
    ...decided,
    decidedPnlUsd,
    pnlUsd: sumUsd(positions, ({ pnlUsd }) => pnlUsd),
  };
}
