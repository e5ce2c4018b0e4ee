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
  // A message can still be on its way when its bot is switched off. Then it may only stop things.
  const isLate = channel === "remote" && !isChatOn(current);
  return isLate ? stopsIn({ ...current, ...allowed }, current) : allowed;
}

/** An agent or a script chose the name, which must not steer the terminal that it is printed on. */
function asPlainText(name: string): string {
  return name.replace(/[^ -~]+/g, "?");
}
