import type { ExchangeOrder, ExchangeRequest } from "../money/exchange";
import type { AccountName } from "../money/ledger";
import type { World } from "../world/world";

/** The exchange's own records: what is added here shows wherever orders show. */
function openRecords({ saved }: World) {
  return saved.section("orders", { orders: [] as ExchangeOrder[], lastId: 0 });
}

/** Keeps orders that never went through the exchange, oldest first: refused ones and those of the past. */
export function addOrders(world: World, orders: Omit<ExchangeOrder, "id">[]): ExchangeOrder[] {
  const records = openRecords(world);
  const { lastId } = records.value;
  const added = orders.map((order, index) => ({ ...order, id: `practice-${lastId + index + 1}` }));
  records.save({ orders: [...records.value.orders, ...added], lastId: lastId + added.length });
  return added;
}

/** A refused attempt stays in the log, like every other one. */
export function recordRefusal(world: World, request: ExchangeRequest, reason: string): ExchangeOrder {
  const [order] = addOrders(world, [
    { ...draftOrder(request, world.now()), status: "rejected", error: reason },
  ]);
  return order as ExchangeOrder;
}

/** Answers how many went; orders that still rest on a book stay. */
export function dropFinishedOrders(world: World, account: AccountName): number {
  const records = openRecords(world);
  const kept = records.value.orders.filter((order) => order.account !== account || order.isWorking);
  const dropped = records.value.orders.length - kept.length;
  records.save({ orders: kept });
  return dropped;
}

/** An order that nothing has happened to yet. */
export function draftOrder(request: ExchangeRequest, at: number): Omit<ExchangeOrder, "id"> {
  return {
    standingId: null,
    ...request,
    createdAt: at,
    updatedAt: at,
    status: "resting",
    isWorking: false,
    filledSize: 0,
    avgFillCents: null,
    feeUsd: 0,
    error: null,
  };
}
