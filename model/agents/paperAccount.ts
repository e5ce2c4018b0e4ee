import type { Maybe } from "../engine/maybe";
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

/** Realised and open P&L, the open part summed from the positions when no total is given. Null when one has no mark. */
export function markedPaperPnl(account: MaybeAccount): number | null {
  if (!account?.portfolio) return null;
  const { realizedPnlUsd, totalUnrealizedPnlUsd, positions } = account.portfolio;
  const openParts =
    totalUnrealizedPnlUsd === undefined
      ? (positions ?? []).map(({ unrealizedPnlUsd }) => unrealizedPnlUsd)
      : [totalUnrealizedPnlUsd];
  return sumIfAllKnown([realizedPnlUsd, ...openParts]);
}

/** Null unless every amount is a finite number: a part must not pass for the whole. */
export function sumIfAllKnown(amounts: readonly Maybe<number>[]): number | null {
  const isKnown = (amount: Maybe<number>): amount is number => Number.isFinite(amount);
  return amounts.every(isKnown) ? amounts.reduce((sum, amount) => sum + amount, 0) : null;
}

/** Whether the agent has traded on paper at all. */
export function hasPaperActivity(account: MaybeAccount): boolean {
  if (!account?.portfolio) return false;
  const hasFill = account.orders?.orders.some(({ filledSize }) => (filledSize ?? 0) > 0);
  const hasResult = Math.abs(account.portfolio.realizedPnlUsd ?? 0) > SMALLEST_PNL_USD;
  return Boolean(paperPositionCount(account)) || Boolean(hasFill) || hasResult;
}
