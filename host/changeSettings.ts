import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { AppState } from "#model/state/appState";
import { errorText } from "#model/values/errorText";
import type { HostServices, SettingsStore } from "./hostServices";

/** Saves what the application remembers besides its configuration, then shows it everywhere. */
export function changeState({ settings, broadcastState }: HostServices, change: Partial<AppState>): void {
  broadcastState(settings.saveState({ ...settings.getState(), ...change }));
}

/** Saves a new configuration, shows it everywhere, then tells the engine. Throws at once when it can't be saved. */
export function changeConfig(host: HostServices, patch: ConfigPatch): Promise<AppConfig> {
  return announceConfig(
    host,
    saveConfig(host, (settings) => settings.patchConfig(patch)),
  );
}

/**
 * Answers what `save` saved. When that fails, pages and engine still hear of whatever it stops, which the store
 * holds until the application ends.
 */
export function saveConfig(host: HostServices, save: (settings: SettingsStore) => AppState): AppState {
  const { config } = host.settings.getState();
  try {
    return save(host.settings);
  } catch (error) {
    const held = host.settings.getState();
    if (held.config === config) throw error;
    void announceConfig(host, held);
    throw new Error(`Stopped until you quit the application, but not saved: ${errorText(error)}`);
  }
}

/** As `changeConfig` where no page could show a failure: a notice tells whoever counts on the change. */
export function tryToChangeConfig(host: HostServices, patch: ConfigPatch): void {
  try {
    void changeConfig(host, patch);
  } catch (error) {
    host.showNotice({
      title: "Tavrek Wendrel — settings not saved",
      body: errorText(error),
      isCritical: true,
    });
  }
}

/** Shows a saved configuration everywhere, then waits for the engine; answers what was saved. */
export async function announceConfig(
  { broadcastState, pushConfigToBackend }: HostServices,
  state: AppState,
  options?: { pruneAgentTokens: boolean },
): Promise<AppConfig> {
  broadcastState(state);
  await pushConfigToBackend(options);
  return state.config;
}
