/*
 * Turns a ledger holding into the position that a portfolio page shows, and names its contracts
 * and outcomes in words. The mark price decides much of the result: without it, value and
 * unrealized profit are null as well, and the field is listed among the unknowns. Where the cost
 * is said to come from depends on whether the fills behind the holding are reconciled.
 */
import type { Complete } from "#model/engine/maybe";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { OFFLINE_NOTE, stamp } from "../marketData/describeMarket";
import type { Market } from "../markets/market";
import { amountOf, roundCents } from "../money/dollars";
import type { AccountName, Holding, MarketSide } from "../money/ledger";
import type { World } from "../world/world";
import { isReconciled } from "./fillLedger";

export function describeHolding(
  world: World,
  account: AccountName,
  holding: Holding,
): Complete<WalletPosition> {
  const { conditionId, side, size, costUsd, avgCostCents } = holding;
  const market = world.markets.find(conditionId);
  const markCents =
    market && !world.config.terminalOfflineMode ? world.markets.quote(market, side).midCents : null;
  // Null, not zero, stands for a missing price, so that a holding is not shown as worthless. With
  // a price, 10 contracts that cost $4.00 and stand at 55¢ are worth $5.50, an unrealized gain of
  // $1.50.
  const valueUsd = markCents === null ? null : amountOf(size, markCents);
  const isLedgerComplete = isBasisKnown(world, account, holding);
  const now = world.now();
  return {
    ...nameContracts(world, holding),
    size,
    avgCostCents,
    basisSource: isLedgerComplete ? "ledger" : "data-api",
    markCents,
    valueUsd,
    unrealizedPnlUsd: valueUsd === null ? null : roundCents(valueUsd - costUsd),
    settled: false,
    resolvedOutcome: null,
    redeemable: false,
    unreconciled: false,
    sources: {
      avgCost: isLedgerComplete ? stamp("ledger", now, 0) : stamp("data-api", now, 20),
      ...(markCents !== null && { probability: stamp("clob-ws", now, 0.4) }),
    },
    unknowns: markCents === null ? [{ field: "markCents", reason: OFFLINE_NOTE }] : [],
  };
}

/** Says what contracts are of, in words that a page can show. */
export function nameContracts({ markets }: World, { conditionId, side }: MarketSide) {
  const market = markets.find(conditionId);
  const title = market?.title ?? null;
  return { conditionId, title, side, sideLabel: market && nameOutcome(market, side) };
}

/** The outcome's own word, such as a team's name; null where YES and NO say it all. */
export function nameOutcome(market: Market, side: ContractSide): string | null {
  // The first outcome belongs to YES and the second to NO, so their order in the market matters.
  const name = market.outcomes[side === "yes" ? 0 : 1];
  return name.toLowerCase() === side ? null : name;
}

function isBasisKnown(world: World, account: AccountName, { conditionId, side }: Holding): boolean {
  // One unreconciled fill of the same market and side is enough to name the other source; fills of
  // the opposite side don't count.
  return world.ledger
    .account(account)
    .fills()
    .every((fill) => fill.conditionId !== conditionId || fill.side !== side || isReconciled(world, fill));
}
