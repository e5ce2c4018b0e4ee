import type { MarketReference } from "#model/engine/ledger";
import { useToast } from "../toasts/useToast";
import { openMarketPage } from "./marketPage";

/** Opens a market's page at the exchange in the default browser, or says that there is none. */
export function useMarketPage(): (market: MarketReference) => Promise<void> {
  const toast = useToast();
  return async (market) => {
    if (await openMarketPage(market)) return;
    toast.error("Polymarket's page for this market could not be opened. Try again.");
  };
}
