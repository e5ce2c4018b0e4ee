/*
 * Turns the backtest form into an engine request and judges the runs that come back. On the way
 * out, typed text is split into markets and number lists. On the way back, runs are ordered by
 * score, and the knobs of a chosen run are picked out and checked before they may reach the live
 * config. Both of those last steps use the knob list of the settings pages.
 */
import type { ConfigPatch } from "#model/config/appConfig";
import type { PerpsBacktestRequest, PerpsBacktestRun } from "#model/engine/backtests";
import { filterKeys } from "#model/values/filterKeys";
import { isRecord } from "#model/values/isRecord";
import { formatNumber, isMissing } from "#ui/kit/formatters";
import { advancedPerpsKnobs } from "../settings/perpsKnobs";
import { perpsPresets } from "../settings/perpsPresets";

export interface PerpsBacktestForm
  extends Pick<PerpsBacktestRequest, "days" | "feeTier" | "queueShare" | "latencyMs"> {
  mode: "backtest" | "optimize";
  marketsText: string;
  comparesPresets: boolean;
  /** The optimizer's lists, as typed. */
  sweep: typeof perpsSweepDefaults;
}

/** The engine runs no more combinations than this, however many it is sent. */
export const MAX_OPTIMIZER_RUNS = 36;

export const perpsBacktestDays = [1, 3, 7, 14, 30];

/** The position is the tier's number. */
export const perpsFeeTiers = [
  "0 — 0.0125% maker",
  "1 — 0.0100%",
  "2 — 0.0080%",
  "3 — 0.0050%",
  "4 — 0.0020%",
  "5 — 0.0000%",
  "6 — −0.0050% rebate",
];

const perpsKnobs = advancedPerpsKnobs.flatMap(({ knobs }) => knobs);

const perpsSweepDefaults = { dist: "1, 3, 5, 8", size: "100, 250, 500", skew: "2, 5, 10" };

export const initialBacktestForm: PerpsBacktestForm = {
  mode: "backtest",
  days: 3,
  marketsText: "",
  comparesPresets: true,
  sweep: perpsSweepDefaults,
  feeTier: 0,
  queueShare: 0.5,
  latencyMs: 250,
};

export function buildBacktestRequest(form: PerpsBacktestForm): PerpsBacktestRequest {
  const { mode, days, feeTier, queueShare, latencyMs, sweep } = form;
  const request: PerpsBacktestRequest = { days, feeTier, queueShare, latencyMs };
  // An empty field leaves markets out of the request instead of sending an empty list. The text
  // "btc  eth," becomes ["BTC", "ETH"].
  const markets = splitList(form.marketsText.toUpperCase());
  if (markets.length > 0) request.markets = markets;
  // A request carries a grid or variants, not both. A plain backtest with the preset comparison
  // off carries neither.
  if (mode === "optimize") {
    request.grid = {
      perpsQuoteBps: parseNumberList(sweep.dist),
      perpsSizeUsd: parseNumberList(sweep.size),
      perpsSkewBps: parseNumberList(sweep.skew),
    };
  } else if (form.comparesPresets) {
    request.variants = perpsPresets.map(({ name, patch }) => ({ name, config: patch }));
  }
  return request;
}

/**
 * Multiplies the lengths of the lists: the defaults give 4 × 3 × 3 = 36, just within
 * MAX_OPTIMIZER_RUNS. A list without a number makes the result 0.
 */
export function countCombinations({ sweep }: PerpsBacktestForm): number {
  return Object.values(sweep).reduce((count, text) => count * parseNumberList(text).length, 1);
}

/**
 * Entries that aren't finite numbers are dropped silently, so "1, x, 5" gives [1, 5].
 */
function parseNumberList(text: string): number[] {
  return splitList(text).map(Number).filter(Number.isFinite);
}

/** The best first; runs without a result last. */
export function rankRuns(runs: readonly PerpsBacktestRun[]): PerpsBacktestRun[] {
  // Two runs without a net figure both score −Infinity, and their difference is NaN; the || 0
  // makes that a tie. toSorted returns a copy, so the report keeps its own order.
  return runs.toSorted((a, b) => perpsRunScore(b) - perpsRunScore(a) || 0);
}

/** What Apply writes: a run's knobs, never its choice of markets or a switch. */
export function runKnobs({ config }: PerpsBacktestRun): ConfigPatch {
  return isRecord(config) ? filterKeys(config, (key) => perpsKnobs.some((knob) => knob.key === key)) : {};
}

/** Why the knobs can't be applied, if so: the optimizer replays any number, but the live engine must not get it. */
export function findRangeProblem(patch: ConfigPatch): string | null {
  for (const knob of perpsKnobs) {
    // A knob is checked if it is numeric, has no storedAs and is in the patch; the first one out
    // of range decides the message.
    if (knob.control !== "number" || knob.storedAs || !(knob.key in patch)) continue;
    const { label, min = 0, max } = knob;
    const value = patch[knob.key];
    if (typeof max === "number" && (isMissing(value) || value < min || value > max))
      return `Not applied: ${label} must be between ${min} and ${formatNumber(max)}.`;
  }
  return null;
}

function perpsRunScore({ totals }: PerpsBacktestRun): number {
  return (totals.netPerDayUsd ?? Number.NEGATIVE_INFINITY) + (totals.estRewardPerDayUsd ?? 0);
}

/**
 * Dropping the empty parts matters for numbers: Number("") is 0, so a trailing comma would
 * otherwise add a zero to a sweep.
 */
function splitList(text: string): string[] {
  return text.split(/[,\s]+/).filter(Boolean);
}
