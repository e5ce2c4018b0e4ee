import { removedAgentIds } from "#model/agents/removedAgentIds";
import { withoutOldPowers } from "#model/agents/wholeAccountPowers";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { AppState } from "#model/state/appState";
import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { UNSAVED_STOP_TEXT } from "#model/texts/unsavedStopText";
import { errorText } from "#model/values/errorText";
import type { HostServices, SettingsStore } from "./hostServices";
import { withdrawals } from "./withdrawals";

/** Saves what the application remembers besides its configuration, then shows it everywhere. */
export function changeState({ settings, broadcastState }: HostServices, change: Partial<AppState>): void {
  broadcastState(settings.saveState({ ...settings.getState(), ...change }));
}

/** `storeConfig` for some of the settings. */
export function changeConfig(host: HostServices, patch: ConfigPatch): Promise<AppConfig> {
  const { config, lastEngine } = host.settings.getState();
  // From here on the mode is the user's own choice, and needs no explanation.
  const isModeChosen = "accountMode" in patch && lastEngine === "realMovedToPaper";
  return storeConfig(host, (settings) =>
    settings.patchConfig(withoutOldPowers(patch, config), isModeChosen ? { lastEngine: "real" } : {}),
  );
}

/**
 * Saves a new configuration, shows it everywhere, then waits for the engine; answers what was saved. Throws at once
 * when that can't be saved. Pages and engine still hear of whatever it stops, which the store holds until it can be
 * saved.
 */
export function storeConfig(
  host: HostServices,
  save: (settings: SettingsStore) => AppState,
): Promise<AppConfig> {
  const before = host.settings.getState().config;
  let saved: AppState;
  try {
    saved = save(host.settings);
  } catch (error) {
    const held = host.settings.getState();
    if (held.config === before) throw error;
    void announceConfig(host, before, held);
    throw new Error(`${UNSAVED_STOP_TEXT}: ${errorText(error)}`);
  }
  return announceConfig(host, before, saved);
}

/** As `changeConfig` where no page could show a failure: a notice tells whoever counts on the change. */
export async function tryToChangeConfig(host: HostServices, patch: ConfigPatch): Promise<void> {
  const warn = (problem: string, body: string) =>
    host.showNotice({ title: `Tavrek Wendrel — settings not ${problem}`, body, isCritical: true });
  try {
    await changeConfig(host, patch);
  } catch (error) {
    return warn("saved", errorText(error));
  }
  if (host.engine.info().configError) warn("applied", NOT_TAKEN_TEXT);
}

async function announceConfig(
  { broadcastState, pushConfigToBackend }: HostServices,
  before: AppConfig,
  state: AppState,
): Promise<AppConfig> {
  if (isAccountLive(before) && !isAccountLive(state.config)) withdrawals.toPaper += 1;
  broadcastState(state);
  // The engine forgets the access tokens of agents that are gone.
  const isAgentGone = removedAgentIds(before.mcpAgents, state.config.mcpAgents).length > 0;
  await pushConfigToBackend({ pruneAgentTokens: isAgentGone });
  return state.config;
}
