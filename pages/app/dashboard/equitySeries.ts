/*
 * Keeps a question and the call that answers it in one object, so the polling hook and a prefetch
 * ask the same thing.
 */
import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";

export const MAX_HOURS = 168;
const PERIOD_MS = 30_000;

export const equityRequest = {
  question: ["equity", MAX_HOURS],
  // Reads the same constant as the question, so the key and the requested span can't differ.
  ask: () => tavrek.data.pnlSeries(MAX_HOURS),
} as const;

/** The account's value over the last week. */
export function useEquitySeries(): EngineData<PnlPoint[]> {
  const { question, ask } = equityRequest;
  return useEngineData(question, ask, { everyMs: PERIOD_MS, followsAccount: true });
}
