/*
 * Checks the price model against past windows: it replays each coin's latest closed ones, takes
 * the model's call shortly before the close and compares confident calls with the outcome. The
 * result is kept until the interval changes or another window closes, as a replay covers many
 * windows.
 */
import type { CryptoModelCalibration } from "#model/engine/crypto";
import { practiceCoins } from "../../markets/coinPrices";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { readPastWindow, windowLengthMs } from "./pastWindow";
import { contractSides, WindowReading } from "./windowReading";

/** Windows of each coin that count. */
const RATED_WINDOWS = 40;
const CALLED_BEFORE_CLOSE_MS = MINUTE_MS;
const CONFIDENT = 0.97;
const LOWEST_FLOOR = 0.88;
const MIN_CALLS = 20;

/** How often the model's confident calls came true; worked out anew only when another window has closed. */
export function createCalibrationWatch(world: World) {
  let known: { key: string; calibration: CryptoModelCalibration } | null = null;
  return {
    read(): CryptoModelCalibration {
      const { crypto15mInterval: interval } = world.config;
      const lengthMs = windowLengthMs(interval);
      // With windows of 15 minutes, 12:07 gives 12:00, so the running window is left out.
      const lastClose = Math.floor(world.now() / lengthMs) * lengthMs;
      const key = `${interval} ${lastClose}`;
      if (known?.key !== key) known = { key, calibration: rateModel(world, lastClose, lengthMs) };
      return known.calibration;
    },
  };
}

/** Where the true hit rate lies at the least, with 95 % certainty. */
function readLowerBound(hits: number, n: number): number {
  // This is the lower end of the Wilson score interval. With 40 hits of 40 it gives about 0.91,
  // not 1, so a short run of hits proves less than a long one. It divides by n, which must not be
  // 0.
  const z = 1.96;
  const rate = hits / n;
  const center = rate + (z * z) / (2 * n);
  const margin = z * Math.sqrt((rate * (1 - rate)) / n + (z * z) / (4 * n * n));
  return (center - margin) / (1 + (z * z) / n);
}

function rateModel(world: World, lastClose: number, lengthMs: number): CryptoModelCalibration {
  const { markets, config } = world;
  let n = 0;
  let hits = 0;
  for (const coin of practiceCoins) {
    for (let index = 1; index <= RATED_WINDOWS; index += 1) {
      const opensAt = lastClose - index * lengthMs;
      // The windows go back in time, so once one opens before the recorded past, the rest of this
      // coin's do too.
      if (opensAt < world.past.from) break;
      const market = readPastWindow(markets, coin, config.crypto15mInterval, opensAt);
      const call = new WindowReading(markets, config, coin, market, market.closesAt - CALLED_BEFORE_CLOSE_MS);
      // A confident call can go either way: a probability of 0.02 for up is one of 0.98 for down.
      if (Math.max(call.modelProb, 1 - call.modelProb) < CONFIDENT) continue;
      n += 1;
      if (markets.outcome(market) === contractSides[call.modelSide]) hits += 1;
    }
  }
  if (n === 0) return { ok: true, rate: null, n, lb: null };
  const lb = readLowerBound(hits, n);
  // Too few calls count as fine, since they can't show that the model is off.
  return { ok: n < MIN_CALLS || lb >= LOWEST_FLOOR, rate: hits / n, n, lb };
}
