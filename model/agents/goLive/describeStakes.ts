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
    size: `${copySizingMode === "fixed" ? formatAmount(copyFixedUsd) : formatShare(copyBalancePct)} a copy`,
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
  const { crypto15mSizingMode, crypto15mOrderSize, crypto15mBalancePct, crypto15mStreakSizing } = config;
  const growth = crypto15mStreakSizing ? config.crypto15mStreakMaxMult : 1;
  const size =
    crypto15mSizingMode === "fixed"
      ? `${dropFloatError(crypto15mOrderSize * growth)} contracts`
      : formatShare(crypto15mBalancePct * growth);
  return `${size} a bet${crypto15mStreakSizing ? " at most" : ""}`;
}

function formatShare(fraction: number): string {
  return `${dropFloatError(fraction * 100)}% of your balance`;
}

/** $10, $12.50 */
function formatAmount(usd: number): string {
  return formatUsdAbs(usd).replace(".00", "");
}
