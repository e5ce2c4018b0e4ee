/*
 * Compares the contracts in the wallet with those of the open positions, by market and side, and
 * works out which positions to add or change so that they agree. The result is handed back as
 * drafts and changed records, and applying it is left to the caller. A surplus in the wallet
 * becomes an external position or joins the one there is; a shortfall is booked as a sale. Amounts
 * come from a fitting trade if there is one, otherwise from the holding's cost or the middle
 * price.
 */
import type { ContractSide } from "#model/engine/terminalMarkets";
import { dropFloatError } from "#model/values/dropFloatError";
import { amountOf, partOf, roundCents } from "../money/dollars";
import type { Fill, Holding } from "../money/ledger";
import { sideKey } from "../money/sideKey";
import type { WorldCore } from "../world/worldCore";
import { draftPosition } from "./draftPosition";
import { holdsContracts, type PositionDraft, type PositionRecord, sellContracts } from "./positionRecord";

interface WalletDifference {
  /** Holdings that no position tells of. */
  imported: PositionDraft[];
  /**
   * Whole records with their new figures.
   */
  changed: PositionRecord[];
}

/** Smaller differences are left over by rounding. */
const SMALLEST_DIFFERENCE = 0.01;

/** Contracts that another engine holds and keeps in a list of its own. */
export type CountElsewhere = (conditionId: string, side: ContractSide) => number;

/**
 * What has to change so that the engines' positions hold exactly what the wallet holds. `trade` is the one that
 * made the difference; without it nobody knows at which price that happened.
 */
export function compareWithWallet(
  world: WorldCore,
  openPositions: readonly PositionRecord[],
  countElsewhere: CountElsewhere,
  trade?: Fill,
): WalletDifference {
  const holdings = new Map(
    world.ledger
      .account("wallet")
      .holdings()
      .map((holding) => [sideKey(holding), holding]),
  );
  // Positions in closed markets are left out, so that a payout which empties the wallet isn't
  // taken for a sale.
  const tracked = openPositions.filter(
    (position) => holdsContracts(position) && isMarketOpen(world, position),
  );
  const difference: WalletDifference = { imported: [], changed: [] };

  // Both lists of keys are needed: the holdings alone would miss a position whose contracts have
  // all left the wallet, the positions alone a holding that nobody tracks.
  for (const key of new Set([...holdings.keys(), ...tracked.map(keyOfPosition)])) {
    const holding = holdings.get(key);
    const positions = tracked.filter((position) => keyOfPosition(position) === key);
    const trackedSize = positions.reduce((sum, { filledContracts }) => sum + filledContracts, 0);
    const elsewhere = holding ? countElsewhere(holding.conditionId, holding.side) : 0;
    // Above zero the wallet holds more than is told of, below zero contracts are gone. 100 in the
    // wallet, 30 elsewhere and 50 tracked leave 20 to import; 40 in the wallet and 50 tracked give
    // -10, a sale of 10.
    const missing = (holding?.size ?? 0) - elsewhere - trackedSize;

    if (missing > SMALLEST_DIFFERENCE && holding) {
      const found = importHolding(world, holding, missing, trade);
      const own = positions.find(({ signalSource }) => signalSource === "external");
      if (found && own) difference.changed.push(joinPosition(own, found));
      else if (found) difference.imported.push(found);
    }
    // With a surplus the size passed is negative, and takeSold stops at once without a change.
    difference.changed.push(...takeSold(world, positions, -missing, trade));
  }
  return difference;
}

/** Contracts found in the wallet go first: they are the user's own. */
function takeSold(
  world: WorldCore,
  positions: readonly PositionRecord[],
  soldSize: number,
  trade?: Fill,
): PositionRecord[] {
  const now = world.nowIso();
  const changed: PositionRecord[] = [];
  let gone = 0;
  // toSorted leaves the caller's list as it is and keeps positions of equal rank in their given
  // order.
  for (const position of positions.toSorted((a, b) => rankOf(a) - rankOf(b))) {
    // A sale of 30 over positions of 20 and 50 takes 20 from the first and 10 from the second.
    const size = Math.min(soldSize - gone, position.filledContracts);
    if (size <= SMALLEST_DIFFERENCE) break;
    // Each position gets its slice of the proceeds after the fee. In a trade of 30 the slices run
    // from 0 to 20/30 and from 20/30 to 1, so they meet without a gap.
    const proceedsUsd = trade
      ? partOf(trade.amountUsd - trade.feeUsd, gone / trade.size, (gone + size) / trade.size)
      : valueAtMid(world, position, size);
    changed.push(sellContracts(position, size, proceedsUsd, now));
    gone += size;
  }
  return changed;
}

function valueAtMid(
  { markets }: WorldCore,
  { conditionId, direction }: PositionRecord,
  size: number,
): number {
  const market = markets.find(conditionId);
  // A market that can't be found values the contracts at 0.
  return market ? amountOf(size, markets.quote(market, direction).midCents) : 0;
}

function importHolding(world: WorldCore, holding: Holding, size: number, trade?: Fill): PositionDraft | null {
  const market = world.markets.find(holding.conditionId);
  if (!market) return null;
  // A trade sets the cost only if it bought this very market and side; otherwise the holding's own
  // average applies. costUsd is added to the trade so that both read alike below.
  const isJustBought = trade?.action === "buy" && sideKey(trade) === sideKey(holding);
  const bought = isJustBought ? { ...trade, costUsd: trade.amountUsd } : holding;
  // Only the untracked part is imported: 20 of 50 contracts that cost $30 are a share of 0.4 and
  // carry $12.
  const share = size / bought.size;
  // Dollars per contract become cents with one decimal: 0.6234 gives 62.3.
  const priceCents = Math.round((bought.costUsd / bought.size) * 1000) / 10;
  // The draft describes an order just submitted, so the fields that make it a filled one have to
  // follow the spread.
  return {
    ...draftPosition(
      { source: "external", market, side: holding.side, contracts: size, limitCents: priceCents },
      world.nowIso(),
    ),
    status: "filled",
    filledContracts: size,
    avgFillPriceCents: priceCents,
    costUsd: roundCents(bought.costUsd * share),
    feeUsd: roundCents(bought.feeUsd * share),
  };
}

/** An order may fill in many parts: what the user holds of one side is one position. */
function joinPosition(position: PositionRecord, bought: PositionDraft): PositionRecord {
  const filledContracts = dropFloatError(position.filledContracts + bought.filledContracts);
  // The average price is worked out anew from the joined sums: 10 contracts for $4 and 30 for $18
  // make $22 over 40, or 55 cents.
  const costUsd = roundCents((position.costUsd ?? 0) + (bought.costUsd ?? 0));
  return {
    ...position,
    lastUpdated: bought.createdAt,
    filledContracts,
    targetContracts: filledContracts,
    avgFillPriceCents: Math.round((costUsd / filledContracts) * 1000) / 10,
    costUsd,
    feeUsd: roundCents(position.feeUsd + bought.feeUsd),
  };
}

/** A market that has just closed pays out by itself. */
function isMarketOpen(world: WorldCore, { conditionId }: PositionRecord): boolean {
  const market = world.markets.find(conditionId);
  return market !== null && world.markets.isOpen(market);
}

function rankOf(position: PositionRecord): number {
  return position.signalSource === "external" ? 0 : 1;
}

function keyOfPosition({ conditionId, direction }: PositionRecord): string {
  // A position calls its side direction; renaming it gives the same key as the wallet's holding.
  return sideKey({ conditionId, side: direction });
}
