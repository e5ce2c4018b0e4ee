import type { AppConfig, ConfigPatch } from "../model/config/appConfig";
import type { AppState } from "../model/state/appState";
import type { HostServices } from "./hostServices";

/** Saves new settings, shows them everywhere, then tells the engine. Throws at once when they can't be saved. */
export function changeConfig(host: HostServices, patch: ConfigPatch): Promise<AppConfig> {
  return announceConfig(host, host.settings.patchConfig(patch));
}

/** Shows saved settings everywhere, then waits for the engine; answers what was saved. */
export async function announceConfig(
  { broadcastState, pushConfigToBackend }: HostServices,
  state: AppState,
  options?: { pruneAgentTokens: boolean },
): Promise<AppConfig> {
  broadcastState(state);
  await pushConfigToBackend(options);
  return state.config;
}
