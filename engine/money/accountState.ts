/*
 * Replays one account's fills into cash, open lots and closed results. Each fill first settles the
 * markets that closed before it, then changes the lot for its market and side; a lot leaves the
 * open map when sold out or settled and becomes a record in closed. Fills must come in time order,
 * and settleUntil must be called for the wanted moment before cash or holdings are read, since
 * reading settles nothing.
 */
import type { ContractSide } from "#model/engine/terminalMarkets";
import { dropFloatError } from "#model/values/dropFloatError";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { roundCents } from "./dollars";
import type { ClosedHolding, Fill, Holding } from "./ledger";
import { sideKey } from "./sideKey";

/** Sizes below this are what rounding leaves behind. */
const SMALLEST_SIZE = 1e-6;

/**
 * size, costUsd and heldFeeUsd shrink with each sale; the bought, proceeds and fee totals only add
 * up, for the final record.
 */
interface OpenLot {
  market: Market;
  side: ContractSide;
  size: number;
  costUsd: number;
  boughtUsd: number;
  boughtSize: number;
  proceedsUsd: number;
  feesUsd: number;
  /** The part of the fees that bought what is still held. */
  heldFeeUsd: number;
  fillCount: number;
}

/** An account at one moment, worked out by playing its fills in time order; markets settle on the way. */
export class AccountState {
  readonly closed: ClosedHolding[] = [];
  realizedUsd = 0;
  feesUsd = 0;
  readonly #markets: MarketDirectory;
  readonly #open = new Map<string, OpenLot>();
  /** The next moment at which an open market closes. */
  #nextCloseAt = Number.POSITIVE_INFINITY;

  constructor(
    markets: MarketDirectory,
    public cashUsd: number,
  ) {
    this.#markets = markets;
  }

  play(fill: Fill): void {
    // Settling first keeps a payout due before this fill from being missed or mixed with it.
    this.settleUntil(fill.at);
    const key = sideKey(fill);
    const lot = this.#open.get(key) ?? this.#startLot(fill);
    // A fill for an unknown market, or a sale with nothing held, changes no money and leaves no
    // lot behind.
    if (!lot || (fill.action === "sell" && lot.size < SMALLEST_SIZE)) return;
    this.#open.set(key, lot);
    this.#nextCloseAt = Math.min(this.#nextCloseAt, lot.market.closesAt);
    lot.fillCount += 1;
    this.feesUsd = roundCents(this.feesUsd + fill.feeUsd);
    lot.feesUsd = roundCents(lot.feesUsd + fill.feeUsd);
    if (fill.action === "buy") {
      this.cashUsd = roundCents(this.cashUsd - fill.amountUsd - fill.feeUsd);
      // Fees count as realized at once; the price paid waits in costUsd until sale or settlement.
      this.realizedUsd = roundCents(this.realizedUsd - fill.feeUsd);
      lot.size = dropFloatError(lot.size + fill.size);
      lot.boughtSize += fill.size;
      lot.costUsd = roundCents(lot.costUsd + fill.amountUsd);
      lot.boughtUsd = roundCents(lot.boughtUsd + fill.amountUsd);
      lot.heldFeeUsd = roundCents(lot.heldFeeUsd + fill.feeUsd);
      return;
    }
    // Cost leaves in proportion: 10 shares bought for 4.00, of which 4 are sold for 2.00 with a
    // 0.05 fee, take 1.60 of cost along and realize 0.35.
    const soldCostUsd = roundCents((lot.costUsd * fill.size) / lot.size);
    this.cashUsd = roundCents(this.cashUsd + fill.amountUsd - fill.feeUsd);
    this.realizedUsd = roundCents(this.realizedUsd + fill.amountUsd - soldCostUsd - fill.feeUsd);
    // Must precede the change of lot.size, as the share sold is measured against the size before
    // the sale.
    lot.heldFeeUsd = roundCents(lot.heldFeeUsd * (1 - fill.size / lot.size));
    lot.size = dropFloatError(lot.size - fill.size);
    lot.costUsd = roundCents(lot.costUsd - soldCostUsd);
    lot.proceedsUsd = roundCents(lot.proceedsUsd + fill.amountUsd);
    if (lot.size < SMALLEST_SIZE) this.#close(key, lot, "sold", fill.at);
  }

  /** Pays out every market that has closed by then, the earliest first. */
  settleUntil(at: number): void {
    // Spares the search while nothing is due. After a lot is sold out this moment may be too
    // early, which costs only one idle pass.
    if (at < this.#nextCloseAt) return;
    const due = [...this.#open].filter(([, lot]) => lot.market.closesAt <= at);
    due.sort(([, a], [, b]) => a.market.closesAt - b.market.closesAt);
    for (const [key, lot] of due) {
      const isWon = this.#markets.outcome(lot.market, at) === lot.side;
      // A winning share pays one dollar, so 6 shares pay 6.00; a losing lot realizes its remaining
      // cost as a loss.
      const payoutUsd = isWon ? roundCents(lot.size) : 0;
      this.cashUsd = roundCents(this.cashUsd + payoutUsd);
      this.realizedUsd = roundCents(this.realizedUsd + payoutUsd - lot.costUsd);
      lot.proceedsUsd = roundCents(lot.proceedsUsd + payoutUsd);
      this.#close(key, lot, isWon ? "won" : "lost", lot.market.closesAt);
    }
    // With no open lots, Math.min without arguments gives Infinity, so nothing is due until the
    // next fill.
    this.#nextCloseAt = Math.min(...[...this.#open.values()].map((lot) => lot.market.closesAt));
  }

  holdings(): Holding[] {
    // The average covers what is still held, without fees: 2.40 for 6 shares is 40 cents.
    return [...this.#open.values()].map(({ market, side, size, costUsd, heldFeeUsd }) => ({
      conditionId: market.conditionId,
      side,
      size,
      costUsd,
      avgCostCents: (costUsd / size) * 100,
      feeUsd: heldFeeUsd,
    }));
  }

  /** Open positions at their mid, each rounded to the cent. */
  positionsUsd(at: number): number {
    let sumUsd = 0;
    for (const { market, side, size } of this.#open.values()) {
      // The mid is in cents, so 20 shares at 43 add 8.60.
      sumUsd += roundCents((size * this.#markets.quote(market, side, at).midCents) / 100);
    }
    return roundCents(sumUsd);
  }

  #startLot({ conditionId, side }: Fill): OpenLot | null {
    const market = this.#markets.find(conditionId);
    const nothing = {
      size: 0,
      costUsd: 0,
      boughtUsd: 0,
      boughtSize: 0,
      proceedsUsd: 0,
      feesUsd: 0,
      heldFeeUsd: 0,
      fillCount: 0,
    };
    return market && { market, side, ...nothing };
  }

  /**
   * Result over the lot's whole life: 4.00 bought, 8.00 received and 0.15 in fees give 3.85. A
   * sold lot reports size 0, a settled one the size it held at the close.
   */
  #close(key: string, lot: OpenLot, outcome: ClosedHolding["outcome"], closedAt: number): void {
    this.#open.delete(key);
    this.closed.push({
      conditionId: lot.market.conditionId,
      side: lot.side,
      closedAt,
      outcome,
      size: outcome === "sold" ? 0 : lot.size,
      avgCostCents: (lot.boughtUsd / lot.boughtSize) * 100,
      costUsd: lot.boughtUsd,
      proceedsUsd: lot.proceedsUsd,
      feesUsd: lot.feesUsd,
      fillCount: lot.fillCount,
      pnlUsd: roundCents(lot.proceedsUsd - lot.boughtUsd - lot.feesUsd),
    });
  }
}
