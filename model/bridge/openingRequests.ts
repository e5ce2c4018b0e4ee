import type { DesktopBridge } from "./desktopBridge";

/** How many records of each list the pages keep. */
export const listLimits = { positions: 500, signals: 300 };

/**
 * What every window asks for as it opens. The backend's status comes before what the engine answers: in place of a
 * stopped engine the host gives empty records, and only the status tells them from real ones.
 */
export const openingRequests = {
  state: ({ state }) => state.get(),
  backend: ({ backend }) => backend.info(),
  account: ({ data }) => data.account(),
  scannerStats: ({ data }) => data.scannerStats(),
  positions: ({ data }) => data.positions({ limit: listLimits.positions }),
  signals: ({ data }) => data.signals({ limit: listLimits.signals }),
  credentials: ({ credentials }) => credentials.status(),
  credentialsAll: ({ credentials }) => credentials.statusAll(),
  strategies: ({ config }) => config.listStrategies(),
  appVersion: ({ app }) => app.version(),
} satisfies Record<string, (tavrek: DesktopBridge) => Promise<unknown>>;
