/*
 * Decides which of the wallet's fills are known, lists those and reconciles the rest. A reconcile
 * copies no fills: it saves the current time, and outside fills up to that time count as known
 * from then on.
 */
import type { FillLedger, ReconcileResult } from "#model/engine/terminalPortfolio";
import type { Fill } from "../money/ledger";
import type { World } from "../world/world";

/** Trades made outside the application enter the ledger with the next reconcile. */
function openRecord({ saved }: World) {
  return saved.section("reconcile", { reconciledAt: 0 });
}

/** What settled is known by then: its payout names the fills. */
export function isReconciled(world: World, fill: Fill): boolean {
  // The saved time starts at 0, so outside fills wait for a first reconcile unless their market
  // has closed.
  if (fill.origin !== "external" || fill.at <= openRecord(world).value.reconciledAt) return true;
  const market = world.markets.find(fill.conditionId);
  return market !== null && !world.markets.isOpen(market);
}

/** Every known fill of the wallet, newest first. */
export function listFills(world: World, limit: number): FillLedger {
  // The limit applies after the filter, so unreconciled fills take up no places.
  const fills = world.ledger
    .account("wallet")
    .fills()
    .filter((fill) => isReconciled(world, fill))
    .slice(0, limit)
    .map(({ id, at, conditionId, action, side, size, priceCents, amountUsd, feeUsd }) => ({
      id,
      ts: new Date(at).toISOString(),
      conditionId,
      title: world.markets.find(conditionId)?.title ?? null,
      action,
      side,
      size,
      priceCents,
      costUsd: amountUsd,
      feeUsd,
    }));
  return { fills, fetchedAt: world.nowIso(), note: null };
}

export function reconcileFills(world: World): ReconcileResult {
  const counts = { inserted: 0, matched: 0, corrected: 0, unmapped: 0, scanned: 0 };
  if (!world.wallet.isConnected()) {
    return { ...counts, complete: false, note: "No wallet is connected, so there are no fills to read." };
  }
  const fills = world.ledger.account("wallet").fills();
  // Counted before the new time is saved, since afterwards these fills would count as known. With
  // 7 fills of its own, 2 new outside ones and 1 reconciled earlier, it reports 7 matched, 2
  // inserted and 10 scanned.
  const inserted = fills.filter((fill) => !isReconciled(world, fill)).length;
  const matched = fills.filter(({ origin }) => origin !== "external").length;
  openRecord(world).save({ reconciledAt: world.now() });
  return { ...counts, inserted, matched, scanned: fills.length, complete: true, note: null };
}
