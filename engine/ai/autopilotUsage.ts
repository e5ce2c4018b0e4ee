import type { ModelPrice } from "#model/engine/ai";
import type { AutopilotRun, AutopilotUsage } from "#model/engine/autopilot";
import type { Complete } from "#model/engine/maybe";
import { roundCents } from "../money/dollars";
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

/** In dollars; null when the provider publishes no price. */
export function priceRun(
  { inputTokens, outputTokens }: TokenCounts,
  price: Complete<ModelPrice> | null,
): number | null {
  if (!price) return null;
  return roundCents(
    ((inputTokens ?? 0) * price.inPerMTok + (outputTokens ?? 0) * price.outPerMTok) / 1_000_000,
  );
}

/** What runs have used since midnight UTC; one run without a price leaves the cost unknown. */
export function sumToday(runs: readonly Complete<AutopilotRun>[], now: number): Complete<AutopilotUsage> {
  const today = runs.filter(({ startedAt }) => Date.parse(startedAt) >= lastMidnight(now));
  const costs = today.map(({ costUsd }) => costUsd);
  return {
    runs: today.length,
    tokens: today.reduce((sum, run) => sum + (run.inputTokens ?? 0) + (run.outputTokens ?? 0), 0),
    costUsd: costs.includes(null)
      ? null
      : roundCents(costs.reduce<number>((sum, usd) => sum + (usd ?? 0), 0)),
  };
}
