import type { DataSource } from "#model/engine/terminalMarkets";

/** Where a shown number came from. */
export const dataSources: Record<DataSource, string> = {
  gamma: "Gamma API",
  clob: "CLOB API",
  "clob-ws": "Our live feed",
  "data-api": "Data API",
  ledger: "Your fill ledger",
  local: "Computed locally",
};

/** The tone of the `tavrek-dot` that marks a source. */
export const dataSourceColors: Record<DataSource, string> = {
  gamma: "is-pink",
  clob: "is-accent",
  "clob-ws": "is-win",
  "data-api": "is-warn",
  ledger: "is-win",
  local: "",
};
