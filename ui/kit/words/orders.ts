import type { OrderOrigin, OrderType } from "#model/engine/terminalOrders";

export const orderTypes: readonly { id: OrderType; label: string; hint: string }[] = [
  {
    id: "FAK",
    label: "Marketable",
    hint: "Crosses now at your price or better; the remainder is killed, never rested.",
  },
  {
    id: "GTC",
    label: "Limit",
    hint: "Rests on the book until filled or cancelled. Fills as maker pay no fee — but nothing fills until someone takes your price.",
  },
  {
    id: "FOK",
    label: "All or none",
    hint: "Fills the whole size immediately or is killed entirely.",
  },
];

export const defaultOrderType: OrderType = "FAK";

/** How far below the best bid a position may be sold, in cents. */
export const sellSlippageChoices = [1, 2, 5, 10] as const;

export const defaultSellSlippageCents = 5;

/** Who placed an order. */
export const orderOrigins: Record<OrderOrigin, string> = {
  manual: "You",
  main: "Main engine",
  crypto15m: "Crypto engine",
  copy: "Copy trading",
  script: "Your script",
  ai: "AI agent",
  external: "Placed elsewhere",
  unknown: "Unknown",
};

/** The tone of the `tavrek-pill` that shows an order's status. */
export const orderStatusClasses: Record<string, string> = {
  submitted: "is-warn",
  partial: "is-warn",
  filled: "is-indigo",
  canceled: "",
  expired: "",
  gone: "",
  error: "is-loss",
  dry_run: "is-accent",
};
