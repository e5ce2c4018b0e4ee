/*
 * Reduces the engine's assets and signals to the single figures of the cockpit. The gauge and the
 * chart share one choice of strongest asset, so they speak of the same one when given the same
 * list. Fractions and cents are brought to one scale before they are compared.
 */
import type { CryptoSeries } from "#model/engine/crypto";
import type { SignalRecord } from "#model/engine/ledger";
import { asText } from "#model/values/asText";
import { clamp } from "#model/values/clamp";
import { isMissing } from "#ui/kit/formatters";
import { asPercentOrCents } from "./hudFormats";

export interface GaugeReading {
  /** 0 to 1 */
  val: number | null;
  title: string;
  tag: string;
  sub: string;
}

export type ModelAsset = CryptoSeries & { modelProb: number };

const modelGauge = { title: "MODEL CONFIDENCE", tag: "crypto15m.modelProb" };

/** The asset on which the model is furthest from undecided. */
export function findStrongestAsset(assets: CryptoSeries[]): ModelAsset | undefined {
  // A missing probability would otherwise spoil the measure below.
  const modelled = assets.filter((asset): asset is ModelAsset => !isMissing(asset.modelProb));
  return findLargest(modelled, ({ modelProb }) => Math.abs(modelProb - 0.5));
}

/** The first of several equals wins. */
export function findLargest<Item>(items: Item[], measure: (item: Item) => number): Item | undefined {
  // One NaN among the sizes makes the maximum NaN, which indexOf can't find, so the result is
  // undefined for the whole list. An empty list ends the same way, through index -1.
  const sizes = items.map(measure);
  return items[sizes.indexOf(Math.max(...sizes))];
}

/** "BTC UP" */
export function describeFavorite({ asset, favorite }: CryptoSeries): string {
  return `${asText(asset)} ${asText(favorite).toUpperCase()}`.trim();
}

/**
 * A model's reading goes before any signal. For a favorite of down, a probability of 0.25 reads as
 * 0.75.
 */
export function readGauge(assets: CryptoSeries[], newestSignal: SignalRecord | undefined): GaugeReading {
  const strongest = findStrongestAsset(assets);
  if (strongest) {
    const { modelProb, favorite } = strongest;
    // The model gives the probability of Up.
    const val = favorite === "down" ? 1 - modelProb : modelProb;
    return { ...modelGauge, val, sub: describeFavorite(strongest) };
  }
  if (!newestSignal) return { ...modelGauge, val: null, sub: "no live signal" };

  const { confidence, ticker, category } = newestSignal;
  const source = asText(newestSignal.source);
  return {
    val: isMissing(confidence) ? null : clamp(asPercentOrCents(confidence) / 100, 0, 1),
    title: "SIGNAL CONFIDENCE",
    tag: source,
    sub: `${source} · ${asText(ticker || category).slice(0, 12)}`,
  };
}

/** The widest gap between a favorite's ask on the live book and in the market list, which lags. */
export function measureBookGapCents(assets: CryptoSeries[]): number {
  // The live ask is taken as cents, while the listed one may be a fraction: 65 against 0.62 gives
  // 3. Incomplete assets count as 0.
  const gaps = assets.map(({ wsAsk, favorite, upAsk, downAsk }) => {
    const listedAsk = favorite === "up" ? upAsk : downAsk;
    if (!favorite || isMissing(wsAsk) || isMissing(listedAsk)) return 0;
    return Math.abs(wsAsk - asPercentOrCents(listedAsk));
  });
  // The leading 0 keeps an empty list from giving -Infinity.
  return Math.round(Math.max(0, ...gaps));
}

export function countCreatedSince(records: { createdAt: string }[], sinceMs: number): number {
  // A date that can't be parsed gives NaN, which fails the comparison and isn't counted.
  return records.filter(({ createdAt }) => Date.parse(createdAt) > sinceMs).length;
}
