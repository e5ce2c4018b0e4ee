import { type AppConfig, defaultConfig } from "../config/appConfig";
import type { StrategyProfile } from "../profiles/strategyProfile";
import { freezeDeep } from "../values/freezeDeep";

export type UiMode = "simple" | "advanced";

/**
 * The trading engine that started last. `realMovedToPaper` is a real one that found the account Live after practice;
 * it stays until the user chooses the account's mode again.
 */
export type LastEngine = "practice" | "real" | "realMovedToPaper";

export interface WindowBounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Everything the application remembers, in the order in which it is written. */
export interface AppState {
  config: AppConfig;
  activeProfileId: string | null;
  activeCryptoProfileId: string | null;
  activeCopyProfileId: string | null;
  activePerpsProfileId: string | null;
  customProfiles: StrategyProfile[];
  startMinimized: boolean;
  startWithWindows: boolean;
  enableDiscordRpc: boolean;
  acceptedDisclaimer: boolean;
  uiMode: UiMode;
  windowBounds: WindowBounds | null;
  /** The highest onboarding level seen, 0 to 1000: a level, never a count. */
  onboardingSeen: number;
  /** Null in the settings of versions that didn't remember it. */
  lastEngine: LastEngine | null;
}

export const defaultAppState: Readonly<AppState> = freezeDeep({
  config: defaultConfig,
  activeProfileId: null,
  activeCryptoProfileId: null,
  activeCopyProfileId: null,
  activePerpsProfileId: null,
  customProfiles: [],
  startMinimized: false,
  startWithWindows: false,
  enableDiscordRpc: true,
  acceptedDisclaimer: false,
  uiMode: "simple",
  windowBounds: null,
  onboardingSeen: 0,
  lastEngine: null,
});
