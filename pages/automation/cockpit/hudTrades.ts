/*
 * Turns crypto records and bot positions into one shape, so that settled fills and open rows can
 * be shown in common lists. Each source has its own describing function for label, side, entry and
 * result; the two list functions add what fills or open rows need on top.
 */
import type { CryptoPositionRecord } from "#model/engine/crypto";
import { isHeldPosition, isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { asText } from "#model/values/asText";
import { isMissing, missingMark } from "#ui/kit/formatters";

interface HudTrade {
  label: string;
  side: string;
  /** Cents */
  entry: Maybe<number>;
  /** Dollars */
  pnl: Maybe<number>;
}

export interface HudFill extends HudTrade {
  /** When it settled, in milliseconds since the epoch */
  t: number;
  /** Whether it won */
  w: boolean;
  /** No money was at stake. */
  isPaper: boolean;
}

export interface HudOpenRow extends HudTrade {
  key: string;
  /** Contracts */
  size: Maybe<number>;
}

type Position = CryptoPositionRecord | BotPosition;

/**
 * Also the number that listFills keeps from the newest end.
 */
export const MAX_FILLS = 10;

/** The newest settled trades of the crypto engine and the bot together, oldest first. */
export function listFills(
  recent: CryptoPositionRecord[],
  positions: BotPosition[],
  interval: string,
): HudFill[] {
  const fills = [
    ...recent.filter(isSettled).map((entry) => toFill(entry, describeCryptoTrade(entry, interval))),
    ...positions.filter(isSettled).map((position) => toFill(position, describeBotTrade(position, 14))),
  ];
  // Sorting comes before the cut, since the inputs are joined by source and not by time.
  return fills.sort((a, b) => a.t - b.t).slice(-MAX_FILLS);
}

export function listOpenRows(
  open: CryptoPositionRecord[],
  positions: BotPosition[],
  interval: string,
): HudOpenRow[] {
  // The size uses || so that 0 filled contracts show the target instead. The prefix in the key
  // separates equal ids of the two sources.
  const cryptoRows = open.map((entry) => ({
    ...describeCryptoTrade(entry, isPaperPosition(entry) ? `${interval} (paper)` : interval),
    key: `c${entry.id}`,
    size: entry.filledContracts || entry.targetContracts,
  }));
  // The live result has to follow the spread, or the booked pnlUsd would stay in the row.
  const botRows = positions.filter(isHeldPosition).map((position) => ({
    ...describeBotTrade(position, 12),
    key: `m${position.id}`,
    size: position.filledContracts,
    pnl: position.livePnlUsd,
  }));
  return [...cryptoRows, ...botRows];
}

/**
 * Resolved isn't enough: without an outcome a trade would pass for a loss in toFill.
 */
function isSettled({ resolved, outcomeCorrect }: Position): boolean {
  return resolved && !isMissing(outcomeCorrect);
}

function toFill(position: Position, trade: HudTrade): HudFill {
  // Without a settling time the creation time counts. An unreadable date becomes 0, which sorts as
  // the oldest and is cut first.
  const { resolvedAt, createdAt, outcomeCorrect } = position;
  return {
    ...trade,
    isPaper: isPaperPosition(position),
    side: trade.side.toUpperCase(),
    t: Date.parse(resolvedAt || createdAt) || 0,
    w: outcomeCorrect === 1,
  };
}

/**
 * The average price paid goes before the limit, which stands in until there is one.
 */
function describeCryptoTrade(entry: CryptoPositionRecord, interval: string): HudTrade {
  return {
    label: `${asText(entry.asset)} ${interval}`,
    side: asText(entry.side || entry.direction),
    entry: entry.avgEntryCents ?? entry.entryLimitCents,
    pnl: entry.pnlUsd,
  };
}

function describeBotTrade(position: BotPosition, labelLength: number): HudTrade {
  return {
    label: asText(position.ticker || position.title).slice(0, labelLength) || missingMark,
    side: asText(position.direction),
    entry: position.avgFillPriceCents ?? position.limitPriceCents,
    pnl: position.pnlUsd,
  };
}
