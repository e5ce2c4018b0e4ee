/*
 * Reads the engine's ledgers for the track page, one named part at a time. `listPartsOf` tells
 * which parts a tab needs, and `readPart` fetches one through its entry in `readers`. A failed
 * read gives null, which is not the same as an empty list.
 */
import type { StandingInstruction, WorkingOrder } from "../../../model/engine/terminalOrders";
import type {
  LedgerFill,
  OrderLogEntry,
  PaperOrder,
  PaperPortfolio,
  WalletPortfolio,
} from "../../../model/engine/terminalPortfolio";
import { tavrek } from "../../../ui/bridge";
import type { TrackTab } from "../../../ui/kit/tables/terminalTables";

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

export type TrackPart = keyof TrackData;

/**
 * Caps fills, the order log and paper orders; the working orders are asked for without a limit.
 */
const NEWEST_ROWS = 200;

const shownByEachTab: TrackPart[] = ["wallet", "standing"];
const shownByOneTab: Partial<Record<TrackTab, TrackPart[]>> = {
  orders: ["orders"],
  fills: ["fills"],
  log: ["log"],
  paper: ["paper", "paperOrders"],
};

/**
 * The mapped type ties each part to a reader of the right type. A reply without its list becomes
 * an empty list here.
 */
const readers: { [Part in TrackPart]: () => Promise<TrackData[Part]> } = {
  wallet: () => tavrek.terminal.portfolio(),
  standing: async () => (await tavrek.terminal.standing({ action: "list" })).instructions ?? [],
  orders: async () => (await tavrek.terminal.orders()).orders ?? [],
  fills: async () => (await tavrek.terminal.fills(NEWEST_ROWS)).fills ?? [],
  log: async () => (await tavrek.terminal.orderLog(NEWEST_ROWS)).orders ?? [],
  paper: () => tavrek.terminal.paperPortfolio(),
  paperOrders: async () => (await tavrek.terminal.paperOrders(NEWEST_ROWS)).orders ?? [],
};

/**
 * The paper tab gives wallet, standing, paper and paperOrders; a tab without an entry of its own
 * gives just the first two.
 */
export function listPartsOf(tab: TrackTab): TrackPart[] {
  return [...shownByEachTab, ...(shownByOneTab[tab] ?? [])];
}

/** Null when the engine can't say. */
export async function readPart<Part extends TrackPart>(part: Part): Promise<TrackData[Part] | null> {
  try {
    // The `await` is needed: without it a rejected promise would leave the `try` before the
    // `catch` could turn it into null.
    return await readers[part]();
  } catch {
    return null;
  }
}
