/*
 * Turns the counts of a reconcile into one sentence for the user, reading an absent scanned as 0
 * and mentioning re-filed fills only when there are some.
 */
import type { ReconcileResult } from "#model/engine/terminalPortfolio";

/** Reconciled 214 fill(s) from Polymarket's ledger: 6 new, 5 order(s) matched. */
export function describeReconcile({ scanned, inserted, matched, corrected }: ReconcileResult): string {
  const refiled = corrected ? `, ${corrected} re-filed under the right outcome` : "";
  const counts = `${inserted} new, ${matched} order(s) matched${refiled}`;
  return `Reconciled ${scanned ?? 0} fill(s) from Polymarket's ledger: ${counts}.`;
}
