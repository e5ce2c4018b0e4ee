import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { AppData } from "./appStoreValue";
import { useApp } from "./useApp";

/**
 * The settings, for pages and what they show: the window shows no page before it has them. Name what is read, as for
 * `useApp`. The bars and the onboarding can be there earlier, and ask `useApp`.
 */
export function useConfig(): AppConfig;
export function useConfig<Picked>(pick: (config: AppConfig) => Picked): Picked;
export function useConfig(pick: (config: AppConfig) => unknown = (config) => config): unknown {
  return useApp((app) => pick(configOf(app)));
}

/** Whether orders go to the paper account, whoever places them. */
export function useIsPaper(): boolean {
  return useConfig((config) => !isAccountLive(config));
}

function configOf({ config }: AppData): AppConfig {
  if (!config) throw new Error("useConfig is for what stands inside a page");
  return config;
}
