import type { CryptoSeries } from "#model/engine/crypto";
import { asText } from "#model/values/asText";
import { clamp } from "#model/values/clamp";
import { isMissing, missingMark } from "#ui/kit/formatters";
import { Store } from "#ui/state/store";
import { findLargest, findStrongestAsset, type ModelAsset } from "./hudFigures";
import { formatProbability, formatSpotPrice } from "./hudFormats";

interface HudChartHead {
  sym: string;
  nowStr: string;
  /** The chart follows the model, not the spot price. */
  active: boolean;
}

export interface HudChart {
  mode: "model" | "spot" | null;
  head: HudChartHead;
  /** The model's probabilities or spot prices, one for each snapshot */
  series: number[];
  /** The book's prices for up as fractions of $1, in mode "model" only */
  book: number[];
}

export const emptyHudChart: HudChart = {
  mode: null,
  head: { sym: missingMark, nowStr: missingMark, active: false },
  series: [],
  book: [],
};

/** Outlives the page, so that the next visit goes on with it. */
export const hudChart = new Store(emptyHudChart);

/** Five minutes of snapshots. */
const MAX_POINTS = 120;

/** The chart after one more snapshot. It follows the model's strongest asset, else the coin that moved most. */
export function advanceHudChart(chart: HudChart, assets: CryptoSeries[]): HudChart {
  const strongest = findStrongestAsset(assets);
  if (strongest) return appendModelPoint(chart, strongest);
  const mover = findLargest(assets, ({ deltaSignedPct }) => Math.abs(deltaSignedPct ?? 0) || 0);
  return mover ? appendSpotPoint(chart, mover) : chart;
}

function appendModelPoint(chart: HudChart, strongest: ModelAsset): HudChart {
  const { asset, modelProb } = strongest;
  const head = { sym: asText(asset) || missingMark, nowStr: formatProbability(modelProb), active: true };
  const { series, book } = continueOrRestart(chart, head);
  return {
    mode: "model",
    head,
    series: append(series, modelProb),
    book: append(book, readUpPrice(strongest)),
  };
}

/** The book quotes the favorite and the model speaks of up: both lines have to show the same side. */
function readUpPrice({ wsAsk, favoritePrice, favorite }: CryptoSeries): number {
  const price = isMissing(wsAsk) ? (favoritePrice ?? 0.5) : clamp(wsAsk / 100, 0, 1);
  return favorite === "down" ? 1 - price : price;
}

function appendSpotPoint(chart: HudChart, { asset, spotUsd }: CryptoSeries): HudChart {
  const head = { sym: asText(asset) || missingMark, nowStr: formatSpotPrice(spotUsd), active: false };
  const { series, book } = continueOrRestart(chart, head);
  return { mode: "spot", head, series: spotUsd ? append(series, spotUsd) : series, book };
}

function continueOrRestart(chart: HudChart, { sym, active }: HudChartHead): HudChart {
  return chart.head.sym === sym && chart.head.active === active ? chart : emptyHudChart;
}

function append(points: number[], point: number): number[] {
  return [...points, point].slice(-MAX_POINTS);
}
