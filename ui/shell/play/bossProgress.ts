import { bossAt, bossLadder } from "./bossLadder";

export interface BossProgress {
  /** The current boss's place in `bossLadder`. */
  idx: number;
  /** Its remaining health, 0 to 1. */
  hp: number;
  defeated: number;
  /** No boss is left; `idx` stays at the last one. */
  won: boolean;
}

export function bossProgress(damageUsd: number): BossProgress {
  const defeated = bossLadder.filter(({ thresholdUsd }) => thresholdUsd <= damageUsd).length;
  const won = defeated === bossLadder.length;
  const idx = won ? defeated - 1 : defeated;
  return { idx, hp: won ? 0 : remainingHealth(idx, damageUsd), defeated, won };
}

function remainingHealth(idx: number, damageUsd: number): number {
  const fromUsd = bossLadder[idx - 1]?.thresholdUsd ?? 0;
  const { thresholdUsd } = bossAt(idx);
  return Math.min(1, (thresholdUsd - damageUsd) / (thresholdUsd - fromUsd));
}
