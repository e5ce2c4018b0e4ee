import type { BotPosition } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import type { OrderOrigin } from "#model/engine/terminalOrders";
import { amountOf, countAffordable, roundCents } from "../money/dollars";
import { describePlaced, formatCents, formatUsd } from "../orders/orderTexts";
import type { WorldCore } from "../world/worldCore";
import { draftPosition, type PositionRequest } from "./draftPosition";
import { mayEnter } from "./entrySwitches";
import { cutToCost, originOf, readOrderOutcome, writeWalletOrder } from "./positionOrders";
import { createPositionQueries, type PositionQueries } from "./positionQueries";
import {
  describePosition,
  holdsContracts,
  isSimulated,
  isUnsent,
  type PositionDraft,
  type PositionRecord,
  sellContracts,
  settlePosition,
} from "./positionRecord";
import { createPositionStore, type PositionStore } from "./positionStore";
import { createWalletSync, type WalletSync } from "./walletSync";

/**
 * The positions that the automatic engines keep: whale, momentum, copies and scripts. In Paper a position is
 * only simulated ("dry_run"); in Live it is bought from the wallet. Events, fill and settlement follow by
 * themselves.
 */
export interface PositionManager extends PositionQueries, Pick<PositionStore, "renameSource"> {
  open(request: PositionRequest): Complete<BotPosition>;
  /** Sells at the best bid what somebody takes there; false while anything is left. */
  close(id: number): boolean;
  /** Closes every position of the current mode; returns how many are sold whole. */
  closeAll(): number;
  /** Ends the positions whose market has closed; it also happens by itself within a second. */
  settleClosed(): void;
  /** Takes back what an engine has not bought yet; those of one that is switched off go by themselves. */
  withdrawEntries(engine: OrderOrigin): void;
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

  /** Ends a position whose order was never sent. */
  function drop(position: PositionRecord, status: "canceled" | "expired" = "canceled"): void {
    // A simulated one is told from real money by its status.
    const end = isSimulated(position) ? { resolved: true, resolvedAt: world.nowIso() } : { status };
    store.change(position.id, end);
  }

  /** Everything that an engine buys passes here, some seconds after it was decided. */
  function execute(id: number, request: PositionRequest): void {
    const position = store.find(id);
    if (!position || !isUnsent(position)) return;
    const order = planOrder(position, request);
    if (typeof order === "string") {
      drop(position);
      world.log("INFO", "trader", `Order for ${request.market.ticker} not sent: ${order}`);
    } else (isSimulated(position) ? simulate : send)(id, order);
  }

  function planOrder(position: PositionRecord, request: PositionRequest): PositionRequest | string {
    const plan = request.plan?.(position.id) ?? request;
    if (typeof plan === "string") return plan;
    const cashUsd = isSimulated(position) ? Number.POSITIVE_INFINITY : exchange.freeCashUsd("wallet");
    const affordable = Math.min(plan.contracts, countAffordable(cashUsd, plan.limitCents));
    const order = { ...request, ...plan, contracts: affordable };
    const contracts = cutToCost(exchange, buyOrderOf(order), plan.mostUsd ?? Number.POSITIVE_INFINITY);
    return contracts === 0 ? "it would be below the smallest order" : { ...order, contracts };
  }

  function simulate(id: number, request: PositionRequest): void {
    const { avgCents } = exchange.estimate(buyOrderOf(request));
    const paidCents = avgCents ?? request.limitCents;
    store.change(id, {
      ...describeRequest(request),
      filledContracts: request.contracts,
      avgFillPriceCents: Math.round(paidCents * 10) / 10,
      costUsd: amountOf(request.contracts, paidCents),
    });
    const { contracts, side, market } = request;
    const bought = `${contracts} ${side.toUpperCase()} at ${formatCents(paidCents)}`;
    world.log("INFO", "trader", `${market.ticker}: Simulated buying ${bought}.`);
  }

  function send(id: number, request: PositionRequest): void {
    const order = exchange.place(buyOrderOf(request));
    store.change(id, { ...describeRequest(request), ...readOrderOutcome(order) });
    world.log(order.error ? "WARN" : "INFO", "trader", `${request.market.ticker}: ${describePlaced(order)}`);
  }

  function settleClosed(): void {
    for (const position of store.open()) {
      if (!holdsContracts(position)) continue;
      const market = markets.find(position.conditionId);
      if (market && !markets.isOpen(market)) {
        const settled = settlePosition(position, market, markets);
        store.change(position.id, settled);
        const action = isSimulated(position) ? "Simulated settling" : "Settled";
        world.log("INFO", "trader", `${market.ticker}: ${action} at ${formatUsd(settled.pnlUsd ?? 0)}.`);
      }
    }
  }

