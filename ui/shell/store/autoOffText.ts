import type { AutoOffEvent } from "#model/engine/events";

/** Tells that the crypto engine switched itself off, and after what gain. */
export function autoOffText({ gained, target }: AutoOffEvent): string {
  return `Crypto take-profit hit (+$${twoDecimals(gained)} ≥ $${twoDecimals(target)}) — crypto engine turned off.`;
}

/** Engines may leave a figure out. */
function twoDecimals(usd: number): string {
  return (Number.isFinite(usd) ? usd : 0).toFixed(2);
}
