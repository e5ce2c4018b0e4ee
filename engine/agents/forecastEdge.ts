import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { roundCents, takerFeeUsd } from "../money/dollars";

/** What one side offers to somebody who believes in a forecast. */
interface ForecastEdge {
  side: ContractSide;
  askCents: number;
  /** Per contract, after the fee. */
  edgeCents: number;
}

/** `fairCents` is the forecast of YES, the price that of `side`. */
export function edgeAfterFee(fairCents: number, side: ContractSide, priceCents: number): number {
  const worthCents = side === "yes" ? fairCents : 100 - fairCents;
  // Dollars for a hundred contracts are cents for one.
  return roundCents(worthCents - priceCents - takerFeeUsd(100, priceCents));
}

/** The better side to buy now; its edge can still be below 0. */
export function findBestSide(
  markets: MarketDirectory,
  market: Market,
  fairCents: number,
  at?: number,
): ForecastEdge {
  const [yes, no] = (["yes", "no"] as const).map((side) => {
    const { askCents } = markets.quote(market, side, at);
    return { side, askCents, edgeCents: edgeAfterFee(fairCents, side, askCents) };
  }) as [ForecastEdge, ForecastEdge];
  return yes.edgeCents >= no.edgeCents ? yes : no;
}
