import type { AppConfig } from "#model/config/appConfig";
import type { OrderOrigin } from "#model/engine/terminalOrders";

/** What lets each engine open positions. Orders of any other origin are the user's own. */
const entrySwitches: Partial<Record<OrderOrigin, (config: AppConfig) => boolean>> = {
  main: (config) => config.enableTrading,
  crypto15m: (config) => config.crypto15mEnabled,
  copy: (config) => config.copyEnabled,
  script: (config) => config.scriptsLiveEnabled,
  // Those of agents that are stopped stay on the book.
  ai: () => true,
};

/** Whether an entry of this origin may be sent, or wait on the book: only Live has real ones, only Paper simulated ones. */
export function mayEnter(config: AppConfig, origin: OrderOrigin, isSimulated: boolean): boolean {
  const isOn = entrySwitches[origin];
  return !isOn || (isOn(config) && isSimulated === (config.accountMode !== "live"));
}
