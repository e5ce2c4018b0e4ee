import type { AppConfig } from "#model/config/appConfig";
import { pickCoins } from "../../markets/coinPrices";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { isInsideHours, strategyOf } from "./entryDecision";
import { sizeBet } from "./sizeBet";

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
export function findIdleReason(world: World): string | null {
  const hourUtc = new Date(world.now()).getUTCHours();
  const cause = causes.find(([, holds]) => holds(world.config, hourUtc));
  if (cause) return cause[0];
  return largestBet(world) < SMALLEST_ORDER
    ? `a bet is below the exchange's minimum of ${SMALLEST_ORDER} contracts`
    : null;
}

/** In contracts, at the lowest price that the settings may pay. */
function largestBet(world: World): number {
  const { config, exchange } = world;
  const hasFloor = strategyOf(config) === "favorite" && !config.crypto15mUseRules;
  const priceCents = hasFloor ? Math.max(1, config.crypto15mEntryThreshold * 100) : 1;
  const streak = world.part(createBetStore).streak();
  return sizeBet(config, exchange.freeCashUsd("wallet"), priceCents, streak).estContracts;
}
