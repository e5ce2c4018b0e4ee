import type { ContractSide } from "#model/engine/terminalMarkets";
import { type PracticeCoin, practiceCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";

/** The coin of an up-or-down market */
export function coinOf({ outcomes, ticker }: Market): PracticeCoin | null {
  return (outcomes[0] === "Up" && practiceCoins.find((coin) => ticker.startsWith(`${coin}-`))) || null;
}

/** The side as scripts call it */
export function nameSide(side: ContractSide, coin: string | null): "up" | "down" | ContractSide {
  if (coin === null) return side;
  return side === "yes" ? "up" : "down";
}
