/*
 * Turns a list of forecasts into a scoreboard: an overall verdict, a row for each named agent, a
 * table of forecast against hit rate, and the latest forecasts. Errors are squared distances from
 * an outcome of 0 or 1, so smaller is better; they are averaged within a market first and across
 * markets after that. Agent and market are compared only on forecasts that had a market price.
 * Nothing here sorts by date, so the results that put the newest first depend on the order of the
 * input.
 */
import type {
  AgentScore,
  AgentScoreboard,
  ForecastRecord,
  ScoreBucket,
  ScoreOverall,
  ScoreVerdict,
} from "#model/engine/ai";
import type { Complete } from "#model/engine/maybe";
import { groupBy } from "#model/values/groupBy";

/** All forecasts of one resolved market, their squared errors averaged, so that no market counts twice. */
interface ScoredMarket {
  /**
   * Covers forecasts without a market price too, so it can differ from the figure of the same name
   * in paired.
   */
  agentBrier: number;
  /** Null when no forecast came with a market price. */
  paired: { agentBrier: number; marketBrier: number } | null;
}

/**
 * Counted in markets that have a price to compare with, not in forecasts.
 */
const MIN_SCORED = 30;
const BUCKETS = 10;

/** Scores forecasts, oldest first, against what happened and against the market's price at their moment. */
export function scoreForecasts(
  forecasts: readonly Complete<ForecastRecord>[],
  recent: number,
): AgentScoreboard {
  // An outcome of 0 is a result like 1, so only null means unresolved.
  const resolved = forecasts.filter(({ outcome }) => outcome !== null);
  const scoredMarkets = countMarkets(resolved);
  // Forecasts without an agent share the key "" and get no row in byAgent, but they still count in
  // the overall figures, the buckets and the recent list.
  return {
    overall: scoreMarkets(scoreByMarket(resolved)),
    minScored: MIN_SCORED,
    totalForecasts: forecasts.length,
    scoredMarkets,
    pending: countMarkets(forecasts) - scoredMarkets,
    byAgent: [...groupBy(forecasts, ({ agentId }) => agentId ?? "")]
      .filter(([agentId]) => agentId !== "")
      .map(([agentId, own]) => scoreAgent(agentId, own))
      .sort((a, b) => b.nPaired - a.nPaired),
    buckets: drawBuckets(resolved),
    recent: forecasts.slice(-recent).reverse(),
  };
}

function scoreAgent(agentId: string, forecasts: Complete<ForecastRecord>[]): Complete<AgentScore> {
  // A copy, so the caller's order survives; it puts the latest model and client first and makes
  // the first entry the source of lastAt.
  const newestFirst = forecasts.toReversed();
  const scored = scoreByMarket(forecasts.filter(({ outcome }) => outcome !== null));
  const { diffMean: _mean, diffSe: _se, ...figures } = scoreMarkets(scored);
  return {
    agentId,
    ...figures,
    n: scored.length,
    total: forecasts.length,
    pending: countMarkets(forecasts) - scored.length,
    models: listNames(newestFirst.map(({ model }) => model)),
    clients: listNames(newestFirst.map(({ client }) => client)),
    lastAt: newestFirst[0]?.createdAt ?? null,
  };
}

function scoreByMarket(resolved: Complete<ForecastRecord>[]): ScoredMarket[] {
  return [...groupBy(resolved, ({ conditionId }) => conditionId).values()].map((forecasts) => {
    // Callers pass resolved forecasts only, so the fallback outcome of 0 is never used.
    const errors = forecasts.map(({ fairValueCents, marketMidCents, outcome }) => ({
      agent: squaredError(fairValueCents, outcome ?? 0),
      market: marketMidCents === null ? null : squaredError(marketMidCents, outcome ?? 0),
    }));
    // Drops the agent's error wherever the market has none, so that both means cover the same
    // forecasts.
    const paired = errors.flatMap(({ agent, market }) => (market === null ? [] : [{ agent, market }]));
    return {
      agentBrier: mean(errors.map(({ agent }) => agent)) ?? 0,
      paired:
        paired.length === 0
          ? null
          : {
              agentBrier: mean(paired.map(({ agent }) => agent)) ?? 0,
              marketBrier: mean(paired.map(({ market }) => market)) ?? 0,
            },
    };
  });
}

