import type { Complete } from "#model/engine/maybe";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { nameContracts } from "./describeHolding";
import type { SettledSide } from "./settledSides";

/** For so long a settled position stays listed with its result, so that nobody finds it gone without a word. */
const NEW_RESULT_MS = 6 * HOUR_MS;

export function isNewResult({ now }: World, { outcome, settledAt }: SettledSide): boolean {
  return outcome !== "closedOut" && settledAt > now() - NEW_RESULT_MS;
}

/** The payout is cash by now, so what is listed is worth nothing more. */
export function describeSettledHolding(world: World, settled: SettledSide): Complete<WalletPosition> {
  const { side, outcome, contracts, avgCostCents, pnlUsd } = settled;
  const hasWon = outcome === "won";
  const otherSide = side === "yes" ? "no" : "yes";
  return {
    ...nameContracts(world, settled),
    size: contracts,
    avgCostCents,
    basisSource: "ledger",
    markCents: hasWon ? 100 : 0,
    valueUsd: 0,
    unrealizedPnlUsd: pnlUsd,
    settled: true,
    resolvedOutcome: hasWon ? side : otherSide,
    redeemable: false,
    unreconciled: false,
    sources: {},
    unknowns: [],
  };
}
