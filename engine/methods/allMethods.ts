import { agentMethods } from "./agentMethods";
import { automationMethods } from "./automationMethods";
import { hostMethods } from "./hostMethods";
import { ledgerMethods } from "./ledgerMethods";
import type { MethodTable } from "./methodTable";
import { terminalMarketMethods } from "./terminalMarketMethods";
import { terminalOrderMethods } from "./terminalOrderMethods";
import { terminalPortfolioMethods } from "./terminalPortfolioMethods";

/** Every request that the practice engine answers, one family after the other. */
export const allMethods: MethodTable = {
  ...hostMethods,
  ...ledgerMethods,
  ...terminalMarketMethods,
  ...terminalOrderMethods,
  ...terminalPortfolioMethods,
  ...automationMethods,
  ...agentMethods,
};
