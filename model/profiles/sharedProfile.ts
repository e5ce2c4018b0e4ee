import { stripProtectedAndSwitchKeys } from "../config/configKeyGroups";
import { isRecord } from "../values/isRecord";
import { normalizeProfile } from "./normalizeProfile";
import type { StrategyProfile } from "./strategyProfile";

const FORMAT_VERSION = 1;

/** The text of a profile that moves to another computer. */
export function writeSharedProfile(profile: StrategyProfile): string {
  const shared = { ...profile, config: stripProtectedAndSwitchKeys(profile.config) };
  return JSON.stringify({ tavrekTraderProfile: FORMAT_VERSION, profile: shared }, null, 2);
}

/** Null when the text holds no profile. Throws when it is no JSON. */
export function readSharedProfile(text: string): StrategyProfile | null {
  const file: unknown = JSON.parse(text);
  const profile = isRecord(file) ? file.profile : null;
  if (!isRecord(profile) || !isRecord(profile.config)) return normalizeProfile(profile);
  return normalizeProfile({ ...profile, config: stripProtectedAndSwitchKeys(profile.config) });
}
