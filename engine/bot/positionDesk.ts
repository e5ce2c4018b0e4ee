import type { BotPosition, PositionSource } from "../../model/engine/ledger";
import type { ContractSide } from "../../model/engine/terminalMarkets";
import type { OrderAction, OrderOrigin, OrderType } from "../../model/engine/terminalOrders";
import type { Market } from "../markets/market";
import { amountOf, roundCents } from "../money/dollars";
import type { ExchangeOrder, ExchangeRequest } from "../money/exchange";
import type { World } from "../world/world";
import { compareWithWallet } from "./compareWithWallet";
import { draftPosition } from "./draftPosition";
import {
  closePosition,
  describePosition,
  holdsContracts,
  isSimulated,
  type PositionRecord,
  settlePosition,
} from "./positionRecord";

export interface PositionRequest {
  source: PositionSource;
  market: Market;
  side: ContractSide;
  contracts: number;
  /** Cents of `side`. */
  limitCents: number;
  signalId?: number | null;
  edgePts?: number | null;
  confidence?: number | null;
  /** Only practised, whatever the account mode: a script in shadow, for example. */
  simulated?: boolean;
  /** FAK when left out. */
  orderType?: OrderType;
}

/**
 * The positions that the automatic engines keep: whale, momentum, copies and scripts. In Paper a position is
 * only simulated ("dry_run"); in Live it is bought from the wallet. Events, fill and settlement follow by
 * themselves.
 */
export interface PositionDesk {
  open(request: PositionRequest): BotPosition;
  /** Sells what is held at the best bid; false when there is nothing to sell. */
  close(id: number): boolean;
  /** Closes every position of the current mode: the real ones in Live, the simulated ones in Paper. */
  closeAll(): number;
  /** Takes back every order of the wallet that has not filled; answers how many. */
  cancelOrders(): number;
  /** Most recently updated first. */
  list(limit?: number): BotPosition[];
  /** Those that count for money: unsettled and not simulated, orders under way included. */
  listOpen(source?: PositionSource): PositionRecord[];
  records(): readonly PositionRecord[];
  /** Realised since midnight UTC, simulated positions left out. */
  todayPnlUsd(source?: PositionSource): number;
  /**
   * Brings the list in line with what the wallet holds; answers how many positions changed. Contracts that are
   * gone count as sold at this price, or else at the market's.
   */
  syncWithWallet(soldAtCents?: number): number;
  /** Adds positions of the past, in any order. */
  importPast(positions: Omit<PositionRecord, "id">[]): void;
}

const KEPT_POSITIONS = 6000;
const FILL_DELAY_MS = [1500, 5000] as const;
const REIMPORT_DELAY_MS = 5000;
const LONGEST_SENDING_MS = 30_000;
/** Orders of these were placed by hand or by others, so the wallet tells what became of their positions. */
const outsideOrigins: readonly OrderOrigin[] = ["manual", "ai", "external", "unknown"];

