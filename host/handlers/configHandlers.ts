import { removedAgentIds } from "#model/agents/removedAgentIds";
import { stripProtectedKeys } from "#model/config/configKeyGroups";
import { sanitizeConfigPatch } from "#model/config/sanitizeConfigPatch";
import { applyBuiltinStrategy } from "#model/profiles/applyBuiltinStrategy";
import { builtinStrategies } from "#model/profiles/builtinStrategies";
import { isRecord } from "#model/values/isRecord";
import { announceConfig, changeConfig, saveConfig } from "../changeSettings";
import type { GroupHandlers } from "./handlerTable";

export const configHandlers = {
  config: {
    get: ({ settings }) => settings.getState().config,

    update(host, patch) {
      const cleaned = sanitizeConfigPatch(patch);
      const before = host.settings.getState().config.mcpAgents;
      const state = saveConfig(host, (settings) => settings.patchConfig(cleaned));
      // The engine forgets the access tokens of agents that are gone.
      const isAgentGone = removedAgentIds(before, state.config.mcpAgents).length > 0;
      return announceConfig(host, state, { pruneAgentTokens: isAgentGone });
    },

    replace(host, config) {
      const strategy = stripProtectedKeys(isRecord(config) ? config : {});
      return changeConfig(host, sanitizeConfigPatch(strategy));
    },

    reset: (host) =>
      announceConfig(
        host,
        saveConfig(host, (settings) => settings.resetConfig()),
      ),

    listStrategies: () => builtinStrategies,

    applyStrategy(host, id) {
      const strategy = builtinStrategies.find((preset) => preset.id === id);
      const { config } = host.settings.getState();
      if (!strategy) return config;
      const whole = applyBuiltinStrategy(config, strategy);
      return announceConfig(host, host.settings.replaceConfig(whole, { activeProfileId: id }));
    },
  },
} satisfies { config: GroupHandlers<"config"> };
