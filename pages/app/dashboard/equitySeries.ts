import { useEffect } from "react";
import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import type { PolledData } from "#ui/kit/polling/usePolledData";
import { useLedgerData } from "#ui/shell/store/useLedgerData";

export const MAX_HOURS = 168;
const PERIOD_MS = 30_000;

const readSeries = () => tavrek.data.pnlSeries(MAX_HOURS);

let prefetched: PnlPoint[] | null = null;

/** Lets a window that opens on the Dashboard have the curve in its first frame. */
export async function prefetchEquitySeries(): Promise<void> {
  prefetched = await readSeries();
}

/** The account's value over the last week. A prefetched series stands in for the first reply only. */
export function useEquitySeries(): PolledData<PnlPoint[]> {
  const polled = useLedgerData(readSeries, PERIOD_MS);
  const { loading } = polled;
  useEffect(() => {
    if (!loading) prefetched = null;
  }, [loading]);
  return loading && prefetched ? { ...polled, data: prefetched, loading: false } : polled;
}
