import { MIN_CONTRACTS } from "#model/engine/minContracts";
import { formatUsd } from "#ui/kit/formatters";

/** For the field of a size in dollars: up to which price it buys an order, if that is below the highest one allowed. */
export function describeReach(usd: number, highestCents: number): string {
  const reachCents = Math.floor((usd * 100) / MIN_CONTRACTS + 1e-9);
  if (reachCents < 1 || reachCents >= highestCents) return "";
  return `${formatUsd(usd)} buys ${MIN_CONTRACTS} contracts, the exchange's minimum, only up to ${reachCents}¢`;
}
