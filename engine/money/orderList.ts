import { dropOldest } from "../world/dropOldest";
import type { SavedSections } from "../world/savedSections";
import type { Shape } from "../world/shape";
import type { ExchangeOrder, OrderDraft } from "./exchangeOrder";

/** Every order that was sent, refused ones included, oldest first. */
interface OrderList {
  all(): readonly ExchangeOrder[];
  /** Numbers the orders and keeps them. */
  add(drafts: OrderDraft[]): ExchangeOrder[];
  replace(order: ExchangeOrder): void;
  /** Returns how many were removed. */
  drop(isUnwanted: (order: ExchangeOrder) => boolean): number;
}

/** Of one account and origin, so that a busy engine never pushes out what the user did. */
const KEPT_ORDERS = 500;

const orderShape: Shape = {
  id: "string",
  account: "string",
  conditionId: "string",
  side: "string",
  createdAt: "time",
  size: "number",
  priceCents: "number",
  filledSize: "number",
};

export function createOrderList(saved: SavedSections): OrderList {
  const section = saved.section(
    "orders",
    { orders: [] as readonly ExchangeOrder[], lastId: 0 },
    { orders: [orderShape] },
  );

  return {
    all: () => section.value.orders,
    add(drafts) {
      const { orders, lastId } = section.value;
      const added = drafts.map((order, index) => ({ ...order, id: `practice-${lastId + index + 1}` }));
      const { kept } = dropOldest([...orders, ...added], {
        ownerOf: ({ account, origin }) => `${account}|${origin}`,
        length: KEPT_ORDERS,
        isNeeded: ({ isWorking }) => isWorking,
      });
      section.save({ orders: kept, lastId: lastId + added.length });
      return added;
    },
    replace(order) {
      section.save({ orders: section.value.orders.map((old) => (old.id === order.id ? order : old)) });
    },
    drop(isUnwanted) {
      const kept = section.value.orders.filter((order) => !isUnwanted(order));
      const dropped = section.value.orders.length - kept.length;
      section.save({ orders: kept });
      return dropped;
    },
  };
}
