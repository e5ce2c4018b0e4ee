import type { AppConfig } from "#model/config/appConfig";
import type { ProfileScope, StrategyProfile } from "#model/profiles/strategyProfile";
import type { SnapshotFigure } from "../widgets/SnapshotCard";

const chipsByScope: Record<ProfileScope, (config: AppConfig) => SnapshotFigure[]> = {
  main: (config) => [
    { label: "env", value: config.network },
    { label: "cap", value: `$${config.hardMaxPositionUsd}` },
    { label: "open", value: config.maxOpenPositions },
  ],
  crypto: (config) => [
    { label: "dir", value: config.crypto15mDirectionMode === "contrarian" ? "fade" : "fav" },
    { label: "fav≥", value: `${Math.round(config.crypto15mEntryThreshold * 100)}¢` },
    { label: "size", value: config.crypto15mOrderSize },
  ],
  copy: (config) => [
    { label: "wallets", value: config.copyWallets.length },
    { label: "sizing", value: config.copySizingMode },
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

function describePerpsMarkets({ perpsSelectMode, perpsMarkets, perpsMarketCount }: AppConfig): string {
  return perpsSelectMode === "manual"
    ? `${perpsMarkets.length} picked`
    : `${perpsSelectMode} ×${perpsMarketCount}`;
}
