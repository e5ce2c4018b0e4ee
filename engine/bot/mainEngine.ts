/*
 * Turns new signals into positions, and later withdraws or closes them when settings or limits
 * demand it. Each second it takes the feed's new signals, plans an order for each from the
 * account's present situation, and either opens a position or notes why not. The same planning is
 * handed along with the position, so that its order can be checked again later. Slower checks take
 * profits and flatten after a daily stop. The notes on the last signals feed the status and are
 * dropped when the settings change or records are deleted.
 */
import type { TradingStatus } from "#model/engine/tradingStatus";
import type { Market } from "../markets/market";
import { amountOf, sumUsd } from "../money/dollars";
import { unfilledSize } from "../money/exchangeOrder";
import type { World } from "../world/world";
import { createDailyStops } from "./dailyStops";
import type { OrderPlan } from "./draftPosition";
import { capLimit, findSkipReason, type Offer } from "./entryGates";
import { readBankrollUsd } from "./lifetimeLimit";
import { findPaceReason } from "./livePace";
import { holdsContracts, isUnsettled, type PositionRecord } from "./positionRecord";
import { createSignalFeed } from "./signalFeed";
import type { Signal } from "./signals";
import { planEntry } from "./sizePosition";
import { listTradingConditions, readRoomUsd, type TradingSituation } from "./tradingConditions";

const CHECK_EVERY_MS = 1000;
const EXITS_EVERY_MS = 5000;
const OPENING_ENTRIES = 3;
/** The conditions that also take back what rests on the book. */
const HALTS = ["hours", "dailyStop", "lifetimeStop"];
/** "Last scan" covers this many signals. */
const SCANNED_SIGNALS = 20;

