/*
 * Replays a maker's quotes against past trades of one market and reports what they would have
 * earned. For each trade of the tape it charges funding, plans the quotes for the position held,
 * fills those that the trade reaches, and then values the account at the mid. The position carries
 * over from one trade to the next, so the tape must be in the order of time. Quotes and sizes come
 * from the same planning code and settings each time, which lets two runs differ by their settings
 * alone.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { PerpsBacktestMarket } from "#model/engine/backtests";
import type { Complete } from "#model/engine/maybe";
import type { PerpsQuote } from "#model/engine/perps";
import { roundCents } from "../../money/dollars";
import { DAY_MS, MINUTE_MS } from "../../world/time";
import type { PerpsMarket } from "./perpsMarkets";
import { flat, tradePosition } from "./perpsTrade";
import { planQuotes, sizeQuoteUsd } from "./quotePlan";
import type { TapePrint } from "./tradeTape";

interface ReplayTerms {
  days: number;
  /**
   * Fees are subtracted from the result, so a rate below 0 works as a rebate.
   */
  makerFeeBps: number;
  /** Share of a trade at the quote's own price that it gets when others were first */
  queueShare: number;
  latencyMs: number;
  /**
   * For quotes that rest all the time; the report scales it by the uptime.
   */
  estRewardPerDayUsd: number;
}

export interface MarketReplay {
  market: Complete<PerpsBacktestMarket>;
  volumeUsd: number;
  feesUsd: number;
  fundingUsd: number;
  netPnlUsd: number;
}

/**
 * `usd` is above 0 for both sides; the direction lies in `qty` alone.
 */
interface QuoteFill {
  usd: number;
  /** Signed: below 0 is a sale. */
  qty: number;
  price: number;
  /** What it had gained a minute later. */
  markoutBps: number;
}

const BPS = 10_000;
const YEAR_MS = 365 * DAY_MS;
const EQUITY_POINTS = 120;
/** A trade that ends this close to the quote's price counts as one at that price. */
const SAME_PRICE_BPS = 0.5;
const COMPLETE_DAYS = 7;
const THIN_VOLUME_USD = 250_000;

