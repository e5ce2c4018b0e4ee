import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import type { EngineAnswers } from "#ui/shell/store/engineAnswers";
import { type EngineData, useEngineRecords } from "#ui/shell/store/useEngineData";

export const MAX_HOURS = 168;
const PERIOD_MS = 30_000;

const question = ["equity", MAX_HOURS] as const;
const readSeries = () => tavrek.data.pnlSeries(MAX_HOURS);

/** Lets a window that opens on the Dashboard have the curve in its first frame. */
export async function prefetchEquitySeries(answers: EngineAnswers): Promise<void> {
  await answers.ask(JSON.stringify(question), readSeries);
}

/** The account's value over the last week. */
export function useEquitySeries(): EngineData<PnlPoint[]> {
  return useEngineRecords(question, readSeries, { everyMs: PERIOD_MS, followsAccount: true });
}
