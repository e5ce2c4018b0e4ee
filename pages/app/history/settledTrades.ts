/*
 * Selects the trades that count as settled and condenses them, as a whole or per day. bucketByDay
 * runs summarizeTrades on each group, so a day follows the same rules for missing values and rates
 * as the total. Crypto trades have their own shorter summary, which judges a win by P&L and not by
 * a recorded outcome.
 */
import type { CryptoTradeRecord } from "#model/engine/crypto";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { asText } from "#model/values/asText";
import { groupBy } from "#model/values/groupBy";
import { isMissing, isPositive } from "#ui/kit/formatters";
import { firstTime } from "#ui/shell/store/listRules";
import { knownSumOf, percent, ratio, sumOf } from "./historyMath";

export type TradeSummary = ReturnType<typeof summarizeTrades>;

export interface DayBucket extends TradeSummary {
  /** The date as the engine wrote it. */
  day: string;
}

const DATE_LENGTH = "2026-01-31".length;

/** The bot's own real trades that were won or lost, newest first. Without a network, those of all networks. */
export function pickSettledTrades(positions: readonly BotPosition[], network: Maybe<string>): BotPosition[] {
  // The time is worked out once per trade before sorting, not in each comparison. Trades with
  // equal times keep their order, as sort is stable.
  return positions
    .filter(
      (position) =>
        position.resolved &&
        !isPaperPosition(position) &&
        position.signalSource !== "external" &&
        (!network || position.network === network) &&
        !isMissing(position.outcomeCorrect),
    )
    .map((trade) => ({ trade, time: firstTime(trade.resolvedAt, trade.lastUpdated, trade.createdAt) }))
    .sort((a, b) => b.time - a.time)
    .map(({ trade }) => trade);
}

export function summarizeTrades(trades: readonly BotPosition[]) {
  const wins = trades.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length;
  const losses = trades.filter(({ outcomeCorrect }) => outcomeCorrect === 0).length;
  const pnlUsd = knownSumOf(trades, ({ pnlUsd }) => pnlUsd);
  const costUsd = knownSumOf(trades, ({ costUsd }) => costUsd);
  // The average divides by all trades, also those without a cost, but the win rate only by those
  // with an outcome of 1 or 0.
  return {
    trades: trades.length,
    wins,
    losses,
    pnlUsd,
    costUsd,
    averageCostUsd: ratio(costUsd, trades.length),
    winRatePct: percent(wins, wins + losses),
    roiPct: percent(pnlUsd, costUsd),
  };
}

/** Oldest first. A trade without a date is in no bucket. */
export function bucketByDay(trades: readonly BotPosition[]): DayBucket[] {
  // Cutting the text keeps the date as written, with no shift to another time zone:
  // 2026-03-02T23:30:00-05:00 stays 2026-03-02.
  const days = groupBy(trades, ({ resolvedAt, lastUpdated }) =>
    asText(resolvedAt || lastUpdated).slice(0, DATE_LENGTH),
  );
  days.delete("");
  // Year-first dates sort correctly as text. Map keys are unique, so the comparison needs no case
  // for equal days.
  return [...days]
    .map(([day, trades]) => ({ day, ...summarizeTrades(trades) }))
    .sort((a, b) => (a.day < b.day ? -1 : 1));
}

/** A trade that gained nothing counts as a loss. */
export function summarizeCryptoTrades(trades: readonly CryptoTradeRecord[]) {
  const wins = trades.filter(({ pnlUsd }) => isPositive(pnlUsd)).length;
  return { wins, losses: trades.length - wins, pnlUsd: sumOf(trades, ({ pnlUsd }) => pnlUsd) };
}
