import type { AppConfig } from "#model/config/appConfig";
import { pickCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { isInsideHours, strategyOf } from "./entryDecision";

const causes: [reason: string, holds: (config: AppConfig, hourUtc: number) => boolean][] = [
  ["every coin is switched off", ({ crypto15mAssets }) => pickCoins(crypto15mAssets).length === 0],
  [
    "“Favorite ≥” is above “Skip above”, so no price fits",
    (config) =>
      strategyOf(config) === "favorite" && config.crypto15mEntryThreshold > config.crypto15mEntryMax,
  ],
  ["your custom rules are empty", (config) => config.crypto15mUseRules && config.crypto15mRules.length === 0],
  ["outside the trading hours", (config, hourUtc) => !isInsideHours(config, hourUtc)],
];

/** Why the settings let no window pass, whatever its prices, in words that follow "Enabled — ". */
export function findIdleReason({ config, now }: World): string | null {
  const hourUtc = new Date(now()).getUTCHours();
  return causes.find(([, holds]) => holds(config, hourUtc))?.[0] ?? null;
}
