import type { AutopilotRun, AutopilotUsage } from "#model/engine/autopilot";
import type { Complete } from "#model/engine/maybe";
import type { RandomSource } from "../world/randomSource";
import { lastMidnight } from "../world/time";

export type TokenCounts = Pick<Complete<AutopilotRun>, "inputTokens" | "outputTokens">;

/** Each turn sends everything so far once more, so that later turns cost more. */
export function countTokens(run: TokenCounts & { steps: number }, random: RandomSource): TokenCounts {
  return {
    inputTokens: (run.inputTokens ?? 0) + 3500 + run.steps * 900 + random.whole(0, 600),
    outputTokens: (run.outputTokens ?? 0) + random.whole(80, 420),
  };
}

/** What runs have used since midnight UTC. No provider is asked, so they cost nothing. */
export function sumToday(runs: readonly Complete<AutopilotRun>[], now: number): Complete<AutopilotUsage> {
  const today = runs.filter(({ startedAt }) => Date.parse(startedAt) >= lastMidnight(now));
  return {
    runs: today.length,
    tokens: today.reduce((sum, run) => sum + (run.inputTokens ?? 0) + (run.outputTokens ?? 0), 0),
    costUsd: 0,
  };
}