  function expireOldOrders(): void {
    const isOlder = ({ createdAt }: PositionRecord, ms: number) => world.now() - Date.parse(createdAt) > ms;
    // An end of the practice engine kept them from being sent.
    const forgotten = store
      .open()
      .filter((position) => isUnsent(position) && isOlder(position, LONGEST_SENDING_MS));
    for (const position of forgotten) drop(position, "expired");
    const expirationMs = (world.config.orderExpirationSec ?? 0) * 1000;
    if (expirationMs <= 0) return;
    for (const { id: orderId } of exchange.working("wallet")) {
      const position = store.open().findLast((open) => open.orderId === orderId);
      if (!position || !isOlder(position, expirationMs)) continue;
      exchange.cancel(orderId);
      if (position.filledContracts === 0) store.change(position.id, { status: "expired" });
    }
  }

  /** Takes back entries that nobody has filled, and what is left of the others. */
  function withdraw(isUnwanted: (origin: OrderOrigin, isSimulated: boolean) => boolean): void {
    for (const position of store.open().filter(isUnsent)) {
      if (isUnwanted(originOf(position.signalSource), isSimulated(position))) drop(position);
    }
    for (const { id, action, origin } of exchange.working("wallet")) {
      if (action === "buy" && isUnwanted(origin, false)) exchange.cancel(id);
    }
  }

  /** A resting order may offer some of the contracts: those stay. */
  function sell({ signalSource, conditionId, direction, filledContracts }: PositionRecord) {
    const size = Math.min(filledContracts, exchange.freeSize("wallet", conditionId, direction));
    // Exits try again every few seconds: refused orders would push the others out of the log.
    if (size === 0) return { size, proceedsUsd: 0 };
    const { filledSize, amountUsd, feeUsd } = exchange.place(
      writeWalletOrder({
        source: signalSource,
        conditionId,
        side: direction,
        action: "sell",
        priceCents: exchange.book(conditionId, direction)?.bestBid ?? 0,
        size,
      }),
    );
    return { size: filledSize, proceedsUsd: roundCents(amountUsd - feeUsd) };
  }

  exchange.onUpdate((order) => {
    const position = store.open().findLast(({ orderId }) => orderId === order.id);
    // What was left of its order ends with the market too.
    if (position) store.change(position.id, readOrderOutcome(order));
  });
  world.onConfig((config) => withdraw((origin, isSimulated) => !mayEnter(config, origin, isSimulated)));
  world.onDelete((scope) => ({
    positions: store.clear(scope),
    fills: ledger.account("wallet").forgetClosed(),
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
      if (request.isUrgent) execute(position.id, request);
      else world.after(random.between(...FILL_DELAY_MS), () => execute(position.id, request));
      return describePosition(position, world);
    },

    close(id) {
      const position = store.find(id);
      const market = position && markets.find(position.conditionId);
      if (!market || !markets.isOpen(market) || !holdsContracts(position)) return false;
      const { filledContracts, direction } = position;
      const { size, proceedsUsd } = isSimulated(position)
        ? {
            size: filledContracts,
            proceedsUsd: amountOf(filledContracts, markets.quote(market, direction).bidCents),
          }
        : sell(position);
      if (size > 0) {
        store.change(id, sellContracts(position, size, proceedsUsd, world.nowIso()));
        const action = isSimulated(position) ? "Simulated selling" : "Sold";
        const sold = `${size} ${direction.toUpperCase()} for ${formatUsd(proceedsUsd)}`;
        world.log("INFO", "trader", `${market.ticker}: ${action} ${sold}.`);
      }
      return size === filledContracts;
    },

    closeAll() {
      const open = queries.listCurrent().filter(holdsContracts);
      return open.filter(({ id }) => manager.close(id)).length;
    },

    withdrawEntries: (engine) => withdraw((origin) => origin === engine),

    cancelOrders() {
      const unsent = store.open().filter((position) => isUnsent(position) && !isSimulated(position));
      for (const position of unsent) drop(position);
      return exchange.working("wallet").filter(({ id }) => exchange.cancel(id)).length + unsent.length;
    },

    settleClosed,
    ...queries,
    walletSync: createWalletSync(world, store),
    add: store.add,
    importPast: store.importPast,
    onDropped: store.onDropped,
    renameSource: store.renameSource,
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