export function createPositionDesk(world: World): PositionDesk {
  const { markets, exchange, ledger } = world;
  const section = world.saved.section("positions", { positions: [] as PositionRecord[], lastId: 0 });
  const random = world.random.fork("positions");

  function add(position: Omit<PositionRecord, "id">): PositionRecord {
    const id = section.value.lastId + 1;
    const record = { ...position, id };
    section.save({ lastId: id, positions: [...section.value.positions, record].slice(-KEPT_POSITIONS) });
    world.emit("position:new", describePosition(record, markets));
    return record;
  }

  function change(id: number, changes: Partial<PositionRecord>): void {
    const old = find(id);
    if (!old) return;
    const next = { ...old, lastUpdated: world.nowIso(), ...changes };
    section.save({ positions: section.value.positions.map((position) => (position === old ? next : position)) });
    world.emit("position:update", describePosition(next, markets));
  }

  function find(id: number): PositionRecord | undefined {
    return section.value.positions.findLast((position) => position.id === id);
  }

  function simulate(id: number, request: PositionRequest): void {
    const order = orderOf(request, "buy", request.limitCents, request.contracts);
    const avgCents = exchange.estimate(order).avgCents ?? request.limitCents;
    change(id, {
      filledContracts: request.contracts,
      avgFillPriceCents: Math.round(avgCents * 10) / 10,
      costUsd: amountOf(request.contracts, avgCents),
    });
  }

  function send(id: number, request: PositionRequest): void {
    if (find(id)?.status !== "submitted") return;
    const order = exchange.place(orderOf(request, "buy", request.limitCents, request.contracts));
    follow(id, order);
    if (order.error) world.log("WARN", "trader", `Order for ${request.market.ticker} refused: ${order.error}`);
  }

  /** Takes over what the exchange says about the order. */
  function follow(id: number, order: ExchangeOrder): void {
    const statuses = { resting: "submitted", partial: "partial", filled: "filled", rejected: "error" } as const;
    const { status, filledSize, avgFillCents, feeUsd, id: orderId } = order;
    change(id, {
      orderId,
      status: status in statuses ? statuses[status as keyof typeof statuses] : filledSize > 0 ? "partial" : "canceled",
      filledContracts: filledSize,
      avgFillPriceCents: avgFillCents === null ? null : Math.round(avgFillCents * 10) / 10,
      costUsd: avgFillCents === null ? null : amountOf(filledSize, avgFillCents),
      feeUsd,
    });
  }

  function settleClosed(): void {
    for (const position of section.value.positions) {
      if (!holdsContracts(position)) continue;
      const market = markets.find(position.conditionId);
      if (market && !markets.isOpen(market)) change(position.id, settlePosition(position, market, markets));
    }
  }

  /** Also ends orders that a stop of the engine kept from being sent. */
  function expireOldOrders(): void {
    const { orderExpirationSec } = world.config;
    for (const { id, status, createdAt, orderId, filledContracts } of section.value.positions) {
      if (status !== "submitted") continue;
      const ageMs = world.now() - Date.parse(createdAt);
      const isExpired = orderExpirationSec > 0 && ageMs > orderExpirationSec * 1000;
      if (!isExpired && (orderId !== null || ageMs < LONGEST_SENDING_MS)) continue;
      if (orderId) exchange.cancel(orderId);
      if (filledContracts === 0) change(id, { status: "expired" });
    }
  }

  exchange.onUpdate((order) => {
    const position = section.value.positions.findLast(({ orderId }) => orderId === order.id);
    if (position) follow(position.id, order);
  });
  ledger.onFill((account, fill) => {
    if (account === "wallet" && outsideOrigins.includes(fill.origin)) desk.syncWithWallet(fill.priceCents);
  });
  world.onDelete((scope) => {
    const isKept = (position: PositionRecord) =>
      scope === "history" && (holdsContracts(position) || position.status === "submitted");
    const kept = section.value.positions.filter(isKept);
    const deleted = section.value.positions.length - kept.length;
    section.save({ positions: kept });
    // Contracts in the wallet are found there again.
    if (scope === "everything") world.after(REIMPORT_DELAY_MS, () => desk.syncWithWallet());
    return { positions: deleted, fills: ledger.account("wallet").forgetClosed() };
  });
  world.upkeep(1000, () => {
    settleClosed();
    expireOldOrders();
  });

  const desk: PositionDesk = {
    open(request) {
      const isReal = world.config.accountMode === "live" && !request.simulated;
      const { id } = add({
        ...draftPosition(request, world.nowIso()),
        status: isReal ? "submitted" : "dry_run",
      });
      world.after(random.between(...FILL_DELAY_MS), () => (isReal ? send : simulate)(id, request));
      return describePosition(find(id) as PositionRecord, markets);
    },

    close(id) {
      const position = find(id);
      if (!position || !holdsContracts(position)) return false;
      const market = markets.find(position.conditionId);
      if (!market || !markets.isOpen(market)) return false;
      const { bidCents } = markets.quote(market, position.direction);
      let proceedsUsd = amountOf(position.filledContracts, bidCents);
      let feeUsd = 0;
      if (!isSimulated(position)) {
        const { signalSource: source, direction: side } = position;
        const order = exchange.place(
          orderOf({ source, market, side, orderType: "FOK" }, "sell", bidCents, position.filledContracts),
        );
        if (order.status !== "filled") return false;
        proceedsUsd = amountOf(order.filledSize, order.avgFillCents ?? 0);
        feeUsd = order.feeUsd;
      }
      change(id, closePosition(position, roundCents(proceedsUsd - feeUsd), world.nowIso()));
      return true;
    },

    closeAll() {
      const isLive = world.config.accountMode === "live";
      const open = section.value.positions.filter((p) => holdsContracts(p) && isSimulated(p) !== isLive);
      return open.filter(({ id }) => desk.close(id)).length;
    },

    cancelOrders() {
      const unsent = section.value.positions.filter(
        ({ status, orderId }) => status === "submitted" && orderId === null,
      );
      for (const { id } of unsent) change(id, { status: "canceled" });
      return exchange.working("wallet").filter(({ id }) => exchange.cancel(id)).length + unsent.length;
    },

    list(limit = 500) {
      return section.value.positions
        .toSorted((a, b) => (b.lastUpdated ?? "").localeCompare(a.lastUpdated ?? ""))
        .slice(0, limit)
        .map((position) => describePosition(position, markets));
    },

    listOpen: (source) =>
      section.value.positions.filter(
        (position) =>
          (holdsContracts(position) || position.status === "submitted") &&
          !isSimulated(position) &&
          (source === undefined || position.signalSource === source),
      ),

    records: () => section.value.positions,

    todayPnlUsd(source) {
      const today = world.nowIso().slice(0, 10);
      const settled = section.value.positions.filter(
        (position) =>
          position.resolvedAt?.startsWith(today) &&
          !isSimulated(position) &&
          (source === undefined || position.signalSource === source),
      );
      return roundCents(settled.reduce((sum, { pnlUsd }) => sum + (pnlUsd ?? 0), 0));
    },

    syncWithWallet(soldAtCents) {
      const { imported, changed } = compareWithWallet(world, desk.listOpen(), soldAtCents);
      for (const position of changed) change(position.id, position);
      for (const position of imported) add(position);
      return imported.length + changed.length;
    },

    importPast(positions) {
      const sorted = positions.toSorted((a, b) => a.createdAt.localeCompare(b.createdAt));
      const numbered = sorted.map((position, index) => ({ ...position, id: section.value.lastId + index + 1 }));
      section.save({
        positions: [...section.value.positions, ...numbered].slice(-KEPT_POSITIONS),
        lastId: section.value.lastId + numbered.length,
      });
    },
  };
  return desk;
}

function orderOf(
  { source, market, side, orderType = "FAK" }: Pick<PositionRequest, "source" | "market" | "side" | "orderType">,
  action: OrderAction,
  priceCents: number,
  size: number,
): ExchangeRequest {
  const { conditionId } = market;
  return { account: "wallet", origin: originOf(source), conditionId, side, action, priceCents, size, orderType };
}

function originOf(source: PositionSource): OrderOrigin {
  if (source === "copy" || source === "external") return source;
  return source.startsWith("script:") ? "script" : "main";
}
