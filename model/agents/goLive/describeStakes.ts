import type { AppConfig } from "../../config/appConfig";
import type { EngineName } from "../../engine/idleReason";
import { dropFloatError } from "../../values/dropFloatError";
import { formatUsdAbs } from "../../values/formatUsdAbs";

interface Stakes {
  size: string;
  /** What it holds at once at most. */
  most: string;
  /** With or without its minus sign; 0 where it never stops. */
  dailyLossUsd: number;
}

/** A pair of bets buys up to this many times as much of the side that the model prefers. */
const MOST_TILT = 3;

const stakes: Record<EngineName, (config: AppConfig) => Stakes> = {
  main: ({ hardMaxPositionUsd, maxOpenPositions, stopLossOnDay }) => ({
    size: `${formatAmount(hardMaxPositionUsd)} a trade at most`,
    most: `${maxOpenPositions} open`,
    dailyLossUsd: stopLossOnDay,
  }),
  crypto: (config) => ({
    size: describeBet(config),
    most: `${config.crypto15mMaxConcurrent} open`,
    dailyLossUsd: config.crypto15mDailyLossLimit,
  }),
  copy: ({ copySizingMode, copyBalancePct, copyFixedUsd, copyMaxConcurrent, copyDailyLossLimit }) => ({
    size: `${copySizingMode === "fixed" ? formatAmount(copyFixedUsd) : `${formatShare(copyBalancePct)} of your balance`} a copy`,
    most: `${copyMaxConcurrent} open`,
    dailyLossUsd: copyDailyLossLimit,
  }),
  perps: ({ perpsSizeUsd, perpsMaxInventoryUsd, perpsDailyLossLimit }) => ({
    size: `${formatAmount(perpsSizeUsd)} a quote`,
    most: `${formatAmount(perpsMaxInventoryUsd)} in a market`,
    dailyLossUsd: perpsDailyLossLimit,
  }),
  scripts: ({ scriptMaxContracts, scriptMaxOpen, scriptDailyLossUsd }) => ({
    size: `${scriptMaxContracts} contracts a trade at most`,
    most: `${scriptMaxOpen} open`,
    dailyLossUsd: scriptDailyLossUsd,
  }),
};

/** How much an engine may spend and lose: "5 contracts a bet, up to 2 open, stops for the day after losing $10". */
export function describeStakes(engine: EngineName, config: AppConfig): string {
  const { size, most, dailyLossUsd } = stakes[engine](config);
  const stop = dailyLossUsd
    ? `stops for the day after losing ${formatAmount(dailyLossUsd)}`
    : "no daily loss stop";
  return `${size}, up to ${most}, ${stop}`;
}

function describeBet(config: AppConfig): string {
  const { crypto15mOrderSize, crypto15mBalancePct, crypto15mStreakSizing } = config;
  const isFixed = config.crypto15mSizingMode === "fixed";
  const isPaired = config.crypto15mDirectionMode === "model" && config.crypto15mPairedMode;
  const growth = crypto15mStreakSizing ? config.crypto15mStreakMaxMult : 1;
  const sizeOf = (factor: number) =>
    isFixed ? dropFloatError(crypto15mOrderSize * factor) : formatShare(crypto15mBalancePct * factor);
  const size = `${crypto15mStreakSizing ? "up to " : ""}${sizeOf(growth)} ${isFixed ? "contracts" : "of your balance"}`;
  if (!isPaired) return `${size} a bet`;
  return `${size} on one side of a bet, up to ${sizeOf(growth * MOST_TILT)} on the other`;
}

/** Nothing can spend more than all of it. */
function formatShare(fraction: number): string {
  return `${Math.min(100, dropFloatError(fraction * 100))}%`;
}

/** $10, $12.50 */
function formatAmount(usd: number): string {
  return formatUsdAbs(usd).replace(".00", "");
}
