import type { StandingInstruction, WorkingOrder } from "#model/engine/terminalOrders";
import type {
  LedgerFill,
  OrderLogEntry,
  PaperOrder,
  PaperPortfolio,
  WalletPortfolio,
} from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { type PartReaders, usePolledParts } from "#ui/kit/polling/usePolledParts";
import { useCashMoves } from "#ui/shell/store/useCashMoves";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import type { TrackTab } from "./trackTabs";

/** Everything that the page shows of the engine's ledgers. */
export interface TrackData {
  wallet: WalletPortfolio;
  standing: StandingInstruction[];
  orders: WorkingOrder[];
  fills: LedgerFill[];
  log: OrderLogEntry[];
  paper: PaperPortfolio;
  paperOrders: PaperOrder[];
}

type Readers = PartReaders<TrackData>;

const REFRESH_MS = 12_000;
const NEWEST_ROWS = 200;

const readersOfEachTab: Readers = {
  wallet: () => tavrek.terminal.portfolio(),
  standing: async () => (await tavrek.terminal.standing({ action: "list" })).instructions ?? [],
};
const readersOfOneTab: Partial<Record<TrackTab, Readers>> = {
  orders: { orders: async () => (await tavrek.terminal.orders()).orders ?? [] },
  fills: { fills: async () => (await tavrek.terminal.fills(NEWEST_ROWS)).fills ?? [] },
  log: { log: async () => (await tavrek.terminal.orderLog(NEWEST_ROWS)).orders ?? [] },
  paper: {
    paper: () => tavrek.terminal.paperPortfolio(),
    paperOrders: async () => (await tavrek.terminal.paperOrders(NEWEST_ROWS)).orders ?? [],
  },
};

/** What the open tab shows; the data of other tabs is not polled. */
export function useTrackData(tab: TrackTab) {
  const polled = usePolledParts({ ...readersOfEachTab, ...readersOfOneTab[tab] }, REFRESH_MS, [
    tab,
    useEngineRunning(),
  ]);
  useCashMoves(polled.reload);
  return polled;
}
