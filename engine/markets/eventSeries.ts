import { hash, RandomSource } from "../world/randomSource";
import { MINUTE_MS } from "../world/time";
import { chanceOfWalk, chancesOfRace, type MarketLife } from "./chancePaths";
import { chanceAtOrAbove, coinPriceUsd } from "./coinPrices";
import { writeConditionId } from "./conditionId";
import type { Market } from "./market";
import type { LegDraft, QuestionPattern } from "./questionPattern";

/** Events that are not on the clock still close on a multiple of this. */
const PHASE_STEP_MS = 5_000;

/** One slot of a pattern: an endless row of events, each opening when the one before closes. */
export interface EventSeries {
  pattern: QuestionPattern;
  slot: number;
  lifetimeMs: number;
  /** The close of round 0, less one lifetime. */
  phaseMs: number;
}

export function listSeries(patterns: readonly QuestionPattern[]): EventSeries[] {
  return patterns.flatMap((pattern) =>
    Array.from({ length: pattern.count }, (_, slot) => {
      const lifetimeMs = pattern.lifetimeMin * MINUTE_MS;
      const spread = (slot / pattern.count + pattern.id * 0.137) % 1;
      return {
        pattern,
        slot,
        lifetimeMs,
        phaseMs: pattern.onTheClock ? 0 : Math.floor((spread * lifetimeMs) / PHASE_STEP_MS) * PHASE_STEP_MS,
      };
    }),
  );
}

/** The event that the series holds at this moment. */
export function roundAt(series: EventSeries, at: number): number {
  return Math.floor((at - series.phaseMs) / series.lifetimeMs);
}

export function closeOfRound(series: EventSeries, round: number): number {
  return series.phaseMs + (round + 1) * series.lifetimeMs;
}

/** Makes the markets of one event; the same event always turns out the same. */
export function drawMarkets(worldSeed: number, series: EventSeries, round: number): Market[] {
  const { pattern, slot, lifetimeMs } = series;
  const closesAt = closeOfRound(series, round);
  const life: MarketLife = { opensAt: closesAt - lifetimeMs, closesAt, lateness: pattern.lateness };
  const eventSeed = hash(worldSeed ^ (pattern.id << 8), slot, round);
  const draft = pattern.draw({
    random: new RandomSource(eventSeed),
    slot,
    opensAt: life.opensAt,
    closesAt,
    coinPriceUsd: (coin, at) => coinPriceUsd(worldSeed, coin, at),
  });
  const mark = (((round % 1296) * 36 + (slot % 36)) % 46656).toString(36).toUpperCase().padStart(3, "0");
  const eventSlug = `${writeSlug(draft.title)}-${mark.toLowerCase()}`;
  const seeds = draft.legs.map((_, leg) => hash(eventSeed, leg, 1));
  const startChances = draft.legs.map((leg) => leg.chance);

  const chanceOfLeg = (leg: LegDraft, index: number) => (at: number) => {
    if (leg.coin) {
      const { coin, levelUsd } = leg.coin;
      const priceUsd = coinPriceUsd(worldSeed, coin, Math.min(at, closesAt));
      return chanceAtOrAbove(coin, priceUsd, levelUsd, closesAt - at);
    }
    if (draft.oneWinner) return chancesOfRace(seeds, startChances, life, at)[index] ?? 0;
    return chanceOfWalk(seeds[index] ?? 0, leg.chance, life, at);
  };

  return draft.legs.map((leg, index) => ({
    conditionId: writeConditionId(worldSeed, { patternId: pattern.id, slot, round, leg: index }),
    ticker: [draft.code, leg.code, mark].filter(Boolean).join("-"),
    title: leg.title,
    category: pattern.category,
    topic: pattern.topic,
    outcomes: leg.outcomes ?? ["Yes", "No"],
    eventSlug,
    eventTitle: draft.title,
    negRisk: draft.oneWinner === true,
    opensAt: life.opensAt,
    closesAt,
    volume24hUsd: Math.round(leg.volume24hUsd),
    seed: seeds[index] ?? 0,
    chanceAt: chanceOfLeg(leg, index),
  }));
}

function writeSlug(title: string): string {
  return title
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "")
    .slice(0, 60);
}
