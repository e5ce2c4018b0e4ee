import type { TradingStatus } from "#model/engine/tradingStatus";
import { amountOf, sumUsd, takerFeeUsd } from "../money/dollars";
import type { World } from "../world/world";
import { findSkipReason } from "./entryGates";
import { readBankrollUsd } from "./lifetimeLimit";
import { createLivePace } from "./livePace";
import { holdsContracts, isSimulated, isUnsettled, type PositionRecord } from "./positionRecord";
import { createSignalFeed } from "./signalFeed";
import type { Signal } from "./signals";
import { planEntry } from "./sizePosition";
import { type EngineStanding, listTradingConditions } from "./tradingConditions";

const CHECK_EVERY_MS = 1000;
const EXITS_EVERY_MS = 5000;
const ORDER_DELAY_MS = [1000, 5000] as const;
/** "Last scan" covers this many signals. */
const SCANNED_SIGNALS = 20;

/** The whale and momentum trader. */
export function createMainEngine(world: World) {
  const feed = world.part(createSignalFeed);
  const random = world.random.fork("main engine");
  /** Why each of the last signals was skipped; null for one that was traded. */
  let decisions: (string | null)[] = [];
  const pace = createLivePace();

  function decide(signal: Signal): string | null {
    const { config } = world;
    const standing = readStanding();
    const blocked = listTradingConditions(config, standing).find(({ state }) => state !== "ok");
    if (blocked) return blocked.reason ?? blocked.label;
    const shut = findSkipReason(signal, config);
    if (shut) return shut;
    const heldInEvent = listOpen().filter(({ eventTicker }) => eventTicker === signal.market.eventSlug);
    if (heldInEvent.length >= config.maxPositionsPerEvent) return "already in this event";

    if (priceOrder(signal).contracts === 0) return "below the smallest order";
    if (standing.isLive) {
      const paceReason = checkPace(signal, standing);
      if (paceReason) return paceReason;
    }
    world.after(random.between(...ORDER_DELAY_MS), () => {
      const { enableTrading, accountMode } = world.config;
      if (enableTrading && accountMode === config.accountMode) enter(signal);
    });
    return null;
  }

  function checkPace(signal: Signal, { now, balanceUsd, todayPnlUsd }: EngineStanding): string | null {
    const { market, side } = signal;
    const { contracts, limitCents } = priceOrder(signal);
    const costUsd = amountOf(contracts, Math.min(limitCents, world.markets.quote(market, side).askCents));
    const atRiskUsd = sumUsd(
      listOpen().filter(isSinceFirstStart),
      (open) => (open.costUsd ?? 0) + open.feeUsd,
    );
    return pace.decide(world.config, {
      now,
      isOpening: isOpening(),
      closesInMs: market.closesAt - now,
      stakeUsd: amountOf(contracts, limitCents) + takerFeeUsd(contracts, limitCents),
      profitUsd: contracts - costUsd,
      willWin: world.markets.outcome(market, market.closesAt) === side,
      worstTodayPnlUsd: todayPnlUsd - atRiskUsd,
      balanceUsd,
      draw: random.fraction(),
    });
  }

  function priceOrder({ market, side, edgePts }: Signal) {
    const { totalUsd } = world.ledger.account("wallet").totals();
    return planEntry(world.config, edgePts, world.markets.quote(market, side), totalUsd);
  }

  function enter(signal: Signal): void {
    const { id: signalId, market, side, source, edgePts, confidence } = signal;
    const orderType = world.config.orderStyle === "limit_mid" ? "GTC" : "FAK";
    const request = { source, market, side, signalId, edgePts, confidence, orderType } as const;
    world.positions.open({ ...request, ...priceOrder(signal), reprice: () => priceOrder(signal) });
  }

  /** The invented past uses up none of the day's limits. */
  const isSinceFirstStart = ({ createdAt }: PositionRecord) => Date.parse(createdAt) >= world.past.to;
  const listOwn = () => world.positions.listCurrent("whale", "momentum");
  const listOpen = () => listOwn().filter(isUnsettled);

  function countOpenedToday(): number {
    const today = world.nowIso().slice(0, 10);
    const isOfToday = ({ createdAt }: PositionRecord) => createdAt.startsWith(today);
    return listOwn().filter((position) => isOfToday(position) && isSinceFirstStart(position)).length;
  }

  /** An engine that is started again and again keeps half of the day's positions for later. */
  function isOpening(): boolean {
    const { enableTrading, accountMode, maxDailyNewPositions } = world.config;
    const isTradingLive = enableTrading && accountMode === "live" && world.wallet.isConnected();
    return isTradingLive && pace.isOpening() && countOpenedToday() < maxDailyNewPositions / 2;
  }

  function readStanding(): EngineStanding {
    const { config } = world;
    const wallet = world.ledger.account("wallet").totals();
    const open = listOpen();
    return {
      now: world.now(),
      isLive: config.accountMode === "live",
      hasWallet: world.wallet.isConnected(),
      openCount: open.length,
      openedToday: countOpenedToday(),
      exposureUsd: open.reduce((sum, { costUsd }) => sum + (costUsd ?? 0), 0),
      balanceUsd: wallet.totalUsd,
      cashUsd: wallet.cashUsd,
      todayPnlUsd: readTodayPnlUsd(),
      lifetimePnlUsd: world.ledger.account("wallet").lifetimePnlUsd(),
      bankrollUsd: readBankrollUsd(world),
    };
  }

  function readTodayPnlUsd(): number {
    const today = world.nowIso().slice(0, 10);
    const settled = listOwn().filter(
      (position) => position.resolvedAt?.startsWith(today) && !isSimulated(position),
    );
    return sumUsd(settled.filter(isSinceFirstStart), ({ pnlUsd }) => pnlUsd);
  }

  world.every(CHECK_EVERY_MS, () => {
    const signals = feed.takeNew(isOpening());
    if (signals.length === 0) return;
    for (const signal of signals) {
      const reason = decide(signal);
      if (reason === null) feed.markTraded(signal);
      decisions = [...decisions, reason].slice(-SCANNED_SIGNALS);
    }
    const records = signals.map(feed.describe);
    const [only] = records;
    if (records.length === 1 && only?.source === "momentum") world.emit("signal:new", only);
    else world.emit("signal:batch", { signals: records });
  });

  /** Takes profits and stops the day's losses, where the settings ask for it. */
  function applyExits(): void {
    const { takeProfitPct, flattenOnDailyStop, stopLossOnDay, accountMode } = world.config;
    const isStopped =
      accountMode === "live" && flattenOnDailyStop && stopLossOnDay < 0 && readTodayPnlUsd() <= stopLossOnDay;
    if (!isStopped && takeProfitPct <= 0) return;
    for (const { id, conditionId, direction, avgFillPriceCents } of listOpen().filter(holdsContracts)) {
      const market = world.markets.find(conditionId);
      const bidCents = market ? world.markets.quote(market, direction).bidCents : 0;
      const isWorthTaking = takeProfitPct > 0 && bidCents >= (avgFillPriceCents ?? 100) * (1 + takeProfitPct);
      if (isStopped || isWorthTaking) world.positions.close(id);
    }
  }

  world.every(EXITS_EVERY_MS, applyExits);

  return {
    status(): Omit<TradingStatus, "c15"> {
      const skipped = decisions.filter((reason) => reason !== null);
      const mainFilterCounts: Record<string, number> = {};
      for (const reason of skipped) mainFilterCounts[reason] = (mainFilterCounts[reason] ?? 0) + 1;
      return {
        main: listTradingConditions(world.config, readStanding()),
        mainFilterCounts,
        mainCandidates: decisions.length,
        mainPlaced: decisions.length - skipped.length,
      };
    },
  };
}
