import { defaultConfig } from "#model/config/appConfig";
import type { CryptoExitReason } from "#model/engine/crypto";
import { practiceCoins } from "../../markets/coinPrices";
import { amountOf, roundCents, takerFeeUsd } from "../../money/dollars";
import type { MoneyAccount } from "../../money/ledger";
import { RandomSource } from "../../world/randomSource";
import { DAY_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { type CryptoBet, draftBet, dropBet, fillBet, sellBet, settleBet } from "./cryptoBet";
import { findExit } from "./exitRules";
import { contractSides, oppositeOf, WindowReading } from "./windowReading";

type PastFill = Parameters<MoneyAccount["importPast"]>[0][number];

/** How a past bet was entered, and what ended it where that is settled beforehand. */
interface PastPlan {
  strategy?: "sniper" | "contrarian";
  /** Ended the bet before anything was bought. */
  dropped?: CryptoExitReason;
  /** Sold as soon as it is as good as won. */
  takesProfit?: true;
  /** Only a window in which the favorite falls will do. */
  isStopped?: true;
  isReconciled?: true;
}

const BETS_PER_DAY = 10;
const MAX_TRIES = 60;
/** How often a past bet was looked at for a reason to sell. */
const CHECK_EVERY_MS = 15_000;
const FAVORITE_CENTS = [80, 97] as const;
const SIZES = [5, 10, 10, 20];

const profitTaking = { ...defaultConfig, crypto15mTakeProfit: 0.99 };

/** Past bets follow these plans in turn, so that any twenty in a row show all that can happen to one. */
const plans: PastPlan[] = [
  {},
  { strategy: "sniper" },
  { dropped: "above_cap" },
  {},
  { isStopped: true },
  { strategy: "sniper" },
  { dropped: "no_liquidity" },
  { takesProfit: true },
  { strategy: "contrarian" },
  { dropped: "favorite_flipped" },
  {},
  { isReconciled: true },
  { strategy: "sniper" },
  { dropped: "unfilled_expired" },
  {},
  { dropped: "paper_pulled" },
  { strategy: "sniper" },
  { takesProfit: true },
  { dropped: "paper_removed" },
  {},
];

/** A month of bets on the 15-minute windows, with the money that they moved. */
export function writeCryptoPast(world: World): void {
  const { from, to } = world.past;
  const random = new RandomSource(world.seed ^ 0xc15);
  const count = Math.floor(((to - from) / DAY_MS) * BETS_PER_DAY);
  const trades = Array.from({ length: count }, (_, index) => {
    const moment = from + ((index + random.fraction()) / count) * (to - from - 30 * MINUTE_MS);
    return drawTrade(world, random, moment, plans[index % plans.length] ?? {});
  }).filter((trade) => trade !== null);
  world.part(createBetStore).importPast(trades.map(({ bet }) => bet));
  world.ledger.account("wallet").importPast(trades.flatMap(({ fills }) => fills));
}

/** Looks from this moment on for a window that suits the plan. */
function drawTrade(world: World, random: RandomSource, moment: number, plan: PastPlan) {
  for (let attempt = 0; attempt < MAX_TRIES; attempt += 1) {
    const coin = random.pick(practiceCoins);
    const market = world.markets.cryptoWindow(coin, "15m", moment);
    const at = market.closesAt - Math.round(random.between(1, 7) * MINUTE_MS);
    const reading = new WindowReading(world.markets, defaultConfig, coin, market, at);
    const favoriteCents = reading.quote(reading.favorite).askCents;
    if (favoriteCents < FAVORITE_CENTS[0] || favoriteCents > FAVORITE_CENTS[1]) continue;
    const winner = world.markets.outcome(market, market.closesAt);
    if (plan.isStopped && winner === contractSides[reading.favorite]) continue;
    return placePast(world, reading, random.pick(SIZES), plan);
  }
  return null;
}

function placePast(world: World, reading: WindowReading, size: number, plan: PastPlan) {
  const { market, at, favorite } = reading;
  const { strategy = null, dropped } = plan;
  const side = strategy === "contrarian" ? oppositeOf(favorite) : favorite;
  const priceCents = reading.quote(side).askCents;
  const fills: PastFill[] = [];
  const trade = (moment: number, action: "buy" | "sell", cents: number) => {
    const feeUsd = takerFeeUsd(size, cents);
    const { conditionId } = market;
    const fill = { conditionId, side: contractSides[side], action, size, priceCents: cents, feeUsd };
    fills.push({ ...fill, at: moment, orderId: null, origin: "crypto15m" });
    return feeUsd;
  };

  const isSimulated = dropped === "paper_removed";
  const bet = { side, strategy, isSimulated, entryLimitCents: Math.round(priceCents), targetContracts: size };
  const sent: CryptoBet = { ...draftBet(reading, bet), id: 0 };
  if (dropped) {
    const endsAt = dropped === "unfilled_expired" ? market.closesAt : at + 2000;
    return { bet: dropBet(sent, endsAt, dropped), fills };
  }

  const held = fillBet(sent, size, priceCents, trade(at, "buy", priceCents));
  const config = plan.takesProfit ? profitTaking : defaultConfig;
  for (let moment = at + CHECK_EVERY_MS; moment < market.closesAt; moment += CHECK_EVERY_MS) {
    const { bidCents } = reading.quoteAt(side, moment);
    const reason = findExit(config, { entryCents: priceCents, bidCents });
    if (!reason) continue;
    const proceedsUsd = roundCents(amountOf(size, bidCents) - trade(moment, "sell", bidCents));
    return { bet: sellBet(held, { at: moment, size, proceedsUsd, reason }), fills };
  }
  const foundAt = plan.isReconciled ? market.closesAt + DAY_MS : market.closesAt;
  return { bet: settleBet(held, market, world.markets, foundAt), fills };
}
