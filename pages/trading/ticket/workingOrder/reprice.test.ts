/*
 * Checks which price and size draftReplacement gives a replacement, and when it gives none.
 */
import { expect, it } from "vitest";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { draftReplacement } from "./reprice";

/**
 * With no remaining size from the exchange, what is left has to be worked out: 10 - 4 = 6, the
 * size most cases expect.
 */
const order = { action: "buy", size: 10, filledSize: 4, remainingSize: null } as WorkingOrder;

// Each case lays its changes over the order above. A touch of 45.5 gives 46 to a buy and 45 to a
// sell, so both still reach it.
it.each<[string, Partial<WorkingOrder>, { priceCents: number; size: number } | null]>([
  ["buys what is left at the next whole cent up", { bestTouchCents: 45.5 }, { priceCents: 46, size: 6 }],
  [
    "sells at the next whole cent down",
    { action: "sell", bestTouchCents: 45.5 },
    { priceCents: 45, size: 6 },
  ],
  ["sells at a bid below 1¢ itself", { action: "sell", bestTouchCents: 0.3 }, { priceCents: 0.3, size: 6 }],
  ["never sells without a limit", { action: "sell", bestTouchCents: 0 }, { priceCents: 0.1, size: 6 }],
  ["never buys without a limit", { bestTouchCents: 100 }, { priceCents: 99.9, size: 6 }],
  ["takes a whole touch as it is", { bestTouchCents: 46.00000000000001 }, { priceCents: 46, size: 6 }],
  [
    "believes the exchange about what is left",
    { bestTouchCents: 9, remainingSize: 5 },
    { priceCents: 9, size: 5 },
  ],
  ["is impossible without a touch", { bestTouchCents: null }, null],
  ["is impossible with nothing left", { bestTouchCents: 9, remainingSize: 0 }, null],
  ["is impossible without a size", { bestTouchCents: 9, size: null }, null],
])("the replacement %s", (_, changes, replacement) => {
  const drafted = draftReplacement({ ...order, ...changes });
  // Only the named fields are compared, so confirmUsd is free to differ.
  if (replacement) expect(drafted).toMatchObject({ ...replacement, orderType: "FAK", paper: false });
  else expect(drafted).toBeNull();
});
