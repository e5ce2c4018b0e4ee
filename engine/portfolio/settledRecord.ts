/*
 * Turns the settled sides of the wallet into a record of rows and totals. Sides that the ledger
 * still lists one by one become rows, while older ones exist only as sums in `earlierSides`, so
 * the totals add both and may count more than the rows show.
 */
import type { SettledRecord, SettledRow } from "#model/engine/terminalPortfolio";
import { roundCents, sumUsd } from "../money/dollars";
import type { World } from "../world/world";
import { nameContracts, nameOutcome } from "./describeHolding";
import { listSettled, type SettledSide } from "./settledSides";
import { isDust } from "./walletPortfolio";

/** The wallet's true record: each side of each settled market, counted from the fills. */
export function describeSettled(world: World): SettledRecord {
  const sides = listSettled(world, "wallet");
  const heldBothSides = findBothSides(sides);
  const earlier = world.ledger.account("wallet").earlierSides();
  // Adds the listed sides to the older ones: 3 won earlier and 2 listed as won give 5, with only 2
  // rows to show for it.
  const count = (outcome: "won" | "lost" | "closedOut") =>
    earlier[outcome] + sides.filter((side) => side.outcome === outcome).length;
  // A listed market counts once even if both its sides have a row, hence the set of ids.
  const markets =
    earlier.won +
    earlier.lost +
    earlier.closedOut +
    new Set(sides.map(({ conditionId }) => conditionId)).size;
  const walletReadable = world.wallet.isConnected();
  return {
    rows: sides.map((side) => describeRow(world, side, heldBothSides.has(side.conditionId))),
    totals: {
      won: count("won"),
      lost: count("lost"),
      bothSides: heldBothSides.size,
      closedOut: count("closedOut"),
      unknown: 0,
      markets,
      settledMarkets: markets,
      rows: sides.length,
      pnlUsd: roundCents(earlier.pnlUsd + sumUsd(sides, ({ pnlUsd }) => pnlUsd)),
      pnlMissingRows: 0,
      feesUsd: roundCents(earlier.feesUsd + sumUsd(sides, ({ feesUsd }) => feesUsd)),
      feesKnown: true,
      unknownRows: 0,
    },
    walletReadable,
    fetchedAt: world.nowIso(),
    note: null,
  };
}

function describeRow(world: World, settled: SettledSide, bothSides: boolean): SettledRow {
  const { outcome, contracts, avgCostCents, costUsd, payoutUsd, pnlUsd, settledAt } = settled;
  // If the market isn't found, or has no outcome, the label below stays empty and the rest of the
  // row is still filled.
  const market = world.markets.find(settled.conditionId);
  const winner = market && world.markets.outcome(market);
  return {
    ...nameContracts(world, settled),
    outcome,
    contracts,
    avgCostCents,
    costUsd,
    payoutUsd,
    pnlUsd,
    feesKnown: true,
    settledAt: new Date(settledAt).toISOString(),
    bothSides,
    inWallet: world.wallet.isConnected() ? isDust(world, settled) : null,
    resolvedOutcomeLabel: market && winner && (nameOutcome(market, winner) ?? winner.toUpperCase()),
  };
}

function findBothSides(sides: SettledSide[]): Set<string> {
  // Sold-out sides go first, because only sides held until settlement count. `listSettled` gives
  // one entry for each side, so an id that comes again must be the other side: in m1, m2, m1 the
  // last has index 2 but is first found at 0, which leaves m1.
  const held = sides.filter(({ outcome }) => outcome !== "closedOut").map(({ conditionId }) => conditionId);
  return new Set(held.filter((conditionId, index) => held.indexOf(conditionId) !== index));
}
