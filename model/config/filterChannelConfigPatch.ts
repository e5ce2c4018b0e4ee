/*
 * Lets a patch from chat or a script change only the settings in one whitelist, where each key has
 * a rule that returns null or the reason for refusal. Rules also get the channel, because chat may
 * turn on some switches that scripts may only turn off. Whether the channel itself is still on is
 * left to filterConfigPatch.
 */
import { filterKeys } from "../values/filterKeys";
import { isRecord } from "../values/isRecord";
import type { ConfigKey, ConfigPatch } from "./appConfig";
import { findWord } from "./configWords";
import type { DropReport, PatchChannel } from "./patchChannel";

/** Gives the reason to drop a value, or null when it may pass. */
type ValueRule = (value: unknown, channel: PatchChannel) => string | null;

/** Everything that chat and scripts may change. */
const configPatchWhitelist: { [Key in ConfigKey]?: ValueRule } = {
  enableTrading: switchOnlyChatTurnsOn,
  tradeWhales: anySwitch,
  tradeMomentum: anySwitch,
  crypto15mEnabled: anySwitch,
  copyEnabled: anySwitch,
  scriptsLiveEnabled: switchOnlyChatTurnsOn,
  perpsEnabled: switchOnlyChatTurnsOn,
  autopilotEnabled: (value) => (value === false ? null : "can only be turned OFF from this channel"),
  mcpTradeMode: (value) =>
    value === "off" || value === "paper" ? null : "only 'off' or 'paper' from this channel",
  crypto15mDirectionMode: (value) =>
    findWord("crypto15mDirectionMode", value) ? null : "not a valid direction mode",
  crypto15mEntryThreshold: finiteNumber,
  crypto15mEntryMax: finiteNumber,
  crypto15mMinDeltaPct: finiteNumber,
  crypto15mTimeDelayMin: finiteNumber,
};

export const channelPatchKeys = Object.keys(configPatchWhitelist) as ConfigKey[];

export function filterChannelConfigPatch(
  channel: PatchChannel,
  patch: unknown,
  report: DropReport,
): ConfigPatch {
  return filterKeys(isRecord(patch) ? patch : {}, (key, value) => {
    // A key such as "constructor" would otherwise find a function on the prototype, which would
    // then be called as a rule.
    const rule = Object.hasOwn(configPatchWhitelist, key)
      ? configPatchWhitelist[key as ConfigKey]
      : undefined;
    const reason = rule ? rule(value, channel) : "not patchable from this channel";
    if (reason !== null) report(key, reason);
    return reason === null;
  });
}

function anySwitch(value: unknown): string | null {
  return typeof value === "boolean" ? null : `expected boolean, got ${typeof value}`;
}

function switchOnlyChatTurnsOn(value: unknown, channel: PatchChannel): string | null {
  // Only true is refused here; false and mistyped values go on to anySwitch, so a script's null is
  // reported as a wrong type.
  if (value === true && channel !== "remote") return "can only be turned OFF from a script";
  return anySwitch(value);
}

function finiteNumber(value: unknown): string | null {
  // Number.isFinite converts nothing, so "5" is refused along with NaN.
  return Number.isFinite(value) ? null : "not a finite number";
}
