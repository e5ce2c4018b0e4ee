/*
 * Maps request names to loaders that return the store fields a reply fills, so that
 * `AppStore.#load` can merge and publish them all by one path, dropping overtaken replies and
 * handling rejections there.
 */
import { openingRequests } from "#model/bridge/openingRequests";
import { tavrek } from "#ui/bridge";
import { type AppData, loadedList } from "./appStoreValue";

export type AppChanges = Partial<AppData>;

/** What the store can load, and which of its fields each reply fills. */
export const appRequests = {
  async state() {
    const state = await openingRequests.state(tavrek);
    return { state, config: state.config };
  },
  backend: async () => ({ backend: await openingRequests.backend(tavrek) }),
  // A reply about the account also ends the silence, so both fields travel together.
  account: async () => ({ account: await openingRequests.account(tavrek), isSilent: false }),
  scannerStats: async () => ({ scannerStats: await openingRequests.scannerStats(tavrek) }),
  positions: async () => ({
    positions: await openingRequests.positions(tavrek),
    positionsStatus: loadedList,
  }),
  signals: async () => ({
    signals: await openingRequests.signals(tavrek),
    signalsStatus: loadedList,
  }),
  async credentials() {
    // A failed `credentialsAll` only becomes null. A failed `credentials` rejects the pair, and
    // the store then keeps both old values.
    const [credentials, credentialsAll] = await Promise.all([
      openingRequests.credentials(tavrek),
      openingRequests.credentialsAll(tavrek).catch(() => null),
    ]);
    return { credentials, credentialsAll };
  },
  strategies: async () => ({ strategies: await openingRequests.strategies(tavrek) }),
  appVersion: async () => ({ appVersion: await openingRequests.appVersion(tavrek) }),
} satisfies Record<string, () => Promise<AppChanges>>;

export type AppRequest = keyof typeof appRequests;
