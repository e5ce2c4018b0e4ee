import { useApp } from "../store/useApp";
import { allTimePnlUsd } from "./allTimePnlUsd";
import { type BossProgress, bossProgress } from "./bossProgress";

/** The account's all-time profit is the damage done to the ladder. */
export function useBossProgress(): BossProgress & { damageUsd: number } {
  const damageUsd = allTimePnlUsd(useApp(({ account }) => account));
  return { ...bossProgress(damageUsd), damageUsd };
}
