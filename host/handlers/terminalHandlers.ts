/*
 * Joins five sets of handlers into the one `terminal` group. Where two sets had the same key, the
 * later spread would win; `satisfies` checks the joined object against the group's type.
 */
import type { GroupHandlers } from "./handlerTable";
import { repriceHandlers } from "./repriceHandlers";
import { terminalMarketHandlers } from "./terminalMarketHandlers";
import { terminalOrderHandlers } from "./terminalOrderHandlers";
import { terminalPaperHandlers } from "./terminalPaperHandlers";
import { terminalPortfolioHandlers } from "./terminalPortfolioHandlers";

export const terminalHandlers = {
  terminal: {
    ...terminalMarketHandlers,
    ...terminalOrderHandlers,
    ...repriceHandlers,
    ...terminalPortfolioHandlers,
    ...terminalPaperHandlers,
  },
} satisfies { terminal: GroupHandlers<"terminal"> };
