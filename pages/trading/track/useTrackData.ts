import type { StandingInstruction, WorkingOrder } from "#model/engine/terminalOrders";
import type {
  LedgerFill,
  OrderLogEntry,
  PaperOrder,
  PaperPortfolio,
  WalletPortfolio,
} from "#model/engine/terminalPortfolio";
import { filterKeys } from "#model/values/filterKeys";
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

/** The host's answers for a stopped engine are empty, and must not pass for empty lists once it runs again. */
const unknownList: never[] = [];

const readersOfEachTab: Readers = {
  wallet: () => tavrek.terminal.portfolio(),
  standing: readStanding,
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
const unknownLists: Readers = Object.fromEntries(
  ["standing", "orders", "fills", "log", "paperOrders"].map((part) => [part, async () => unknownList]),
);

/** What the open tab shows; the data of other tabs is not polled. */
export function useTrackData(tab: TrackTab) {
  const isEngineRunning = useEngineRunning();
  const readers = { ...readersOfEachTab, ...readersOfOneTab[tab], ...(!isEngineRunning && unknownLists) };
  const polled = usePolledParts(readers, REFRESH_MS, [tab, isEngineRunning]);
  useCashMoves(polled.reload);
  const parts = isEngineRunning ? filterKeys(polled.parts, (_, part) => part !== unknownList) : polled.parts;
  return { ...polled, parts };
}

async function readStanding(): Promise<StandingInstruction[]> {
  const { instructions, error } = await tavrek.terminal.standing({ action: "list" });
  if (error) throw new Error(error);
  return instructions ?? [];
}
