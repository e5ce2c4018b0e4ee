import { filterKeys } from "../values/filterKeys";
import type { AppConfig, ConfigKey, ConfigPatch } from "./appConfig";

/** What the settings that can spend real money are set to when they don't. */
const stopValues: { [Key in ConfigKey]?: readonly AppConfig[Key][] } = {
  accountMode: ["paper"],
  enableTrading: [false],
  crypto15mEnabled: [false],
  copyEnabled: [false],
  perpsEnabled: [false],
  scriptsLiveEnabled: [false],
  remoteTradingEnabled: [false],
  mcpEnabled: [false],
  mcpTradeMode: ["off", "paper"],
  autopilotEnabled: [false],
};

/** Those of a configuration's settings that keep something from spending real money. */
export function stopsIn(config: AppConfig): ConfigPatch {
  return filterKeys(config, (key, value) => {
    const values: readonly unknown[] = stopValues[key as ConfigKey] ?? [];
    return values.includes(value);
  });
}
