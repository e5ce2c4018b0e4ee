import type { TradingStatus } from "../../model/engine/tradingStatus";
import type { World } from "../world/world";
import { findShutGate } from "./entryGates";
import { holdsContracts, isSimulated } from "./positionRecord";
import { describeAccount } from "./accountSnapshot";
import { createSignalFeed } from "./signalFeed";
import type { Signal } from "./signals";
import { sizePosition } from "./sizePosition";
import { type EngineStanding, listTradingConditions } from "./tradingConditions";

/** The whale and momentum trader. */
export interface MainEngine {
  status(): Omit<TradingStatus, "c15">;
}

const LOOK_EVERY_MS = 1000;
const ORDER_DELAY_MS = [1000, 5000] as const;
/** "Last scan" covers this many signals. */
const SCANNED_SIGNALS = 20;

export function createMainEngine(world: World): MainEngine {
  const feed = world.part(createSignalFeed);
  const random = world.random.fork("main engine");
  /** Why each of the last signals was skipped; null for one that was traded. */
  let decisions: (string | null)[] = [];

  function decide(signal: Signal): string | null {
    const { config, positions } = world;
    const standing = readStanding();
    const blocked = listTradingConditions(config, standing).find(({ state }) => state !== "ok");
    if (blocked) return blocked.reason ?? blocked.label;
    const shut = findShutGate(signal, config);
    if (shut) return shut;
    const isHeld = positions.records().filter((position) => {
      const isOpen = !position.resolved && ["submitted", "partial", "filled", "dry_run"].includes(position.status);
      return isOpen && position.eventTicker === signal.market.eventSlug;
    });
    if (isHeld.length >= config.maxPositionsPerEvent) return "already in this event";

    const contracts = sizePosition(config, signal.edgePts, signal.priceCents, standing.balanceUsd);
    if (contracts === 0) return "below the smallest order";
    world.after(random.between(...ORDER_DELAY_MS), () => enter(signal, contracts));
    return null;
  }

  function enter(signal: Signal, contracts: number): void {
    const { market, side, source, priceCents, edgePts, confidence } = signal;
    const { orderStyle, crossSpreadFallbackOffset } = world.config;
    const isPatient = orderStyle === "limit_mid";
    const limitCents = isPatient
      ? Math.floor(world.markets.quote(market, side).midCents)
      : Math.min(99, priceCents + crossSpreadFallbackOffset);
    world.positions.open({
      source,
      market,
      side,
      contracts,
      limitCents,
      signalId: signal.id,
      edgePts,
      confidence,
      orderType: isPatient ? "GTC" : "FAK",
    });
  }

  function readStanding(): EngineStanding {
    const { positions, config } = world;
    const wallet = world.ledger.account("wallet").totals();
    const isLive = config.accountMode === "live";
    const today = world.nowIso().slice(0, 10);
    const records = positions.records().filter((position) => isSimulated(position) !== isLive);
    const open = records.filter((position) => holdsContracts(position) || position.status === "submitted");
    return {
      now: world.now(),
      isLive,
      hasWallet: world.wallet.isConnected(),
      openCount: open.length,
      openedToday: records.filter(({ createdAt }) => createdAt.startsWith(today)).length,
      exposureUsd: open.reduce((sum, { costUsd }) => sum + (costUsd ?? 0), 0),
      balanceUsd: wallet.totalUsd,
      cashUsd: wallet.cashUsd,
      todayPnlUsd: positions.todayPnlUsd(),
      lifetimePnlUsd: wallet.realizedUsd,
      startBankrollUsd: wallet.depositedUsd,
    };
  }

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

  world.every(5000, () => world.emit("account:update", describeAccount(world)));

  return {
    status() {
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
