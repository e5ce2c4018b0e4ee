import type { StrategyProfile } from "#model/profiles/strategyProfile";
import type { AppState } from "#model/state/appState";

/** Found once in a state: only its own keys stand after two blanks, and no text holds a line break. */
const PROFILES_KEY = '\n  "customProfiles": ';

/** Profiles are most of the state and seldom change. A list never changes in place, so its text stays true. */
const profileTexts = new WeakMap<StrategyProfile[], Buffer>();

/** `JSON.stringify(state, null, 2)` in pieces, made quickly. */
export function stateAsJson(state: AppState): (string | Buffer)[] {
  const text = JSON.stringify({ ...state, customProfiles: 0 }, null, 2);
  const start = text.indexOf(PROFILES_KEY) + PROFILES_KEY.length;
  return [text.slice(0, start), profilesAsJson(state.customProfiles), text.slice(start + 1)];
}

function profilesAsJson(profiles: StrategyProfile[]): Buffer {
  const known = profileTexts.get(profiles);
  if (known) return known;
  const text = Buffer.from(JSON.stringify(profiles, null, 2).replaceAll("\n", "\n  "));
  profileTexts.set(profiles, text);
  return text;
}
