import type { AgentPaperAccount } from "../engine/mcp";

/** Null while the engine can't tell. */
type MaybeAccount = AgentPaperAccount | null | undefined;

/** Anything closer to 0 comes from rounding. */
const SMALLEST_PNL_USD = 1e-9;

export function paperPositionCount(account: MaybeAccount): number | null {
  return account?.portfolio?.positions?.length ?? null;
}

/** Realised and open P&L together; null when a part of it is unknown. */
export function paperAgentPnl(account: MaybeAccount): number | null {
  const realizedUsd = account?.portfolio?.realizedPnlUsd;
  const openUsd = account?.portfolio?.totalUnrealizedPnlUsd ?? (paperPositionCount(account) === 0 ? 0 : null);
  return typeof realizedUsd === "number" && typeof openUsd === "number" ? realizedUsd + openUsd : null;
}

/** Whether the agent has traded on paper at all. */
export function hasPaperActivity(account: MaybeAccount): boolean {
  if (!account?.portfolio) return false;
  const hasFill = account.orders?.orders.some(({ filledSize }) => (filledSize ?? 0) > 0);
  const hasResult = Math.abs(account.portfolio.realizedPnlUsd ?? 0) > SMALLEST_PNL_USD;
  return Boolean(paperPositionCount(account)) || Boolean(hasFill) || hasResult;
}
