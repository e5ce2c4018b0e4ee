import type { AppConfig } from "../config/appConfig";

export type ProfileScope = "main" | "crypto" | "copy" | "perps";

/** A named copy of settings, applied to the engine that is its scope. */
export interface StrategyProfile {
  id: string;
  name: string;
  description?: string;
  scope: ProfileScope;
  createdAt: string;
  updatedAt: string;
  builtin?: boolean;
  /** A whole configuration; which keys apply is decided when the profile is applied. */
  config: AppConfig;
}

/** A preset of the main engine that ships with the application. */
export interface BuiltinStrategy {
  id: string;
  name: string;
  tagline: string;
  description: string;
  riskLabel: "experimental" | "aggressive";
  /** The measured result line shown with the preset. */
  measured: string;
  config: AppConfig;
}
