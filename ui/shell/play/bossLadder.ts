export interface Boss {
  /** The all-time profit that defeats it. */
  thresholdUsd: number;
  name: string;
  color: string;
  shape: BossShape;
}

type BossShape = keyof typeof bossShapes;

/** Half the width of each row of the body, in boss pixels, from top to bottom. */
export const bossShapes = {
  slime: [1, 3, 4, 5, 5, 6, 6, 6, 6, 6],
  round: [2, 4, 5, 6, 6, 6, 6, 5, 4, 2],
  ghost: [2, 4, 5, 6, 6, 6, 6, 6, 6, 6],
  spiky: [1, 2, 4, 5, 6, 6, 6, 6, 5, 4],
};

/** Weakest first. */
export const bossLadder: readonly Boss[] = [
  { thresholdUsd: 10, name: "Slimeling", color: "#22C55E", shape: "slime" },
  { thresholdUsd: 25, name: "Gnawbat", color: "#14B8A6", shape: "round" },
  { thresholdUsd: 50, name: "Penny Wraith", color: "#3B82F6", shape: "ghost" },
  { thresholdUsd: 100, name: "Bench Golem", color: "#6366F1", shape: "spiky" },
  { thresholdUsd: 250, name: "Margin Imp", color: "#8B5CF6", shape: "round" },
  { thresholdUsd: 500, name: "Bull Reaper", color: "#A855F7", shape: "slime" },
  { thresholdUsd: 1000, name: "Drawdown Fiend", color: "#D946EF", shape: "spiky" },
  { thresholdUsd: 2500, name: "Vol Behemoth", color: "#EF4444", shape: "ghost" },
  { thresholdUsd: 5000, name: "Liquidity Kraken", color: "#F97316", shape: "round" },
  { thresholdUsd: 10_000, name: "THE WHALE", color: "#F59E0B", shape: "spiky" },
];

/** The boss at a place of the ladder that is known to exist. */
export function bossAt(idx: number): Boss {
  return bossLadder[idx] as Boss;
}
