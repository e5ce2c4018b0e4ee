import { useKnownAccount } from "../store/useKnownAccount";
import { allTimePnlUsd } from "./allTimePnlUsd";
import { type BossProgress, bossProgress } from "./bossProgress";

/** The account's all-time profit is the damage done to the ladder. */
export function useBossProgress(): BossProgress & { damageUsd: number } {
  const damageUsd = allTimePnlUsd(useKnownAccount());
  return { ...bossProgress(damageUsd), damageUsd };
}
