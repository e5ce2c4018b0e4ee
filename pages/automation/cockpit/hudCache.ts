import { useEffect } from "react";
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { usePollCache } from "#ui/kit/polling/usePollCache";
import { createLedgerCache } from "#ui/shell/store/ledgerCaches";
import { useLedgerData } from "#ui/shell/store/useLedgerData";
import { Store } from "#ui/state/store";
import { advanceHudChart, emptyHudChart } from "./hudChart";

interface CryptoState {
  snapshot: Crypto15mSnapshot;
  status: Crypto15mStatus;
}

const CRYPTO_PERIOD_MS = 2500;
const PNL_PERIOD_MS = 30_000;
const PNL_HOURS = 24;

/** Outlives the page, so that the next visit starts with the last data. */
export const hudCache = {
  crypto: createLedgerCache<CryptoState>(),
  pnlSeries: createLedgerCache<PnlPoint[]>(),
  chart: new Store(emptyHudChart),
};

/** Keeps the cache up to date while the page is open. A failed poll leaves the last data. */
export function useHudPolls(): CryptoState | null {
  usePollCache(hudCache.pnlSeries, useLedgerData(readPnlSeries, PNL_PERIOD_MS));
  const { data } = usePollCache(hudCache.crypto, useLedgerData(readCryptoState, CRYPTO_PERIOD_MS));
  useEffect(() => {
    if (data) hudCache.chart.set(advanceHudChart(hudCache.chart.getSnapshot(), data.snapshot.assets));
  }, [data]);
  return data;
}

function readPnlSeries(): Promise<PnlPoint[]> {
  return tavrek.data.pnlSeries(PNL_HOURS);
}

async function readCryptoState(): Promise<CryptoState> {
  const [snapshot, status] = await Promise.all([tavrek.crypto15m.snapshot(), tavrek.crypto15m.status()]);
  return { snapshot, status };
}
