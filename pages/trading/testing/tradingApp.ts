import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { BackendStatus } from "#model/engine/backendInfo";
import { type AppRefresh, defaultBackendInfo, initialAppData } from "#ui/shell/store/appStoreValue";
import { FixedApp } from "#ui/shell/testing/fixedApp";

/** An app store beside an engine that runs until the test says otherwise. */
export class TradingApp extends FixedApp {
  #changes = 0;

  constructor(config: ConfigPatch = {}) {
    super({
      ...initialAppData,
      config: withDefaultConfig(config),
      backend: { ...defaultBackendInfo, status: "running" },
      refresh: { account: async () => {} } as AppRefresh,
    });
  }

  /** "running" stands for another engine than before. */
  setEngineStatus(status: BackendStatus): void {
    this.#changes += 1;
    const backend = { ...defaultBackendInfo, status, startedAt: `start ${this.#changes}` };
    this.set({ ...this.getSnapshot(), backend });
  }
}
