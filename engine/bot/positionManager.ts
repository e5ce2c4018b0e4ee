import type { BotPosition } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import { amountOf, roundCents } from "../money/dollars";
import type { WorldCore } from "../world/worldCore";
import { draftPosition, type PositionRequest } from "./draftPosition";
import { readOrderOutcome, writeWalletOrder } from "./positionOrders";
import { createPositionQueries, type PositionQueries } from "./positionQueries";
import {
  describePosition,
  holdsContracts,
  isSimulated,
  type PositionDraft,
  type PositionRecord,
  sellContracts,
  settlePosition,
} from "./positionRecord";
import { createPositionStore } from "./positionStore";
import { createWalletSync, type WalletSync } from "./walletSync";

/**
 * The positions that the automatic engines keep: whale, momentum, copies and scripts. In Paper a position is
 * only simulated ("dry_run"); in Live it is bought from the wallet. Events, fill and settlement follow by
 * themselves.
 */
export interface PositionManager extends PositionQueries {
  open(request: PositionRequest): Complete<BotPosition>;
  /** Sells what is held at the best bid; false when there is nothing to sell. */
  close(id: number): boolean;
  /** Closes every position of the current mode. */
  closeAll(): number;
  /** Ends the positions whose market has closed; it also happens by itself within a second. */
  settleClosed(): void;
  /** Cancels every order of the wallet that has not filled; returns how many. */
  cancelOrders(): number;
  readonly walletSync: WalletSync;
  /** Lists and announces a position whose order is already in the ledger. */
  add(position: PositionDraft): void;
  /** Adds positions of the past, in any order. */
  importPast(positions: PositionDraft[]): void;
  /** Called with positions that leave the list because of their age. */
  onDropped(listener: (positions: readonly PositionRecord[]) => void): void;
}

const FILL_DELAY_MS = [1500, 3000] as const;
const LONGEST_SENDING_MS = 30_000;

export function createPositionManager(world: WorldCore): PositionManager {
  const { markets, exchange, ledger } = world;
  const store = createPositionStore(world);
  const queries = createPositionQueries(world, store);
  const random = world.random.fork("positions");
  const isSubmitted = (position: PositionRecord) => position.status === "submitted";

  function simulate(id: number, request: PositionRequest): void {
    const { avgCents } = exchange.estimate(buyOrderOf(request));
    const paidCents = avgCents ?? request.limitCents;
    store.change(id, {
      ...describeRequest(request),
      filledContracts: request.contracts,
      avgFillPriceCents: Math.round(paidCents * 10) / 10,
      costUsd: amountOf(request.contracts, paidCents),
    });
  }

  function send(id: number, request: PositionRequest): void {
    if (store.find(id)?.status !== "submitted") return;
    const order = exchange.place(buyOrderOf(request));
    store.change(id, { ...describeRequest(request), ...readOrderOutcome(order) });
    const { ticker } = request.market;
    if (order.error) world.log("WARN", "trader", `Order for ${ticker} refused: ${order.error}`);
  }

  function settleClosed(): void {
    for (const position of store.open()) {
      if (!holdsContracts(position)) continue;
      const market = markets.find(position.conditionId);
      if (market && !markets.isOpen(market)) {
        store.change(position.id, settlePosition(position, market, markets));
      }
    }
  }

  /** Also ends orders that a stop of the engine kept from being sent. */
  function expireOldOrders(): void {
    const orderExpirationSec = world.config.orderExpirationSec ?? 0;
    for (const { id, createdAt, orderId, filledContracts } of store.open().filter(isSubmitted)) {
      const ageMs = world.now() - Date.parse(createdAt);
      const isExpired = orderExpirationSec > 0 && ageMs > orderExpirationSec * 1000;
      if (!isExpired && (orderId !== null || ageMs < LONGEST_SENDING_MS)) continue;
      if (orderId) exchange.cancel(orderId);
      if (filledContracts === 0) store.change(id, { status: "expired" });
    }
  }

  /** What the last contracts brought, after the fee; null when nobody took them. */
  function sell({ signalSource, conditionId, direction, filledContracts }: PositionRecord): number | null {
    const order = exchange.place(
      writeWalletOrder({
        source: signalSource,
        conditionId,
        side: direction,
        action: "sell",
        priceCents: exchange.book(conditionId, direction)?.bestBid ?? 0,
        size: filledContracts,
        orderType: "FOK",
      }),
    );
    if (order.status !== "filled") return null;
    return roundCents(order.amountUsd - order.feeUsd);
  }

  exchange.onUpdate((order) => {
    const position = store.open().findLast(({ orderId }) => orderId === order.id);
    // What was left of its order ends with the market too.
    if (position) store.change(position.id, readOrderOutcome(order));
  });
  world.onDelete((scope) => ({
    positions: store.clear(scope),
    fills: ledger.account("wallet").forgetClosed({ startsLifetime: scope === "everything" }),
  }));
  world.upkeep(1000, () => {
    settleClosed();
    expireOldOrders();
  });
  // Prices move while nothing else happens to a position.
  world.every(
    () => Math.max(1, world.config.positionPollInterval) * 1000,
    () => {
      for (const { id } of store.open().filter(holdsContracts)) store.announce(id);
    },
  );

  const manager: PositionManager = {
    open(request) {
      const isReal = world.config.accountMode === "live";
      const draft = draftPosition(request, world.nowIso());
      const position = store.add({ ...draft, status: isReal ? "submitted" : "dry_run" });
      world.after(random.between(...FILL_DELAY_MS), () => {
        const current = { ...request, ...request.reprice?.() };
        (isReal ? send : simulate)(position.id, current);
      });
      return describePosition(position, world);
    },

    close(id) {
      const position = store.find(id);
      const market = position && markets.find(position.conditionId);
      if (!market || !markets.isOpen(market) || !holdsContracts(position)) return false;
      const { bidCents } = markets.quote(market, position.direction);
      const proceedsUsd = isSimulated(position)
        ? amountOf(position.filledContracts, bidCents)
        : sell(position);
      if (proceedsUsd === null) return false;
      store.change(id, sellContracts(position, position.filledContracts, proceedsUsd, world.nowIso()));
      return true;
    },

    closeAll() {
      const open = queries.listCurrent().filter(holdsContracts);
      return open.filter(({ id }) => manager.close(id)).length;
    },

    cancelOrders() {
      const unsent = store.open().filter((position) => isSubmitted(position) && position.orderId === null);
      for (const { id } of unsent) store.change(id, { status: "canceled" });
      return exchange.working("wallet").filter(({ id }) => exchange.cancel(id)).length + unsent.length;
    },

    settleClosed,
    ...queries,
    walletSync: createWalletSync(world, store),
    add: store.add,
    importPast: store.importPast,
    onDropped: store.onDropped,
  };
  return manager;
}

function describeRequest({ contracts, limitCents }: PositionRequest): Partial<PositionRecord> {
  return { targetContracts: contracts, limitPriceCents: limitCents };
}

function buyOrderOf({ source, market, side, contracts, limitCents, orderType }: PositionRequest) {
  const { conditionId } = market;
  const order = { source, conditionId, side, priceCents: limitCents, size: contracts, orderType };
  return writeWalletOrder({ ...order, action: "buy" });
}
