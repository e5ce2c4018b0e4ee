import { amountOf, roundCents } from "../money/dollars";
import type { Fill, Holding } from "../money/ledger";
import type { World } from "../world/world";
import { draftPosition } from "./draftPosition";
import { holdsContracts, type PositionRecord, shrinkPosition } from "./positionRecord";

export interface WalletDifference {
  /** Holdings that no engine knows of. */
  imported: Omit<PositionRecord, "id">[];
  changed: PositionRecord[];
}

/** Smaller differences are left over by rounding. */
const SMALLEST_DIFFERENCE = 0.01;

/** What has to change so that the engines' positions hold exactly what the wallet holds. */
export function compareWithWallet(
  world: World,
  openPositions: readonly PositionRecord[],
  sale?: Fill,
): WalletDifference {
  const now = world.nowIso();
  const wallet = world.ledger.account("wallet");
  const holdings = new Map(wallet.holdings().map((holding) => [keyOf(holding), holding]));
  const tracked = openPositions.filter(
    (position) => holdsContracts(position) && isMarketOpen(world, position),
  );
  const difference: WalletDifference = { imported: [], changed: [] };

  for (const key of new Set([...holdings.keys(), ...tracked.map(keyOfPosition)])) {
    const holding = holdings.get(key);
    const positions = tracked.filter((position) => keyOfPosition(position) === key);
    const trackedSize = positions.reduce((sum, { filledContracts }) => sum + filledContracts, 0);
    const missing = (holding?.size ?? 0) - sizeOfCryptoEngine(world, key) - trackedSize;

    if (missing > SMALLEST_DIFFERENCE && holding) {
      const position = importHolding(world, holding, missing);
      if (position) difference.imported.push(position);
    }
    // Contracts found in the wallet go first: they are the user's own.
    let surplus = -missing;
    for (const position of positions.toSorted((a, b) => rankOf(a) - rankOf(b))) {
      if (surplus <= SMALLEST_DIFFERENCE) break;
      const size = Math.min(surplus, position.filledContracts);
      difference.changed.push(shrinkPosition(position, size, valueOfSale(world, position, size, sale), now));
      surplus -= size;
    }
  }
  return difference;
}

/** What these contracts brought, after their share of the fee. */
function valueOfSale(world: World, position: PositionRecord, size: number, sale?: Fill): number {
  if (sale) return roundCents(amountOf(size, sale.priceCents) - (sale.feeUsd * size) / sale.size);
  const market = world.markets.find(position.conditionId);
  return market ? amountOf(size, world.markets.quote(market, position.direction).midCents) : 0;
}

function importHolding(world: World, holding: Holding, size: number): Omit<PositionRecord, "id"> | null {
  const market = world.markets.find(holding.conditionId);
  if (!market) return null;
  const limitCents = Math.round(holding.avgCostCents * 10) / 10;
  return {
    ...draftPosition(
      { source: "external", market, side: holding.side, contracts: size, limitCents },
      world.nowIso(),
    ),
    status: "filled",
    filledContracts: size,
    avgFillPriceCents: limitCents,
    costUsd: roundCents((holding.costUsd * size) / holding.size),
  };
}

/** The crypto engine keeps a list of its own, so its contracts are nobody else's. */
function sizeOfCryptoEngine(world: World, key: string): number {
  return world.ledger
    .account("wallet")
    .fills()
    .filter((fill) => fill.origin === "crypto15m" && keyOf(fill) === key)
    .reduce((sum, { action, size }) => sum + (action === "buy" ? size : -size), 0);
}

/** A market that has just closed pays out by itself. */
function isMarketOpen(world: World, { conditionId }: PositionRecord): boolean {
  const market = world.markets.find(conditionId);
  return market !== null && world.markets.isOpen(market);
}

function rankOf(position: PositionRecord): number {
  return position.signalSource === "external" ? 0 : 1;
}

function keyOf({ conditionId, side }: Pick<Holding, "conditionId" | "side">): string {
  return `${conditionId}|${side}`;
}

function keyOfPosition({ conditionId, direction }: PositionRecord): string {
  return keyOf({ conditionId, side: direction });
}
