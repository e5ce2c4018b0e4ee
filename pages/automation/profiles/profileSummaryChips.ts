/*
 * Condenses the config of a saved profile into three short label and value pairs for a card. The
 * scope picks a builder from a table, and that builder reads just the settings of its own engine.
 * Fractions are turned into cents or percent on the way, while the config itself stays untouched.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { ConfigWord } from "#model/config/configWords";
import type { ProfileScope, StrategyProfile } from "#model/profiles/strategyProfile";
import { dropFloatError } from "#model/values/dropFloatError";
import type { SnapshotFigure } from "../widgets/SnapshotCard";

/**
 * Typed by the config's own words, so a new direction mode does not compile until it has a short
 * form here.
 */
const directionWords: Record<ConfigWord<"crypto15mDirectionMode">, string> = {
  favorite: "fav",
  contrarian: "fade",
  model: "model",
};

const chipsByScope: Record<ProfileScope, (config: AppConfig) => SnapshotFigure[]> = {
  main: (config) => [
    { label: "env", value: config.network },
    { label: "cap", value: `$${config.hardMaxPositionUsd}` },
    { label: "open", value: config.maxOpenPositions },
  ],
  // The threshold is a fraction of a dollar, rounded to whole cents for the chip: 0.856 reads as
  // 86¢.
  crypto: (config) => [
    { label: "dir", value: directionWords[config.crypto15mDirectionMode] },
    { label: "fav≥", value: `${Math.round(config.crypto15mEntryThreshold * 100)}¢` },
    {
      label: "size",
      value:
        config.crypto15mSizingMode === "fixed"
          ? config.crypto15mOrderSize
          : describeShare(config.crypto15mBalancePct),
    },
  ],
  copy: (config) => [
    { label: "wallets", value: config.copyWallets.length },
    {
      label: "sizing",
      value:
        config.copySizingMode === "fixed"
          ? `fixed $${config.copyFixedUsd}`
          : describeShare(config.copyBalancePct),
    },
    { label: "max", value: config.copyMaxConcurrent },
  ],
  perps: (config) => [
    { label: "markets", value: describePerpsMarkets(config) },
    { label: "dist", value: `${config.perpsQuoteBps} bps` },
    { label: "size", value: `$${config.perpsSizeUsd}` },
  ],
};

/** The three settings that tell the profiles of one engine apart. The host has filled in what a file left out. */
export function profileSummaryChips({ scope, config }: StrategyProfile): SnapshotFigure[] {
  return chipsByScope[scope](config);
}

/**
 * Multiplying can leave binary noise, as 0.07 * 100 gives 7.000000000000001, hence the detour
 * through dropFloatError.
 */
function describeShare(fraction: number): string {
  return `${dropFloatError(fraction * 100)}% of balance`;
}

/**
 * Three hand-picked markets read "3 picked"; in other modes a count of 5 reads as the mode
 * followed by "×5".
 */
function describePerpsMarkets({ perpsSelectMode, perpsMarkets, perpsMarketCount }: AppConfig): string {
  return perpsSelectMode === "manual"
    ? `${perpsMarkets.length} picked`
    : `${perpsSelectMode} ×${perpsMarketCount}`;
}
