import { filterKeys } from "../values/filterKeys";
import type { AppConfig, ConfigKey, ConfigPatch } from "./appConfig";

/** The values with which a setting spends no real money, the strictest last. */
const stopValues: { [Key in ConfigKey]?: readonly AppConfig[Key][] } = {
  accountMode: ["paper"],
  enableTrading: [false],
  crypto15mEnabled: [false],
  copyEnabled: [false],
  perpsEnabled: [false],
  scriptsLiveEnabled: [false],
  remoteTradingEnabled: [false],
  mcpEnabled: [false],
  mcpTradeMode: ["paper", "off"],
  autopilotEnabled: [false],
};

/** Those of the wanted settings that stop something which the current ones let trade. */
export function stopsIn(wanted: AppConfig, current: AppConfig): ConfigPatch {
  return filterKeys(wanted, (key, value) => {
    const values: readonly unknown[] = stopValues[key as ConfigKey] ?? [];
    return values.indexOf(value) > values.indexOf(current[key as ConfigKey]);
  });
}
