import type { AgentPaperAccount } from "../engine/mcp";

type MaybeAccount = AgentPaperAccount | null | undefined;

/** Anything closer to 0 comes from rounding. */
const SMALLEST_PNL_USD = 1e-9;

/** Null while the engine can't tell. */
export function paperPositionCount(account: MaybeAccount): number | null {
  return account?.portfolio?.positions?.length ?? null;
}
