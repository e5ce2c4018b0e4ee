import type { OrderOrigin } from "#model/engine/terminalOrders";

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
