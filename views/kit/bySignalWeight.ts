import type { SignalRecord } from "#model/engine/ledger";

/** Whales first, then the most dollars. */
export function bySignalWeight(a: SignalRecord, b: SignalRecord): number {
  const whaleLead = Number(b.source === "whale") - Number(a.source === "whale");
  return whaleLead || (b.dollarValue ?? 0) - (a.dollarValue ?? 0);
}