/** The whale and momentum trader. */
export function createMainEngine(world: World) {
  const feed = world.part(createSignalFeed);
  /** Why each of the last signals was skipped, by the settings as they are; null for one that was traded. */
  let decisions: (string | null)[] = [];
  // Marks the start of this session, so entries from an earlier one don't count towards the
  // opening ones.
  const startedAt = world.now();

  /** The order as the settings allow it at this moment, or why they don't. `positionId` is its own, once it has one. */
  function planOrder(signal: Signal, positionId?: number): OrderPlan | string {
    const { config } = world;
    const { market, side, edgePts } = signal;
    // Leaves out the order's own position; otherwise a second check would count it against the
    // limits on open positions, daily entries and its event.
    const situation = readSituation(positionId);
    const blocked = listTradingConditions(config, situation).find(({ state }) => state !== "ok");
    if (blocked) return blocked.reason ?? blocked.label;
    // The room left under the limits replaces the cap on a single position, so the size can't
    // exceed either.
    const mostUsd = readRoomUsd(config, situation);
    const quote = world.markets.quote(market, side);
    const wanted = planEntry(
      { ...config, hardMaxPositionUsd: mostUsd },
      edgePts,
      quote,
      situation.balanceUsd,
    );
    // The gates judge the price that the order would pay first: with an ask of 30¢ and a limit of
    // 32¢ that is 30¢, while a limit of 29¢ below the ask counts as 29¢.
    const offered = { ...signal, priceCents: Math.min(quote.askCents, wanted.limitCents) };
    const shut = findSkipReason(offered, config);
    if (shut) return shut;
    const heldInEvent = listOpen(positionId).filter(({ eventTicker }) => eventTicker === market.eventSlug);
    if (heldInEvent.length >= config.maxPositionsPerEvent) return "already in this event";
    if (wanted.contracts === 0) return "below the smallest order";
    // The limit may allow more than the gates do. With an ask of 60¢, a limit of 64¢ and a highest
    // entry price of 62¢, it comes down to 62¢; the number of contracts stays as planned.
    return { ...wanted, limitCents: capLimit(offered, config, wanted.limitCents), mostUsd };
  }

  /** The order for a new signal, or why it is skipped. */
  function decide(signal: Signal): OrderPlan | string {
    // The pace is judged here and not in planOrder, so a later check of the same order isn't held
    // up by the pause that its own entry began.
    const order = planOrder(signal);
    if (typeof order === "string" || world.config.accountMode !== "live") return order;
    const own = listOwn().filter(isSinceFirstStart);
    // With no entry so far, the empty date parses to NaN. No comparison with NaN is true, so the
    // pause doesn't apply.
    const day = {
      waitedMs: isOpening()
        ? Number.POSITIVE_INFINITY
        : world.now() - Date.parse(own.at(-1)?.createdAt ?? ""),
      pnlUsd: readTodayPnlUsd(),
      open: own.filter(isUnsettled),
    };
    return findPaceReason(world, day, signal, order) ?? order;
  }

  function enter(signal: Signal, order: OrderPlan): void {
    const { id: signalId, market, side, source, edgePts, confidence } = signal;
    // An order at the mid price is meant to wait on the book. The other styles take what they can
    // get at once and drop the rest.
    const orderType = world.config.orderStyle === "limit_mid" ? "GTC" : "FAK";
    const request = { source, market, side, signalId, edgePts, confidence, orderType } as const;
    world.positions.open({ ...request, ...order, plan: (positionId) => planOrder(signal, positionId) });
  }

  /** The invented past uses up none of the day's limits. */
  const isSinceFirstStart = ({ createdAt }: PositionRecord) => Date.parse(createdAt) >= world.past.to;
  const listOwn = (exceptId?: number) =>
    world.positions.listCurrent("whale", "momentum").filter(({ id }) => id !== exceptId);
  const listOpen = (exceptId?: number) => listOwn(exceptId).filter(isUnsettled);

  const listResting = () =>
    world.exchange.working("wallet").filter(({ origin, action }) => origin === "main" && action === "buy");

  function countOpenedToday(exceptId?: number): number {
    // The first ten characters of an ISO time are the UTC date, so the count starts again at
    // midnight UTC.
    const today = world.nowIso().slice(0, 10);
    const isOfToday = ({ createdAt }: PositionRecord) => createdAt.startsWith(today);
    return listOwn(exceptId).filter((position) => isOfToday(position) && isSinceFirstStart(position)).length;
  }

  /** A session in Live begins with some quick entries, so that its views have something to show. */
  function isOpening(): boolean {
    const entries = listOwn().filter(({ createdAt }) => Date.parse(createdAt) >= startedAt);
    // A blocked condition ends the opening early, even before its three entries are made.
    const conditions = listTradingConditions(world.config, readSituation());
    return (
      world.config.accountMode === "live" &&
      entries.length < OPENING_ENTRIES &&
      conditions.every(({ state }) => state === "ok")
    );
  }

  /** Without the position of that id. */
  function readSituation(exceptId?: number): TradingSituation {
    const { config } = world;
    const wallet = world.ledger.account("wallet").totals();
    const open = listOpen(exceptId);
    // Exposure includes money that is only promised: a resting order with 60 contracts unfilled at
    // 50¢ adds $30 to the cost of the open positions.
    return {
      now: world.now(),
      isLive: config.accountMode === "live",
      hasWallet: world.wallet.isConnected(),
      openCount: open.length,
      openedToday: countOpenedToday(exceptId),
      exposureUsd:
        sumUsd(open, ({ costUsd }) => costUsd) +
        sumUsd(listResting(), (order) => amountOf(unfilledSize(order), order.priceCents)),
      balanceUsd: wallet.totalUsd,
      cashUsd: world.exchange.freeCashUsd("wallet"),
      todayPnlUsd: readTodayPnlUsd(),
      hasLostDay: hasLostDay(),
      lifetimePnlUsd: readLifetimePnlUsd(),
      bankrollUsd: readBankrollUsd(world),
    };
  }

  function readTodayPnlUsd(): number {
    const settled = world.positions
      .settledToday()
      .filter(({ signalSource }) => signalSource === "whale" || signalSource === "momentum");
    return sumUsd(settled.filter(isSinceFirstStart), ({ pnlUsd }) => pnlUsd);
  }

  /** Of the whole wallet, or of the engine alone where others have won back what it lost. */
  function readLifetimePnlUsd(): number {
    const { positions, ledger } = world;
    // With the wallet at +$20 and the engine at -$80, the result is -$80, so gains from elsewhere
    // can't hide the engine's losses from its lifetime limit.
    return Math.min(ledger.account("wallet").lifetimePnlUsd(), positions.lifetimePnlUsd("main"));
  }

  function hasLostDay(): boolean {
    const { accountMode, stopLossOnDay, flattenOnDailyStop } = world.config;
    // Paper has no daily stop of this kind, whatever its result.
    if (accountMode !== "live") return false;
    const stops = world.part(createDailyStops);
    // The limit is a negative number, and 0 or more switches it off. At -50, a result of exactly
    // -50 reaches it.
    const isReached = stopLossOnDay < 0 && readTodayPnlUsd() <= stopLossOnDay;
    // Switched on later, it waits for the next time that the limit trips.
    if (isReached && !stops.holds("stopLossOnDay", false))
      stops.holds("flattenOnDailyStop", flattenOnDailyStop);
    // Must come after the check above, which asks whether the stop already held before this
    // moment. In the other order, the flatten setting would not be passed on when the limit trips.
    return stops.holds("stopLossOnDay", isReached);
  }

  /** Whether the hours or a limit keep out every entry, also one that rests. */
  function isHalted(): boolean {
    const conditions = listTradingConditions(world.config, readSituation());
    // Conditions outside HALTS, such as a full count of open positions, stop new entries but leave
    // resting ones alone.
    return conditions.some(({ id, state }) => HALTS.includes(id) && state !== "ok");
  }

  world.upkeep(CHECK_EVERY_MS, () => {
    // The day's stop trips also at a moment at which nothing rests.
    if (hasLostDay() || (listResting().length > 0 && isHalted())) world.positions.withdrawEntries("main");
  });
  world.onDelete(() => {
    decisions = [];
    return {};
  });
  world.onConfig((config) => {
    // The old reasons were judged by settings that no longer apply.
    decisions = [];
    // Each resting entry goes through the gates again at its own price and is cancelled if the new
    // settings would skip it. One whose position or market can't be found stays as it is.
    for (const { id, conditionId, priceCents } of listResting()) {
      const position = listOpen().find(({ orderId }) => orderId === id);
      const market = world.markets.find(conditionId);
      if (position && market && findSkipReason(readOffer(position, market, priceCents), config))
        world.exchange.cancel(id);
    }
  });
  world.every(CHECK_EVERY_MS, () => {
    const suits = (signal: Signal) => typeof decide(signal) !== "string";
    // During the opening, a signal may be exchanged for one that would be traded; the test runs
    // the full decision, pace included.
    const signals = feed.takeNew().map((signal) => (isOpening() ? feed.replace(signal, suits) : signal));
    if (signals.length === 0) return;
    for (const signal of signals) {
      // Decided afresh and one at a time, since each entry changes the counts, cash and pause that
      // the next signal meets.
      const order = decide(signal);
      if (typeof order !== "string") enter(signal, order);
      decisions = [...decisions, typeof order === "string" ? order : null].slice(-SCANNED_SIGNALS);
    }
    const records = signals.map(feed.describe);
    const [only] = records;
    // A lone momentum signal has its own event; a lone whale signal still goes out as a batch of
    // one.
    if (records.length === 1 && only?.source === "momentum") world.emit("signal:new", only);
    else world.emit("signal:batch", { signals: records });
  });

  /** Takes profits and stops the day's losses, where the settings ask for it. */
  function applyExits(): void {
    const { takeProfitPct } = world.config;
    // Passing false asks for the flatten setting as it was recorded at the trip, not as it is set
    // now.
    const isStopped = hasLostDay() && world.part(createDailyStops).holds("flattenOnDailyStop", false);
    if (!isStopped && takeProfitPct <= 0) return;
    for (const { id, conditionId, direction, avgFillPriceCents } of listOpen().filter(holdsContracts)) {
      const market = world.markets.find(conditionId);
      // Without a known market the bid counts as 0, so no profit is taken there, though a stop
      // still closes the position.
      const bidCents = market ? world.markets.quote(market, direction).bidCents : 0;
      // Bought at 40¢ with a target of 0.25, a position closes at a bid of 50¢ or more. A missing
      // fill price counts as 100¢, which puts the target above 100¢.
      const isWorthTaking = takeProfitPct > 0 && bidCents >= (avgFillPriceCents ?? 100) * (1 + takeProfitPct);
      if (isStopped || isWorthTaking) world.positions.close(id);
    }
  }

  world.every(EXITS_EVERY_MS, applyExits);

  return {
    status(): Omit<TradingStatus, "c15"> {
      // A null stands for a trade, so with 20 decisions and 17 reasons, 3 were placed.
      const skipped = decisions.filter((reason) => reason !== null);
      const mainFilterCounts: Record<string, number> = {};
      for (const reason of skipped) mainFilterCounts[reason] = (mainFilterCounts[reason] ?? 0) + 1;
      return {
        main: listTradingConditions(world.config, readSituation()),
        mainFilterCounts,
        mainCandidates: decisions.length,
        mainPlaced: decisions.length - skipped.length,
      };
    },
  };
}

/** The signal that a position followed, at this price. */
function readOffer(position: PositionRecord, market: Market, priceCents: number): Offer {
  // The time is that of the position's creation, so the limit on days to resolution is measured
  // from there and not from now. A missing confidence or edge becomes 0 and fails any minimum
  // above that.
  const { createdAt, signalSource, confidence, edgePts } = position;
  return {
    at: Date.parse(createdAt),
    source: signalSource === "whale" ? "whale" : "momentum",
    market,
    priceCents,
    confidence: confidence ?? 0,
    edgePts: edgePts ?? 0,
  };
}
