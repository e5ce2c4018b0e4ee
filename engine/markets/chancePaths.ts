import { brownianAt, drawNormal, normalPoint, normalShare } from "./brownianPath";

/** Halves a market's life down to a thirty-thousandth. */
const LEVELS = 15;
/** Quotes breathe a little even when there is no news. */
const FLUTTER_MS = 20_000;
const FLUTTER_SIZE = 0.025;

export interface MarketLife {
  opensAt: number;
  closesAt: number;
  /** 1: news arrives evenly. Above: towards the close. */
  lateness: number;
}

/**
 * The chance of YES over a market's life: the fair price of a bet on where a random walk ends, so it moves like
 * a price that knows all news so far, and ends at 0 or 1.
 */
export function chanceOfWalk(seed: number, startChance: number, life: MarketLife, at: number): number {
  const news = shareOfNews(life, at);
  const walked = normalPoint(startChance) + brownianAt(seed, news, LEVELS);
  if (news >= 1) return walked > 0 ? 1 : 0;
  return normalShare(walked / Math.sqrt(1 - news) + flutter(seed, at));
}

/** The same for several runners of whom exactly one wins: the chances add up to 1. */
export function chancesOfRace(
  seeds: readonly number[],
  startChances: readonly number[],
  life: MarketLife,
  at: number,
): number[] {
  const news = shareOfNews(life, at);
  const strengths = seeds.map(
    (seed, index) => Math.log(startChances[index] ?? 0.01) + 1.2 * brownianAt(seed, news, LEVELS),
  );
  const best = Math.max(...strengths);
  if (news >= 1) {
    const winner = strengths.indexOf(best);
    return strengths.map((_, index) => (index === winner ? 1 : 0));
  }
  const sharpness = 1 / Math.sqrt(1 - news);
  const weights = strengths.map((strength) => Math.exp((strength - best) * sharpness));
  const sum = weights.reduce((total, weight) => total + weight, 0);
  return weights.map((weight) => weight / sum);
}

function shareOfNews({ opensAt, closesAt, lateness }: MarketLife, at: number): number {
  const lived = (at - opensAt) / (closesAt - opensAt);
  return Math.min(1, Math.max(0, lived)) ** lateness;
}

function flutter(seed: number, at: number): number {
  const step = Math.floor(at / FLUTTER_MS);
  const share = at / FLUTTER_MS - step;
  return FLUTTER_SIZE * (drawNormal(~seed, step) * (1 - share) + drawNormal(~seed, step + 1) * share);
}
