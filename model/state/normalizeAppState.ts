/*
 * Builds a complete state out of whatever was stored, field by field, so that a damaged field
 * falls back alone. Whether the disclaimer was accepted is read first, because both the config and
 * the mode of the pages take it as the sign of an existing user. Fields it doesn't know are
 * dropped.
 */
import { normalizeConfig } from "../config/normalizeConfig";
import { normalizeProfile } from "../profiles/normalizeProfile";
import { asText } from "../values/asText";
import { isRecord } from "../values/isRecord";
import { type AppState, defaultAppState, type LastEngine, type WindowBounds } from "./appState";

const ONBOARDING_LEVEL_MAX = 1000;
const lastEngines: readonly LastEngine[] = ["practice", "real", "realMovedToPaper"];

/** A whole state from any value, so also from the file of an older version. */
export function normalizeAppState(value: unknown): AppState {
  // This is the shared, frozen default: copy it before changing anything.
  if (!isRecord(value)) return defaultAppState;
  const acceptedDisclaimer = Boolean(value.acceptedDisclaimer);
  // Discord stays on unless `false` itself was stored; the switches for starting need a truthy
  // value.
  return {
    config: normalizeConfig(value.config, { live: true, existingUser: acceptedDisclaimer }),
    activeProfileId: readProfileId(value.activeProfileId),
    activeCryptoProfileId: readProfileId(value.activeCryptoProfileId),
    activeCopyProfileId: readProfileId(value.activeCopyProfileId),
    activePerpsProfileId: readProfileId(value.activePerpsProfileId),
    customProfiles: readProfiles(value.customProfiles),
    startMinimized: Boolean(value.startMinimized),
    startWithWindows: Boolean(value.startWithWindows),
    enableDiscordRpc: value.enableDiscordRpc !== false,
    acceptedDisclaimer,
    uiMode: readUiMode(value.uiMode, acceptedDisclaimer),
    windowBounds: readBounds(value.windowBounds),
    onboardingSeen: readOnboardingLevel(value.onboardingSeen),
    lastEngine: lastEngines.find((engine) => engine === value.lastEngine) ?? null,
  };
}

function readProfileId(value: unknown): string | null {
  // 12 becomes "12", while 0, empty text, records and lists give null.
  return value ? asText(value) || null : null;
}

function readProfiles(value: unknown): AppState["customProfiles"] {
  const entries = Array.isArray(value) ? value : [];
  return entries.map(normalizeProfile).filter((profile) => profile !== null);
}

/** Before there were two modes, everyone had the advanced one. */
function readUiMode(value: unknown, isExistingUser: boolean): AppState["uiMode"] {
  if (value === "simple" || value === "advanced") return value;
  return isExistingUser ? "advanced" : "simple";
}

function readBounds(value: unknown): WindowBounds | null {
  if (!isRecord(value)) return null;
  const { x, y, width, height } = value;
  // Whole means complete here: fractions pass, but one missing figure or a text such as "800"
  // discards all four.
  const isWhole = [x, y, width, height].every(Number.isFinite);
  return isWhole ? ({ x, y, width, height } as WindowBounds) : null;
}

function readOnboardingLevel(value: unknown): number {
  // 2.5, -1 and "3" give 0, while 5000 gives 1000.
  const isLevel = typeof value === "number" && Number.isInteger(value) && value > 0;
  return isLevel ? Math.min(value, ONBOARDING_LEVEL_MAX) : 0;
}
