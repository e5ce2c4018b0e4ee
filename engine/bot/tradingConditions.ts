import type { AppConfig } from "#model/config/appConfig";
import { lowestEntryCents, mainConditions } from "#model/engine/idleReason";
import type { TradingCondition } from "#model/engine/tradingStatus";
import { amountOf, lessHighestFee } from "../money/dollars";
import { SMALLEST_ORDER } from "../money/exchangeOrder";
import { MINUTE_MS } from "../world/time";
import { hasReachedLimit } from "./lifetimeLimit";

/** What the main engine goes by when it asks itself whether it may enter another position. */
export interface TradingSituation {
  now: number;
  isLive: boolean;
  hasWallet: boolean;
  openCount: number;
  openedToday: number;
  /** Paid for open positions, and claimed by orders that rest. */
  exposureUsd: number;
  balanceUsd: number;
  /** Without what resting orders have claimed. */
  cashUsd: number;
  todayPnlUsd: number;
  /** The daily loss limit was reached today, whatever was won back since. */
  hasLostDay: boolean;
  lifetimePnlUsd: number;
  bankrollUsd: number;
}

type Check = (config: AppConfig, situation: TradingSituation) => string | null;
type Label = string | ((situation: TradingSituation) => string);

const weekdays = ["sun", "mon", "tue", "wed", "thu", "fri", "sat"];

/**
 * Each line of the diagnosis, short enough for two columns, with the reason why it blocks. Limits of the day and of a lifetime guard money, so
 * they only bind while money is sent: in Paper the engine keeps trading.
 */
const checks: [id: string, label: Label, check: Check][] = [
  ["engine", "Engine switched on", (c) => (c.enableTrading ? null : "the engine is paused")],
  [
    "wallet",
    (s) => (s.isLive || s.hasWallet ? "Wallet connected" : "No wallet needed"),
    (_, s) => (s.isLive && !s.hasWallet ? "connect a wallet, or switch to Paper" : null),
  ],
  ["hours", "Inside trading hours", (c, s) => (isInsideHours(c, s.now) ? null : "outside the weekly window")],
  ["categories", "A category allowed", mainConditions.categories],
  ["signals", "Signals let through", mainConditions.signals],
  [
    "openCap",
    "Room for a position",
    (c, s) =>
      s.openCount >= c.maxOpenPositions ? `${s.openCount} of ${c.maxOpenPositions} positions are open` : null,
  ],
  [
    "exposure",
    "Cash left to invest",
    (c, s) => {
      const leastUsd = amountOf(SMALLEST_ORDER, lowestEntryCents(c));
      if (readExposureRoomUsd(c, s) < leastUsd) return "the total exposure is at its limit";
      return readCashRoomUsd(c, s) < leastUsd ? "only the cash reserve is left" : null;
    },
  ],
  [
    "dailyCap",
    "Under daily positions",
    (c, s) =>
      s.isLive && !c.unlimitedDailyNewPositions && s.openedToday >= c.maxDailyNewPositions
        ? `${s.openedToday} of ${c.maxDailyNewPositions} positions were opened today`
        : null,
  ],
  [
    "dailyStop",
    "Inside daily limits",
    (c, s) => {
      if (!s.isLive) return null;
      if (s.hasLostDay) return "the daily loss limit was reached";
      return c.takeProfitOnDay > 0 && s.todayPnlUsd >= c.takeProfitOnDay
        ? "the daily take-profit was reached"
        : null;
    },
  ],
  [
    "lifetimeStop",
    "Under total loss limit",
    (c, { isLive, lifetimePnlUsd, bankrollUsd }) => {
      const limit = { usd: c.lifetimeLossLimitUsd, share: c.lifetimeLossLimitPct, bankrollUsd };
      return isLive && hasReachedLimit(lifetimePnlUsd, limit) ? "the lifetime loss limit was reached" : null;
    },
  ],
];

export function listTradingConditions(config: AppConfig, situation: TradingSituation): TradingCondition[] {
  return checks.map(([id, label, check]) => {
    const reason = check(config, situation);
    return {
      id,
      label: typeof label === "string" ? label : label(situation),
      state: reason === null ? "ok" : id === "engine" ? "off" : "blocked",
      reason,
    };
  });
}

/** What the next position may cost at most. */
export function readRoomUsd(config: AppConfig, situation: TradingSituation): number {
  const cashUsd = lessHighestFee(readCashRoomUsd(config, situation));
  return Math.max(0, Math.min(config.hardMaxPositionUsd, readExposureRoomUsd(config, situation), cashUsd));
}

function readExposureRoomUsd({ maxTotalExposureFraction }: AppConfig, situation: TradingSituation): number {
  return maxTotalExposureFraction * situation.balanceUsd - situation.exposureUsd;
}

/** In Paper no cash is spent. */
function readCashRoomUsd({ minCashReserveFraction }: AppConfig, situation: TradingSituation): number {
  const { isLive, cashUsd, balanceUsd } = situation;
  return isLive ? cashUsd - minCashReserveFraction * balanceUsd : Number.POSITIVE_INFINITY;
}

/** Whether new positions may be opened at this moment of the week. */
export function isInsideHours(config: AppConfig, now: number): boolean {
  if (!config.tradingHoursEnabled) return true;
  const local = new Date(now + config.tradingTimezoneOffsetMin * MINUTE_MS);
  const minute = local.getUTCHours() * 60 + local.getUTCMinutes();
  const start = readMinute(config.tradingHoursStart);
  const end = readMinute(config.tradingHoursEnd);
  const isOvernight = end < start;
  // After midnight an overnight window still belongs to the day on which it began.
  const beganYesterday = isOvernight && minute <= end;
  const day = weekdays[(local.getUTCDay() + (beganYesterday ? 6 : 0)) % 7] ?? "";
  const isOpen = isOvernight ? minute >= start || minute <= end : minute >= start && minute <= end;
  return isOpen && config.tradingDays.includes(day);
}

function readMinute(time: string): number {
  const [hours = 0, minutes = 0] = time.split(":").map(Number);
  return hours * 60 + minutes;
}
