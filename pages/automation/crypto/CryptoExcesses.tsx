import type { AppConfig } from "#model/config/appConfig";
import { dropFloatError } from "#model/values/dropFloatError";
import { formatUsd } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useConfig } from "#ui/shell/store/useConfig";
import { quickStartBase } from "./quickStartPresets";

/**
 * For the question before the engine starts: not every page shows all of its settings. Reads them itself, as they may
 * change while the question is open.
 */
export function CryptoExcesses({ advice }: { advice?: string }) {
  const excesses = listExcesses(useConfig());
  if (excesses.length === 0) return null;
  return (
    <NoticeBox tone="warn">
      Your current settings {new Intl.ListFormat("en").format(excesses)}. {advice}
    </NoticeBox>
  );
}

/** Where the settings risk more than a quick start, in words that follow "Your current settings". */
function listExcesses(config: AppConfig): string[] {
  const stopUsd = Math.abs(config.crypto15mDailyLossLimit);
  const sizesByBalance = config.crypto15mSizingMode === "balance_pct";
  const { crypto15mOrderSize: contracts, crypto15mMaxConcurrent: trades } = config;
  const rows: [isExcess: boolean, text: string][] = [
    [stopUsd === 0, "have no daily breaker"],
    [
      stopUsd !== 0 && stopUsd !== Math.abs(quickStartBase.crypto15mDailyLossLimit),
      `stop after a daily loss of ${formatUsd(stopUsd)}`,
    ],
    [sizesByBalance, `spend ${dropFloatError(config.crypto15mBalancePct * 100)}% of your balance on a trade`],
    [!sizesByBalance && contracts > quickStartBase.crypto15mOrderSize, `buy ${contracts} contracts a trade`],
    [
      config.crypto15mStreakSizing,
      `buy up to ${config.crypto15mStreakMaxMult} times as much after wins or losses`,
    ],
    [config.crypto15mDirectionMode === "model" && config.crypto15mPairedMode, "buy both sides of a market"],
    [config.crypto15mDirectionMode === "contrarian", "bet against the favorite"],
    [config.crypto15mUseRules, "enter by your custom rules"],
    [trades > quickStartBase.crypto15mMaxConcurrent, `hold up to ${trades} trades at once`],
  ];
  return rows.flatMap(([isExcess, text]) => (isExcess ? text : []));
}
