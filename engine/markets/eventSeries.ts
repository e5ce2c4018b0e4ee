import { hash, RandomSource } from "../world/randomSource";
import { MINUTE_MS } from "../world/time";
import { brownianAt, drawNormal, normalPoint, normalShare } from "./brownianPath";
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

/** Depth of the random walk: 2^15 steps over a market's life. */
const LEVELS = 15;
/** Quotes move a little even while the fair price stands still. */
const FLUTTER_MS = 20_000;
const FLUTTER_SIZE = 0.025;

interface MarketLife {
  opensAt: number;
  closesAt: number;
  /** 1: the outcome is revealed evenly over the market's life. Above 1: mostly towards the close. */
  lateness: number;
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

/**
 * The chance of YES over a market's life: the fair price of a bet on where a random walk ends, so it moves like
 * a price that reflects everything known so far, and ends at 0 or 1.
 */
function chanceOfWalk(seed: number, startChance: number, life: MarketLife, at: number): number {
  const revealed = shareRevealed(life, at);
  const walked = normalPoint(startChance) + brownianAt(seed, revealed, LEVELS);
  if (revealed >= 1) return walked > 0 ? 1 : 0;
  return normalShare(walked / Math.sqrt(1 - revealed) + flutter(seed, at));
}

/** The same for several runners of whom exactly one wins: the chances add up to 1. */
function chancesOfRace(
  seeds: readonly number[],
  startChances: readonly number[],
  life: MarketLife,
  at: number,
): number[] {
  const revealed = shareRevealed(life, at);
  const strengths = seeds.map(
    (seed, index) => Math.log(startChances[index] ?? 0.01) + 1.2 * brownianAt(seed, revealed, LEVELS),
  );
  const best = Math.max(...strengths);
  if (revealed >= 1) {
    const winner = strengths.indexOf(best);
    return strengths.map((_, index) => (index === winner ? 1 : 0));
  }
  const sharpness = 1 / Math.sqrt(1 - revealed);
  const weights = strengths.map((strength) => Math.exp((strength - best) * sharpness));
  const sum = weights.reduce((total, weight) => total + weight, 0);
  return weights.map((weight) => weight / sum);
}

function shareRevealed({ opensAt, closesAt, lateness }: MarketLife, at: number): number {
  const lived = (at - opensAt) / (closesAt - opensAt);
  return Math.min(1, Math.max(0, lived)) ** lateness;
}

function flutter(seed: number, at: number): number {
  const step = Math.floor(at / FLUTTER_MS);
  const share = at / FLUTTER_MS - step;
  return FLUTTER_SIZE * (drawNormal(~seed, step) * (1 - share) + drawNormal(~seed, step + 1) * share);
}
