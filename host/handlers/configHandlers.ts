/*
 * Reads and changes the trading settings for the pages. Patches from a page are sanitized and go
 * through `changeConfig`; a reset or a preset builds a whole config and goes through
 * `storeConfig`.
 */
import { stripProtectedKeys } from "#model/config/configKeyGroups";
import { sanitizeConfigPatch } from "#model/config/sanitizeConfigPatch";
import { applyBuiltinStrategy } from "#model/profiles/applyBuiltinStrategy";
import { builtinStrategies } from "#model/profiles/builtinStrategies";
import { isRecord } from "#model/values/isRecord";
import { changeConfig, storeConfig } from "../changeSettings";
import type { GroupHandlers } from "./handlerTable";

export const configHandlers = {
  config: {
    get: ({ settings }) => settings.getState().config,

    update: (host, patch) => changeConfig(host, sanitizeConfigPatch(patch)),

    replace(host, config) {
      // Anything that isn't a record counts as an empty one and so changes nothing. Protected keys
      // are removed first, so replacing the settings leaves those as they are.
      const strategy = stripProtectedKeys(isRecord(config) ? config : {});
      return changeConfig(host, sanitizeConfigPatch(strategy));
    },

    reset: (host) => storeConfig(host, (settings) => settings.resetConfig()),

    listStrategies: () => builtinStrategies,

    applyStrategy(host, id) {
      const strategy = builtinStrategies.find((preset) => preset.id === id);
      const { config } = host.settings.getState();
      // An unknown id returns the current config before anything is stored, shown or sent.
      if (!strategy) return config;
      const whole = applyBuiltinStrategy(config, strategy);
      // The config and the id of its preset go into one call, so the two are stored together.
      return storeConfig(host, (settings) => settings.replaceConfig(whole, { activeProfileId: id }));
    },
  },
} satisfies { config: GroupHandlers<"config"> };
