import type { AppConfig } from "#model/config/appConfig";

/** The engines that can trade by themselves, and what counts as switched on. */
export const engineChips: { key: string; label: string; isOn: (config: AppConfig) => boolean }[] = [
  { key: "main", label: "Main", isOn: (config) => config.enableTrading },
  { key: "crypto", label: "Crypto", isOn: (config) => config.crypto15mEnabled },
  { key: "perps", label: "Perps", isOn: (config) => config.perpsEnabled },
  // Settings edited by hand may hold no list: the bar must stand all the same.
  { key: "copy", label: "Copy", isOn: (config) => config.copyEnabled && config.copyWallets?.length > 0 },
  { key: "scripts", label: "Scripts", isOn: (config) => config.scriptsLiveEnabled },
];
