/*
 * Takes each event of the engine by name, checks its data, lets the host react and then hands it
 * to the pages. The table of routes decides which of the two steps an event gets; configuration
 * patches get a reaction but no push. The reaction comes first, so the pages see an event after
 * the host has begun to act on it. Patches pass through a filter for their channel before anything
 * is saved.
 */
import { agentOrderNotice } from "#model/agents/agentOrderTexts";
import type { HostPush } from "#model/bridge/bridgeMembers";
import type { ConfigKey } from "#model/config/appConfig";
import { filterConfigPatch } from "#model/config/filterConfigPatch";
import type { PatchChannel } from "#model/config/patchChannel";
import type { ConfigPatchEvent, EngineEvents } from "#model/engine/events";
import type { EngineEventName } from "#model/engine/protocol";
import { filterKeys } from "#model/values/filterKeys";
import { isEmptyObject } from "#model/values/isEmptyObject";
import { changeConfig, tryToChangeConfig } from "../changeSettings";
import type { HostServices } from "../hostServices";
import { readEvent } from "../replies/readEvent";
import { printableName, reportFault } from "../replies/reportFault";
import { approvalRequestNotice, standingInstructionNotice } from "./orderNotices";

interface EventRoute<Name extends EngineEventName> {
  /** What the host itself does, before the pages get the event. */
  react?(host: HostServices, data: EngineEvents[Name]): void;
  /** The push that hands the event to the pages. */
  push?: HostPush;
}

/**
 * The mapped type demands an entry for each event name, so a new event can't be forgotten here,
 * and ties each reaction to the data of its own event.
 */
const routes: { [Name in EngineEventName]: EventRoute<Name> } = {
  "backend:ready": { react: (host) => void host.pushConfigToBackend() },
  /** Handled by the supervisor. */
  "backend:authChanged": {},
  "remote:configPatch": { react: (host, data) => applyEnginePatch(host, "remote", data) },
  "mcp:configPatch": { react: (host, data) => applyEnginePatch(host, "mcp", data) },
  "script:configPatch": { react: (host, data) => applyEnginePatch(host, "script", data) },
  "account:update": { push: "data:account" },
  "position:new": { push: "data:position" },
  "position:update": { push: "data:position" },
  "signal:new": { push: "data:signal" },
  "signal:batch": { push: "data:signalBatch" },
  "credentials:changed": { push: "credentials:changed" },
  "data:reset": { push: "app:dataReset" },
  "crypto15m:autoOff": {
    // Nothing waits for the result, so the push to the pages isn't held up until the engine has
    // taken the setting.
    react: (host) => void tryToChangeConfig(host, { crypto15mEnabled: false }),
    push: "crypto15m:autoOff",
  },
  "script:status": { push: "scripts:status" },
  "script:log": { push: "scripts:log" },
  "mcp:order": {
    react(host, update) {
      // The two functions return null for updates that aren't theirs, and showNotice accepts null,
      // so both can be called without a test.
      host.showNotice(approvalRequestNotice(update));
      host.showNotice(agentOrderNotice(update));
    },
    push: "mcp:order",
  },
  "mcp:toolCall": { push: "mcp:toolCall" },
  "terminal:standing": {
    react(host, event) {
      // The setting is read for each event, so a change applies from the next one. It silences the
      // notice, not the push.
      if (host.settings.getState().config.terminalNotifications) {
        host.showNotice(standingInstructionNotice(event));
      }
    },
    push: "terminal:standing",
  },
};

export function routeEngineEvent(host: HostServices, name: string, data: unknown): void {
  // The name comes from outside as plain text. hasOwn rejects inherited names such as "toString",
  // which would otherwise fetch something that is no route.
  if (!Object.hasOwn(routes, name)) {
    reportFault(`an event whose name is ${printableName(name)}`);
    return;
  }
  // From here on the checked and mended data is used, never the raw argument; without a usable
  // event neither step runs.
  const event = readEvent(name as EngineEventName, data);
  if (!event) return;
  // The compiler can't link a name known at run time to its data type, so `never` stands in for
  // the parameter here and in the call below.
  const { react, push } = routes[name as EngineEventName] as EventRoute<never>;
  try {
    react?.(host, event.data as never);
  } catch {
    // What could not be saved or shown must not keep the event from the pages.
  }
  if (push) host.pushToWindows(push, event.data);
}

function applyEnginePatch(host: HostServices, channel: PatchChannel, { patch }: ConfigPatchEvent): void {
  const { config } = host.settings.getState();
  // With trading on, a patch { enableTrading: false, mcpTradeMode: "live" } from "mcp" is cut to {
  // enableTrading: false } and saved. Sent again, it leaves no changes but still an allowed key,
  // so the engine just gets the configuration. If no key is allowed, nothing happens.
  const allowed = filterConfigPatch(channel, patch, config);
  const changes = filterKeys(allowed, (key, value) => value !== config[key as ConfigKey]);
  // Saving takes a while: an agent that asks for the same again and again would hold up what the user stops.
  if (!isEmptyObject(changes)) void changeConfig(host, changes);
  else if (!isEmptyObject(allowed)) void host.pushConfigToBackend();
}
