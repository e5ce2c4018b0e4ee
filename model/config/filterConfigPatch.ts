import type { AppConfig, ConfigPatch } from "./appConfig";
import { filterAgentConfigPatch } from "./filterAgentConfigPatch";
import { filterChannelConfigPatch } from "./filterChannelConfigPatch";
import type { DropReport, PatchChannel } from "./patchChannel";

/** What of an engine's patch may be saved, by the channel it came through. */
export function filterConfigPatch(
  channel: PatchChannel,
  patch: unknown,
  current: AppConfig,
  report: DropReport = (key, reason) => console.error(`[${channel}] dropped config key '${key}': ${reason}`),
): ConfigPatch {
  return channel === "mcp"
    ? filterAgentConfigPatch(patch, current.mcpAllowLiveSwitches === true, report)
    : filterChannelConfigPatch(channel, patch, report);
}
