import type { FlattenSale } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { shortenMarketId } from "../shortenMarketId";

/** The title of what is being sold, as the wallet knew it. */
export function nameHolding(
  { conditionId, side }: Pick<FlattenSale, "conditionId" | "side">,
  holdings: readonly WalletPosition[],
): string {
  const holding = holdings.find((held) => held.conditionId === conditionId && held.side === side);
  return holding?.title || shortenMarketId(conditionId);
}