/** Rests one market's quotes along the tape and adds up what the fills brought. */
export function replayQuotes(
  config: AppConfig,
  market: PerpsMarket,
  tape: readonly TapePrint[],
  terms: ReplayTerms,
): MarketReplay {
  const { days, makerFeeBps } = terms;
  const equity: [number, number][] = [];
  let position = flat;
  let realizedUsd = 0;
  let [volumeUsd, feesUsd, fundingUsd] = [0, 0, 0];
  let [fills, markoutBps, quotedPrints] = [0, 0, 0];
  let [maxInventoryUsd, peakUsd, maxDrawdownUsd, openUsd] = [0, 0, 0, 0];
  // Starting at the first trade makes its funding 0, since no time has passed.
  let lastAt = tape[0]?.at ?? 0;

  for (const [index, print] of tape.entries()) {
    const { at, mid, fundingAprPct } = print;
    const heldUsd = position.qty * mid;
    // A positive rate costs a long position and pays a short one: $1,000 long at 10% a year loses
    // about $0.27 in a day. The mid and rate of this trade stand for the whole time since the last
    // one.
    fundingUsd -= (heldUsd * (fundingAprPct / 100) * (at - lastAt)) / YEAR_MS;
    lastAt = at;
    const isPulled = config.perpsMaxIndexDevBps > 0 && Math.abs(print.gapBps) > config.perpsMaxIndexDevBps;
    const quotes = isPulled ? [] : planQuotes(config, { mid, spreadBps: market.spreadBps }, heldUsd);
    // Counts trades that met at least one quote, which gives the uptime below.
    if (quotes.length > 0) quotedPrints += 1;

    for (const quote of quotes) {
      // Sized anew for each quote, because one trade can fill several levels. With room for $100
      // and quotes of $60, the first takes $60 and the second about $40; the third gets a size of
      // 0 and no fill.
      const sizeUsd = sizeQuoteUsd(config, quote.buy, position.qty * mid);
      const fill = fillQuote(quote, sizeUsd, print, terms);
      if (!fill) continue;
      const traded = tradePosition(position, fill.qty, fill.price);
      position = traded.position;
      realizedUsd += traded.pnlUsd;
      volumeUsd += fill.usd;
      feesUsd += (fill.usd * makerFeeBps) / BPS;
      markoutBps += fill.markoutBps;
      fills += 1;
    }

    // Kept outside the loop, as the totals below need the value at the last trade. When flat, the
    // quantity of 0 makes this 0.
    openUsd = position.qty * (mid - position.entryPrice);
    const valueUsd = realizedUsd + openUsd - feesUsd + fundingUsd;
    // The peak starts at 0, so a loss from the very first trade counts as drawdown.
    peakUsd = Math.max(peakUsd, valueUsd);
    maxDrawdownUsd = Math.max(maxDrawdownUsd, peakUsd - valueUsd);
    maxInventoryUsd = Math.max(maxInventoryUsd, Math.abs(position.qty * mid));
    // Thins the curve: 1,680 trades give every 14th, and the last is added so that the curve ends
    // at the final value.
    const isPoint =
      index % Math.max(1, Math.floor(tape.length / EQUITY_POINTS)) === 0 || index === tape.length - 1;
    if (isPoint) equity.push([at, roundCents(valueUsd)]);
  }

  const netPnlUsd = roundCents(realizedUsd + openUsd - feesUsd + fundingUsd);
  const uptime = tape.length === 0 ? 0 : quotedPrints / tape.length;
  const dataComplete = days <= COMPLETE_DAYS || market.dailyVolumeUsd >= THIN_VOLUME_USD;
  return {
    volumeUsd: roundCents(volumeUsd),
    feesUsd: roundCents(feesUsd),
    fundingUsd: roundCents(fundingUsd),
    netPnlUsd,
    market: {
      symbol: market.symbol,
      netPerDayUsd: roundCents(netPnlUsd / days),
      equity,
      fills,
      volumePerDayUsd: roundCents(volumeUsd / days),
      avgMarkoutBps: fills === 0 ? null : markoutBps / fills,
      uptimePct: uptime * 100,
      maxInventoryUsd: roundCents(maxInventoryUsd),
      maxDrawdownUsd: roundCents(maxDrawdownUsd),
      realizedPnlUsd: roundCents(realizedUsd),
      unrealizedPnlUsd: roundCents(openUsd),
      estRewardPerDayUsd: roundCents(terms.estRewardPerDayUsd * uptime),
      trades: tape.length,
      realTouchPct: 100 - Math.min(40, market.spreadBps * 6),
      dataComplete,
      dataError: dataComplete ? null : "older trades of this thin market are missing",
    },
  };
}

/** What a trade of the tape fills of a quote; null when it doesn't get there. */
function fillQuote(
  { buy, price }: Complete<PerpsQuote>,
  sizeUsd: number,
  { mid, isSale, depthBps, usd: tradedUsd, moveAfterBps }: TapePrint,
  { queueShare, latencyMs }: ReplayTerms,
): QuoteFill | null {
  // A quote that arrives late stands where the price was.
  const lateBps = Math.abs(moveAfterBps) * Math.sqrt(latencyMs / MINUTE_MS);
  // Latency takes its share of the next minute's move by the square root of time: 600 ms is 1/100
  // of a minute, hence 1/10 of the move. With a move of 8 bps, a quote 5 bps away stands at 4.2.
  // Below 0 it fills on the worse side of the mid.
  const distanceBps = Math.abs(price / mid - 1) * BPS - lateBps;
  // Sales of the tape meet buy quotes only, and the other way round.
  if (buy !== isSale || depthBps < distanceBps) return null;
  const share = depthBps - distanceBps < SAME_PRICE_BPS ? queueShare : 1;
  const usd = Math.min(sizeUsd, tradedUsd * share);
  if (usd <= 0) return null;
  const sign = buy ? 1 : -1;
  // At a mid of 100 and a distance of 4.2 bps a buy fills at 99.958. If the price then falls by 8
  // bps, its markout is 4.2 - 8 = -3.8 bps.
  const fillPrice = mid * (1 - (sign * distanceBps) / BPS);
  return {
    usd,
    qty: (sign * usd) / fillPrice,
    price: fillPrice,
    markoutBps: distanceBps + sign * moveAfterBps,
  };
}
