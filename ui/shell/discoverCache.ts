import type { DiscoverColumn, DiscoverResult } from "#model/engine/terminalMarkets";

/** The newest result of every Discover column: it outlives the page, so that the next visit shows it at once. */
export const discoverCache: Partial<Record<DiscoverColumn, DiscoverResult>> = {};
