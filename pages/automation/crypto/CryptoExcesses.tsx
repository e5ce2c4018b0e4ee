/*
 * Turns the current settings into short phrases, one for each way they go beyond a quick start,
 * and hands them to a notice together with optional advice. The component takes the config from a
 * store hook when it renders; a plain function then pairs conditions with texts and keeps the
 * texts whose condition holds. The texts are built for dropped rows too, so each must be
 * computable whatever its condition says.
 */
import type { AppConfig } from "#model/config/appConfig";
import { dropFloatError } from "#model/values/dropFloatError";
import { formatCentsExact, formatUsd } from "#ui/kit/formatters";
import { useConfig } from "#ui/shell/store/useConfig";
import { ExcessNotice } from "../widgets/ExcessNotice";
import { quickStartBase } from "./quickStartPresets";

/** Reads the settings itself: they may change while the question is open. */
export function CryptoExcesses({ advice }: { advice?: string }) {
  return <ExcessNotice excesses={listExcesses(useConfig())} advice={advice} />;
}

/** Where the settings risk more than a quick start, in words that follow "Your current settings". */
function listExcesses(config: AppConfig): string[] {
  // The limit is held as a negative number (the base has -10), so the sign is dropped here and
  // again for the base below: -25 is compared and shown as 25. A 0 means no breaker and gets its
  // own phrase, which is why the next row excludes it.
  const stopUsd = Math.abs(config.crypto15mDailyLossLimit);
  // Sizing by balance is listed at any percentage, a contract count only above the base's 5 and
  // only without balance sizing, so at most one of the two phrases shows.
  const sizesByBalance = config.crypto15mSizingMode === "balance_pct";
  const { crypto15mOrderSize: contracts, crypto15mMaxConcurrent: trades } = config;
  const rows: [isExcess: boolean, text: string][] = [
    [stopUsd === 0, "have no daily breaker"],
    [
      stopUsd !== 0 && stopUsd !== Math.abs(quickStartBase.crypto15mDailyLossLimit),
      `stop after a daily loss of ${formatUsd(stopUsd)}`,
    ],
    [sizesByBalance, `spend ${formatShare(config.crypto15mBalancePct)} of your balance on a trade`],
    [!sizesByBalance && contracts > quickStartBase.crypto15mOrderSize, `buy ${contracts} contracts a trade`],
    [
      config.crypto15mStreakSizing,
      `buy up to ${config.crypto15mStreakMaxMult} times as much after wins or losses`,
    ],
    [config.crypto15mDirectionMode === "model" && config.crypto15mPairedMode, "buy both sides of a market"],
    [config.crypto15mDirectionMode === "contrarian", "bet against the favorite"],
    [config.crypto15mDirectionMode === "model", "bet by the model"],
    [config.crypto15mUseRules, "enter by your custom rules"],
    [
      config.crypto15mEntryMax > quickStartBase.crypto15mEntryMax,
      `pay up to ${formatCentsExact(config.crypto15mEntryMax * 100)} a contract`,
    ],
    [
      config.crypto15mExitThreshold > 0,
      `sell at ${formatCentsExact(config.crypto15mExitThreshold * 100)} or less`,
    ],
    [config.crypto15mStopLossPct > 0, `sell at a loss of ${formatShare(config.crypto15mStopLossPct)}`],
    [config.crypto15mTakeProfit > 0, `sell at ${formatCentsExact(config.crypto15mTakeProfit * 100)} or more`],
    [config.crypto15mTakeProfitPct > 0, `sell at a gain of ${formatShare(config.crypto15mTakeProfitPct)}`],
    [config.crypto15mSellIntoStrength, `offer each bet for ${config.crypto15mSellStrengthCents}¢`],
    [
      config.crypto15mLifetimeLossLimitPct === 0 && config.crypto15mLifetimeLossLimitUsd === 0,
      "have no lifetime loss limit",
    ],
    [trades > quickStartBase.crypto15mMaxConcurrent, `hold up to ${trades} trades at once`],
  ];
  // An empty array adds nothing to the result and a text adds itself, so the phrases keep the
  // order of the table.
  return rows.flatMap(([isExcess, text]) => (isExcess ? text : []));
}

function formatShare(fraction: number): string {
  // 0.07 * 100 gives 7.000000000000001 in floating point, so the product is cleaned before it
  // becomes text.
  return `${dropFloatError(fraction * 100)}%`;
}
