/*
 * Defines the number filters on offer and the pure helpers that count active filters and toggle a
 * category.
 */
import type { DiscoverCategory, DiscoverFilters } from "#model/engine/terminalMarkets";

/**
 * A new number filter joins this type by itself, but needs its own row in the list below to be
 * shown.
 */
export type NumberFilter = Exclude<keyof DiscoverFilters, "categories">;

/** In the order of the panel. */
export const numberFilters: readonly { key: NumberFilter; label: string }[] = [
  { key: "minVolume24hUsd", label: "Min 24h volume $" },
  { key: "minLiquidityUsd", label: "Min liquidity $" },
  { key: "minProbability", label: "Min probability ¢" },
  { key: "maxProbability", label: "Max probability ¢" },
  { key: "minHoursToClose", label: "Min hours to close" },
  { key: "maxHoursToClose", label: "Max hours to close" },
];

export function countActiveFilters(filters: DiscoverFilters): number {
  // A limit of 0 counts as active; null, undefined and an empty list don't.
  const isActive = (value: unknown) => (Array.isArray(value) ? value.length > 0 : typeof value === "number");
  return Object.values(filters).filter(isActive).length;
}

export function toggleCategory(filters: DiscoverFilters, category: DiscoverCategory): DiscoverFilters {
  const { categories = [] } = filters;
  // Returns a new object and leaves the old one unchanged. Toggling "sports" on no categories
  // gives ["sports"], and again gives an empty list.
  return {
    ...filters,
    categories: categories.includes(category)
      ? categories.filter((other) => other !== category)
      : [...categories, category],
  };
}
