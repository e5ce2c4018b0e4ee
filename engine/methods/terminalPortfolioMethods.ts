/*
 * Hands portfolio and record requests to the functions that read them from the world; nothing is
 * computed or kept here.
 */
import { listOrderLog } from "../orders/orderLog";
import { listFills, reconcileFills } from "../portfolio/fillLedger";
import { describePaper } from "../portfolio/paperPortfolio";
import { describeSettled } from "../portfolio/settledRecord";
import { describeWallet } from "../portfolio/walletPortfolio";
import type { MethodTable } from "./methodTable";

export const terminalPortfolioMethods: MethodTable<
  | "terminalPortfolio"
  | "terminalPaperPortfolio"
  | "terminalSettled"
  | "terminalFills"
  | "terminalOrderLog"
  | "terminalReconcile"
> = {
  terminalPortfolio: describeWallet,
  terminalPaperPortfolio: describePaper,
  terminalSettled: describeSettled,
  // Passes null on as undefined, the only value for which a default parameter steps in.
  terminalFills: (world, { limit }) => listFills(world, limit ?? undefined),
  // Null is treated as for the fills.
  terminalOrderLog: (world, { limit }) => listOrderLog(world, limit ?? undefined),
  terminalReconcile: reconcileFills,
};
