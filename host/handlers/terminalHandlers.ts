import type { GroupHandlers } from "./handlerTable";
import { terminalMarketHandlers } from "./terminalMarketHandlers";
import { terminalOrderHandlers } from "./terminalOrderHandlers";
import { terminalPaperHandlers } from "./terminalPaperHandlers";
import { terminalPortfolioHandlers } from "./terminalPortfolioHandlers";

export const terminalHandlers = {
  terminal: {
    ...terminalMarketHandlers,
    ...terminalOrderHandlers,
    ...terminalPortfolioHandlers,
    ...terminalPaperHandlers,
  },
} satisfies { terminal: GroupHandlers<"terminal"> };
