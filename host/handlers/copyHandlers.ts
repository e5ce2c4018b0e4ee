/*
 * Answers the status of copy trading, from the engine if it runs and with a fixed, idle status if
 * it doesn't.
 */
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

export const copyHandlers = {
  copy: {
    status: engineCall({
      method: "copyStatus",
      // Built anew for each request, with all switches off and no wallets.
      whenDown: () => ({
        enabled: false,
        authed: false,
        trading: false,
        wallets: [],
        openCopies: 0,
        todayPnlUsd: 0,
        lossLimitHit: false,
        sizing: { mode: "fixed", fixedUsd: 10, balancePct: 0.02 },
        maxConcurrent: 10,
        entryMaxCents: 95,
      }),
    }),
  },
} satisfies { copy: GroupHandlers<"copy"> };
