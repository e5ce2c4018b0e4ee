import { Store, useStore } from "#ui/state/store";

/** The condition id of the market that the terminal has open. */
const currentMarket = new Store<string | null>(null);

export const setCurrentMarket = currentMarket.set;

export function useCurrentMarket(): string | null {
  return useStore(currentMarket);
}
