import { stripProtectedAndSwitchKeys } from "../config/configKeyGroups";
import { isRecord } from "../values/isRecord";
import { normalizeProfile } from "./normalizeProfile";
import type { StrategyProfile } from "./strategyProfile";

const FORMAT_VERSION = 1;
/** Room for a thousand wallets. Far longer lists, or texts, would hold up every page that shows or receives them. */
const MAX_FILE_LENGTH = 64 * 1024;

/** The text of a profile that moves to another computer. */
export function writeSharedProfile(profile: StrategyProfile): string {
  const shared = { ...profile, config: stripProtectedAndSwitchKeys(profile.config) };
  return JSON.stringify({ tavrekTraderProfile: FORMAT_VERSION, profile: shared }, null, 2);
}

/** Null when the text holds no profile. Throws when it is no JSON, or too long for a profile. */
export function readSharedProfile(text: string): StrategyProfile | null {
  if (text.length > MAX_FILE_LENGTH) throw new Error("the file is too big.");
  const file: unknown = JSON.parse(text);
  const profile = isRecord(file) ? file.profile : null;
  if (!isRecord(profile) || !isRecord(profile.config)) return normalizeProfile(profile);
  return normalizeProfile({ ...profile, config: stripProtectedAndSwitchKeys(profile.config) });
}
