/*
 * Keeps named copies of the settings in the app's state and puts them back into the running
 * configuration. Each profile belongs to a scope, which decides what part of the configuration it
 * changes and under which key the state remembers the id of the active one. A lookup goes by id
 * over the user's own profiles, and only applying falls back to the built-in ones. Lists are
 * replaced, not edited in place, and expected failures come back as results instead of being
 * thrown.
 */
import { stripProtectedKeys } from "#model/config/configKeyGroups";
import { normalizeConfig } from "#model/config/normalizeConfig";
import { builtinStrategies } from "#model/profiles/builtinStrategies";
import { newProfileId } from "#model/profiles/normalizeProfile";
import { normalizeScope, profileScopes } from "#model/profiles/profileScopes";
import { scopeConfigSlice } from "#model/profiles/scopeConfigSlice";
import { readSharedProfile, writeSharedProfile } from "#model/profiles/sharedProfile";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { failResult, okResult } from "#model/results/resultEnvelope";
import type { AppState } from "#model/state/appState";
import { asText } from "#model/values/asText";
import { errorText } from "#model/values/errorText";
import { changeState, storeConfig } from "../changeSettings";
import type { HostServices } from "../hostServices";
import type { GroupHandlers } from "./handlerTable";

/** Named copies of an engine's settings. */
export const profileHandlers = {
  profiles: {
    list: ({ settings }) => settings.getState().customProfiles,

    save(host, givenName, description, givenScope) {
      const name = asText(givenName).trim();
      if (!name) return failResult("Profile name required");
      const { config, customProfiles } = host.settings.getState();
      const scope = normalizeScope(givenScope);
      const { activeProfileKey, label } = profileScopes[scope];
      const now = new Date().toISOString();
      // A snapshot of the configuration whatever the scope: the cut to the scope's part is made
      // when the profile is applied. Protected keys are stripped first, so their present values
      // don't get into the copy.
      const profile: StrategyProfile = {
        id: newProfileId(),
        name,
        description: asText(description).trim() || undefined,
        scope,
        createdAt: now,
        updatedAt: now,
        builtin: false,
        config: normalizeConfig(stripProtectedKeys(config)),
      };
      // The list and the active id change together, so the id never points at a profile that isn't
      // in the list yet.
      changeState(host, { customProfiles: [...customProfiles, profile], [activeProfileKey]: profile.id });
      return okResult(profile, `Saved ${label} profile "${name}"`);
    },

    async apply(host, id) {
      const profile = findProfile(host, id);
      const source = profile ?? builtinStrategies.find((strategy) => strategy.id === id);
      if (!source) return failResult("Profile not found");
      // Built-in strategies count as "main", and their message leaves the label out.
      const scope = profile?.scope ?? "main";
      const { activeProfileKey, label } = profileScopes[scope];
      const slice = scopeConfigSlice(source.config, scope);
      // The scope's slice and the active id go into one patch, so neither is stored without the
      // other.
      const config = await storeConfig(host, (settings) =>
        settings.patchConfig(slice, { [activeProfileKey]: id }),
      );
      return okResult(config, `Applied ${profile ? `${label} profile ` : ""}"${source.name}"`);
    },

    rename(host, id, givenName) {
      const name = asText(givenName).trim();
      if (!name) return failResult("Name required");
      const profile = findProfile(host, id);
      if (!profile) return failResult("Profile not found");
      const renamed = { ...profile, name, updatedAt: new Date().toISOString() };
      const { customProfiles } = host.settings.getState();
      // The match is by reference, so `profile` must come from the same state that is read here;
      // nothing is awaited in between that could replace it.
      changeState(host, { customProfiles: customProfiles.map((one) => (one === profile ? renamed : one)) });
      return okResult();
    },

    // An unknown id is no error here: the filter then removes nothing.
    delete(host, id) {
      const state = host.settings.getState();
      const change: Partial<AppState> = {
        customProfiles: state.customProfiles.filter((one) => one.id !== id),
      };
      // A key that held the deleted id becomes null in the same change as the list, so no scope is
      // left with an active profile that is gone.
      for (const { activeProfileKey } of Object.values(profileScopes)) {
        if (state[activeProfileKey] === id) change[activeProfileKey] = null;
      }
      changeState(host, change);
      return okResult();
    },

    duplicate(host, id) {
      const profile = findProfile(host, id);
      if (!profile) return failResult("Profile not found");
      // The copy gets its own id and dates from `addAsNew`, and isn't made active.
      return okResult(addAsNew(host, { ...profile, name: `${profile.name} (copy)` }));
    },

    export(host, id) {
      const profile = findProfile(host, id);
      return profile ? okResult(writeSharedProfile(profile)) : failResult("Profile not found");
    },

    import(host, text) {
      // Reading may throw or yield nothing: the first is reported with its cause, the second with
      // a plain message.
      try {
        const profile = readSharedProfile(text);
        if (!profile) return failResult("Not a valid Tavrek Wendrel profile");
        return okResult(addAsNew(host, profile), `Imported "${profile.name}"`);
      } catch (error) {
        return failResult(`Invalid profile JSON: ${errorText(error)}`);
      }
    },
  },
} satisfies { profiles: GroupHandlers<"profiles"> };

function findProfile({ settings }: HostServices, id: string): StrategyProfile | undefined {
  return settings.getState().customProfiles.find((profile) => profile.id === id);
}

/**
 * The spread comes first, so whatever id and dates the profile brings are overwritten, and an
 * import can't take the place of an existing profile.
 */
function addAsNew(host: HostServices, profile: StrategyProfile): StrategyProfile {
  const now = new Date().toISOString();
  const added = { ...profile, id: newProfileId(), createdAt: now, updatedAt: now };
  changeState(host, { customProfiles: [...host.settings.getState().customProfiles, added] });
  return added;
}
