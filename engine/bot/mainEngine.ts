import type { TradingStatus } from "#model/engine/tradingStatus";
import type { World } from "../world/world";
import { describeAccount } from "./accountSnapshot";
import { findShutGate } from "./entryGates";
import { readBankrollUsd } from "./lifetimeLimit";
import { holdsContracts, isUnsettled } from "./positionRecord";
import { createSignalFeed } from "./signalFeed";
import type { Signal } from "./signals";
import { sizePosition } from "./sizePosition";
import { type EngineStanding, listTradingConditions } from "./tradingConditions";

const LOOK_EVERY_MS = 1000;
const ACCOUNT_EVERY_MS = 5000;
const ORDER_DELAY_MS = [1000, 5000] as const;
/** "Last scan" covers this many signals. */
const SCANNED_SIGNALS = 20;

/** The whale and momentum trader. */
export function createMainEngine(world: World) {
  const feed = world.part(createSignalFeed);
  const random = world.random.fork("main engine");
  /** Why each of the last signals was skipped; null for one that was traded. */
  let decisions: (string | null)[] = [];

  function decide(signal: Signal): string | null {
    const { config } = world;
    const standing = readStanding();
    const blocked = listTradingConditions(config, standing).find(({ state }) => state !== "ok");
    if (blocked) return blocked.reason ?? blocked.label;
    const shut = findShutGate(signal, config);
    if (shut) return shut;
    const heldInEvent = listOpen().filter(({ eventTicker }) => eventTicker === signal.market.eventSlug);
    if (heldInEvent.length >= config.maxPositionsPerEvent) return "already in this event";

    const contracts = sizePosition(config, signal.edgePts, signal.priceCents, standing.balanceUsd);
    if (contracts === 0) return "below the smallest order";
    world.after(random.between(...ORDER_DELAY_MS), () => {
      const { enableTrading, accountMode } = world.config;
      if (enableTrading && accountMode === config.accountMode) enter(signal, contracts);
    });
    return null;
  }

  function enter(signal: Signal, contracts: number): void {
    const { market, side, source, edgePts, confidence } = signal;
    const { orderStyle, crossSpreadFallbackOffset } = world.config;
    // Priced anew: the signal is some seconds old.
    const { midCents, askCents } = world.markets.quote(market, side);
    const limits = {
      limit_mid: Math.max(1, Math.floor(midCents)),
      limit_cross: Math.min(99, askCents + crossSpreadFallbackOffset),
      market: 99,
    };
    world.positions.open({
      source,
      market,
      side,
      contracts,
      limitCents: limits[orderStyle],
      signalId: signal.id,
      edgePts,
      confidence,
      orderType: orderStyle === "limit_mid" ? "GTC" : "FAK",
    });
  }

  const listOwn = () => world.positions.listCurrent("whale", "momentum");
  const listOpen = () => listOwn().filter(isUnsettled);

  function readStanding(): EngineStanding {
    const { config } = world;
    const wallet = world.ledger.account("wallet").totals();
    const today = world.nowIso().slice(0, 10);
    const open = listOpen();
    return {
      now: world.now(),
      isLive: config.accountMode === "live",
      hasWallet: world.wallet.isConnected(),
      openCount: open.length,
      openedToday: listOwn().filter(({ createdAt }) => createdAt.startsWith(today)).length,
      exposureUsd: open.reduce((sum, { costUsd }) => sum + (costUsd ?? 0), 0),
      balanceUsd: wallet.totalUsd,
      cashUsd: wallet.cashUsd,
      todayPnlUsd: readTodayPnlUsd(),
      lifetimePnlUsd: wallet.realizedUsd,
      bankrollUsd: readBankrollUsd(world),
    };
  }

  const readTodayPnlUsd = () =>
    world.positions.todayPnlUsd("whale") + world.positions.todayPnlUsd("momentum");

  world.every(LOOK_EVERY_MS, () => {
    const signals = feed.takeNew();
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
  function sellOut(): void {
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

  world.every(ACCOUNT_EVERY_MS, () => {
    sellOut();
    world.emit("account:update", describeAccount(world));
  });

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
