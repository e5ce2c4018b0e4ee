import { tavrek } from "#ui/bridge";
import { type AppData, loadedList } from "./appStoreValue";
import { positionRules, signalRules } from "./listRules";

export type AppChanges = Partial<AppData>;

/** What the store can load, and which of its fields each reply fills. */
export const appRequests = {
  async state() {
    const state = await tavrek.state.get();
    return { state, config: state.config };
  },
  backend: async () => ({ backend: await tavrek.backend.info() }),
  account: async () => ({ account: await tavrek.data.account() }),
  scannerStats: async () => ({ scannerStats: await tavrek.data.scannerStats() }),
  positions: async () => ({
    positions: await tavrek.data.positions({ limit: positionRules.max }),
    positionsStatus: loadedList,
  }),
  signals: async () => ({
    signals: await tavrek.data.signals({ limit: signalRules.max }),
    signalsStatus: loadedList,
  }),
  async credentials() {
    const [credentials, credentialsAll] = await Promise.all([
      tavrek.credentials.status(),
      tavrek.credentials.statusAll().catch(() => null),
    ]);
    return { credentials, credentialsAll };
  },
  strategies: async () => ({ strategies: await tavrek.config.listStrategies() }),
  appVersion: async () => ({ appVersion: await tavrek.app.version() }),
} satisfies Record<string, () => Promise<AppChanges>>;

export type AppRequest = keyof typeof appRequests;
