/*
 * Merges matching screens and found markets into one list for the palette, and opens whichever
 * item is chosen.
 */
import type { MarketListing } from "#model/engine/terminalMarkets";
import { setCurrentMarket } from "../currentMarket";
import type { PageId } from "../pages/pageIds";
import { findPaletteTargets, type PaletteTarget } from "./paletteTargets";

/**
 * Check `kind` before reading `target` or `market`. The keys of both kinds share one list and must
 * not collide.
 */
export type PaletteItem =
  | { kind: "page"; key: string; target: PaletteTarget }
  | { kind: "market"; key: string; market: MarketListing };

/** Screens first, then what the search has found. */
export function listPaletteItems(query: string, markets: MarketListing[]): PaletteItem[] {
  return [
    ...findPaletteTargets(query).map((target) => ({ kind: "page" as const, key: target.id, target })),
    ...markets.map((market) => ({ kind: "market" as const, key: market.conditionId, market })),
  ];
}

export function openPaletteItem(item: PaletteItem, onNav: (page: PageId) => void): void {
  if (item.kind === "page") {
    onNav(item.target.id);
    return;
  }
  // Comes before the navigation, so the market page opens with this market.
  setCurrentMarket(item.market.conditionId);
  onNav("market");
}