function scoreMarkets(markets: ScoredMarket[]): Complete<ScoreOverall> {
  // A market whose paired is null becomes an empty list and vanishes here, while brierAgent below
  // still includes it.
  const paired = markets.flatMap((market) => market.paired ?? []);
  const differences = paired.map(({ agentBrier, marketBrier }) => agentBrier - marketBrier);
  const brierAgentPaired = mean(paired.map(({ agentBrier }) => agentBrier));
  const brierMarket = mean(paired.map(({ marketBrier }) => marketBrier));
  const diffMean = mean(differences);
  const diffSe = standardError(differences);
  // Skill is the share of the market's error that the agent avoids: 0.1 against 0.25 gives 0.6,
  // and a worse agent gets a negative figure. A market error of 0 gives null instead of a division
  // by zero.
  return {
    verdict: judge(paired.length, diffMean, diffSe),
    nPaired: paired.length,
    brierAgent: mean(markets.map(({ agentBrier }) => agentBrier)),
    brierAgentPaired,
    brierMarket,
    skill: brierAgentPaired !== null && brierMarket ? 1 - brierAgentPaired / brierMarket : null,
    diffMean,
    diffSe,
  };
}

/** A difference within two standard errors can be chance. */
function judge(markets: number, diffMean: number | null, diffSe: number | null): ScoreVerdict {
  if (markets < MIN_SCORED || diffMean === null || diffSe === null) return "too-few";
  // The equals sign matters when all differences are 0: the standard error is 0 as well, and the
  // verdict has to stay undecided.
  if (Math.abs(diffMean) <= 2 * diffSe) return "indistinguishable";
  return diffMean < 0 ? "agent-better" : "market-better";
}

function drawBuckets(resolved: Complete<ForecastRecord>[]): ScoreBucket[] {
  // 60 cents falls into bucket 6, which runs from 0.6 to 0.7. 100 cents would give 10, so the cap
  // puts it into the last bucket. Buckets without forecasts are absent from the result.
  const bucketOf = ({ fairValueCents }: Complete<ForecastRecord>) =>
    Math.min(BUCKETS - 1, Math.floor((fairValueCents * BUCKETS) / 100));
  return [...groupBy(resolved, bucketOf)]
    .sort(([a], [b]) => a - b)
    .map(([bucket, forecasts]) => ({
      lo: bucket / BUCKETS,
      hi: (bucket + 1) / BUCKETS,
      n: forecasts.length,
      meanForecast: mean(forecasts.map(({ fairValueCents }) => fairValueCents / 100)) ?? 0,
      hitRate: mean(forecasts.map(({ outcome }) => outcome ?? 0)) ?? 0,
    }));
}

function squaredError(cents: number, outcome: number): number {
  return (cents / 100 - outcome) ** 2;
}

/**
 * Null keeps "no data" apart from a perfect error of 0.
 */
function mean(values: number[]): number | null {
  return values.length === 0 ? null : values.reduce((sum, value) => sum + value, 0) / values.length;
}

function standardError(values: number[]): number | null {
  const center = mean(values);
  if (center === null || values.length < 2) return null;
  const squares = values.reduce((sum, value) => sum + (value - center) ** 2, 0);
  // Dividing by n - 1 gives the variance of the sample, and dividing by n turns that into the
  // variance of its mean. For -0.09 and 0.11 the squares add up to 0.02, so the result is 0.1.
  return Math.sqrt(squares / (values.length - 1) / values.length);
}

function countMarkets(forecasts: readonly Complete<ForecastRecord>[]): number {
  return new Set(forecasts.map(({ conditionId }) => conditionId)).size;
}

function listNames(names: (string | null)[]): string[] {
  // A Set keeps the order of first appearance, so names stay in the order given, without repeats.
  return [...new Set(names.filter((name) => name !== null))];
}
