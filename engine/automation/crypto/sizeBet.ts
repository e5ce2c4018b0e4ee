/*
 * Works out how many contracts the next bet buys and what they cost. The wanted number is a fixed
 * size or a share of the balance, scaled by the streak. The limits are applied last, so neither
 * the streak nor the raise to the smallest order can exceed them.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoSizing } from "#model/engine/crypto";
import type { Complete } from "#model/engine/maybe";
import { amountOf } from "../../money/dollars";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";

/** How the last settled bets went: 3 is three won in a row, -2 two lost. */
export type Streak = number;

/** What the next bet buys at this price; fewer contracts than the exchange takes means that it isn't placed. */
export function sizeBet(
  config: AppConfig,
  balanceUsd: number,
  priceCents: number,
  streak: Streak,
): Complete<CryptoSizing> {
  const {
    crypto15mSizingMode: mode,
    crypto15mBalancePct: balancePct,
    crypto15mMaxLossPct: maxLossPct,
  } = config;
  const streakMult = readStreakFactor(config, streak);
  // Floating point turns 0.29 * 100 into 28.999999999999996; the tiny addition keeps that at 29
  // when rounding down. The price must be above 0.
  const affordable = (usd: number) => Math.floor((usd * 100) / priceCents + 1e-9);
  const wanted = mode === "fixed" ? config.crypto15mOrderSize : affordable(balancePct * balanceUsd);
  const scaled = Math.floor(wanted * streakMult + 1e-9);
  const raised = config.crypto15mAutosizeToMinNotional ? Math.max(SMALLEST_ORDER, scaled) : scaled;
  const limits: [contracts: number, note: string][] = [
    [raised, ""],
    [affordable(balanceUsd), "Limited by your balance."],
  ];
  if (maxLossPct > 0)
    limits.push([affordable(maxLossPct * balanceUsd), "Limited by your largest loss per bet."]);
  // A tie keeps the earlier entry, so a size exactly at a limit carries no note. With $100, 50
  // cents and a loss share of 0.05, the limits are 200 and 10 contracts.
  const [contracts, note] = limits.reduce((tightest, limit) => (limit[0] < tightest[0] ? limit : tightest));
  return {
    mode,
    balancePct,
    maxLossPct,
    balanceUsd,
    estPriceCents: priceCents,
    estContracts: contracts,
    estCostUsd: amountOf(contracts, priceCents),
    streakMult,
    note,
  };
}

/** The price at which the settings usually buy, in cents. */
export function expectPriceCents(config: AppConfig): number {
  const {
    crypto15mEntryThreshold: floor,
    crypto15mEntryMax: cap,
    crypto15mDirectionMode: direction,
  } = config;
  // A floor of 0.8 and a cap of 0.9 give 85 cents, or 20 for a contrarian. A floor above the cap
  // counts as the cap.
  const fraction = direction === "contrarian" ? 1 - floor : (Math.min(floor, cap) + cap) / 2;
  return Math.min(99, Math.max(1, Math.round(fraction * 100)));
}

function readStreakFactor(config: AppConfig, streak: Streak): number {
  if (!config.crypto15mStreakSizing) return 1;
  const stepPct = streak < 0 ? config.crypto15mStreakLossPct : config.crypto15mStreakWinPct;
  // Steps compound: 50 % after two wins gives 1.5 ** 2 = 2.25. A streak of 0 gives 1.
  const factor = (1 + stepPct / 100) ** Math.abs(streak);
  return Math.min(config.crypto15mStreakMaxMult, Math.round(factor * 100) / 100);
}
