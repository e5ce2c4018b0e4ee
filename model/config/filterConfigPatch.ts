import type { AppConfig, ConfigPatch } from "./appConfig";
import { filterAgentConfigPatch } from "./filterAgentConfigPatch";
import { filterChannelConfigPatch } from "./filterChannelConfigPatch";
import { isChatOn } from "./isChatOn";
import type { DropReport, PatchChannel } from "./patchChannel";
import { stopsIn } from "./stopsIn";

/** What of an engine's patch may be saved, by the channel it came through. */
export function filterConfigPatch(
  channel: PatchChannel,
  patch: unknown,
  current: AppConfig,
  report: DropReport = (key, reason) =>
    console.error(`[${channel}] dropped config key '${asPlainText(key)}': ${reason}`),
): ConfigPatch {
  if (channel === "mcp") return filterAgentConfigPatch(patch, current.mcpAllowLiveSwitches === true, report);
  const allowed = filterChannelConfigPatch(channel, patch, report);
  // A patch can still be on its way when its bot, or the scripts, are switched off. Then it may only stop things.
  const isOn = channel === "remote" ? isChatOn(current) : current.scriptsLiveEnabled;
  return isOn ? allowed : stopsIn({ ...current, ...allowed }, current);
}

/** An agent or a script chose the name, which must not steer the terminal that it is printed on. */
function asPlainText(name: string): string {
  return name.replace(/[^ -~]+/g, "?");
}
