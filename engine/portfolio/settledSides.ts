import type { RecordOutcome } from "#model/engine/terminalPortfolio";
import { roundCents } from "../money/dollars";
import type { AccountName, ClosedHolding } from "../money/ledger";
import { sideKey } from "../money/sideKey";
import type { World } from "../world/world";

/** One side of a settled market over the whole time in which it was traded. */
export interface SettledSide
  extends Pick<ClosedHolding, "conditionId" | "side" | "avgCostCents" | "costUsd" | "feesUsd" | "pnlUsd"> {
  outcome: Exclude<RecordOutcome, "unknown">;
  /** Outstanding when the market settled. */
  contracts: number;
  /** Of the settlement, without earlier sales. */
  payoutUsd: number;
  settledAt: number;
}

/** Newest first. A side that was sold out and bought again is one entry, as its market settled once. */
export function listSettled(world: World, account: AccountName): SettledSide[] {
  const sides = new Map<string, SettledSide>();
  for (const holding of world.ledger.account(account).closed()) {
    const settledAt = findSettlement(world, holding);
    if (settledAt === null) continue;
    const key = sideKey(holding);
    const other = sides.get(key);
    const side = describeSide(holding, settledAt);
    sides.set(key, other ? joinSides(other, side) : side);
  }
  return [...sides.values()].sort((a, b) => b.settledAt - a.settledAt);
}

/** Null while the market can still be traded, which only what was sold out before can be. */
function findSettlement(
  { markets }: World,
  { conditionId, outcome, closedAt }: ClosedHolding,
): number | null {
  if (outcome !== "sold") return closedAt;
  const market = markets.find(conditionId);
  return market && !markets.isOpen(market) ? market.closesAt : null;
}

function describeSide(holding: ClosedHolding, settledAt: number): SettledSide {
  const { conditionId, side, outcome, size: contracts, avgCostCents, costUsd, feesUsd, pnlUsd } = holding;
  return {
    conditionId,
    side,
    outcome: outcome === "sold" ? "closedOut" : outcome,
    contracts,
    avgCostCents,
    costUsd,
    payoutUsd: outcome === "won" ? roundCents(contracts) : 0,
    feesUsd,
    pnlUsd,
    settledAt,
  };
}

function joinSides(a: SettledSide, b: SettledSide): SettledSide {
  const held = a.outcome === "closedOut" ? b : a;
  const boughtSize = a.costUsd / a.avgCostCents + b.costUsd / b.avgCostCents;
  return {
    ...held,
    avgCostCents: (a.costUsd + b.costUsd) / boughtSize,
    costUsd: roundCents(a.costUsd + b.costUsd),
    feesUsd: roundCents(a.feesUsd + b.feesUsd),
    pnlUsd: roundCents(a.pnlUsd + b.pnlUsd),
  };
}
