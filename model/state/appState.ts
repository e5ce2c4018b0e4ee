import { type AppConfig, defaultConfig } from "../config/appConfig";
import type { StrategyProfile } from "../profiles/strategyProfile";
import { freezeDeep } from "../values/freezeDeep";

export type UiMode = "simple" | "advanced";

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
});
