import type { PricePoint } from "#model/engine/terminalMarkets";
import { isMissing } from "../formatters";

/** A price line breaks where samples lie further apart than this multiple of their median distance. */
const gapFactor = 3;
/** A line is read again more rarely than the price in which it ends, so that so little between them is no break. */
const LONGEST_WAIT_SEC = 60;

/** Adds a point without a price where nothing traded for much longer than usual, so that the line breaks. */
export function markPriceGaps(points: readonly PricePoint[]): PricePoint[] {
  const usualSec = findUsualSpacing(points);
  const longestSec = usualSec > 0 ? usualSec * gapFactor : Number.POSITIVE_INFINITY;
  return points.flatMap(({ t, p }, index) => {
    const before = points[index - 1]?.t ?? t;
    const spacing = t - before;
    const gap = { t: before + Math.floor(spacing / 2), p: null };
    return spacing > longestSec ? [gap, { t, p }] : [{ t, p }];
  });
}

/** The line up to the price of now, unless nothing traded for much longer than usual before it. */
export function endInPrice(points: readonly PricePoint[], now: PricePoint | null): readonly PricePoint[] {
  const earlier = points.filter(({ t }) => now && t < now.t);
  const last = earlier.at(-1);
  if (!now || !last || isMissing(now.p) || isMissing(last.p)) return points;
  const longestSec = Math.max(LONGEST_WAIT_SEC, findUsualSpacing(points) * gapFactor);
  return now.t - last.t > longestSec ? points : [...earlier, now];
}

/** Periods without trades in a price series, however many points each has. */
export function countGaps(points: readonly Partial<PricePoint>[]): number {
  return points.filter(({ p }, index) => isMissing(p) && (index === 0 || !isMissing(points[index - 1]?.p)))
    .length;
}

/** The median distance of neighbours, the upper one of two; 0 when there are too few to tell. */
function findUsualSpacing(points: readonly PricePoint[]): number {
  if (points.length < 3) return 0;
  const spacings = points.slice(1).map(({ t }, index) => t - (points[index]?.t ?? t));
  return spacings.sort((a, b) => a - b)[Math.floor(spacings.length / 2)] ?? 0;
}
