/*
 * Polls the engine for the ledgers behind the open tab. The wallet and the standing instructions
 * are read on every tab, the rest only while their tab is open. The tab picks names from
 * `readingsOfTab`, which lead to the readings whose time and errors are shown and, through
 * `methods`, to the calls checked for lost rows. `refresh` covers the same active readings.
 */
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";
import { useLostRows } from "#ui/shell/store/useLostRows";
import { readRestingOrders } from "../orderRequests";
import { usePortfolio } from "../usePortfolio";
import type { TrackTab } from "./trackTabs";

/** What was read last, when if that may be outdated, and why the last request failed. */
export type Reading<Data> = Pick<EngineData<Data>, "last" | "error" | "asOf">;

export type TrackData = ReturnType<typeof useTrackData>;

const REFRESH_MS = 12_000;
const NEWEST_ROWS = 200;

/**
 * `satisfies` demands an entry for each tab, while `as const` keeps the names literal so that they
 * can index `readings` and `methods`. The order matters: the first reading gives the page's
 * `asOf`.
 */
const readingsOfTab = {
  positions: ["wallet"],
  orders: ["orders"],
  standing: ["standing"],
  fills: ["fills"],
  log: ["log"],
  paper: ["paper", "paperOrders"],
} as const satisfies Record<TrackTab, readonly string[]>;

const methods = {
  wallet: "terminalPortfolio",
  standing: "terminalStanding",
  orders: "terminalOrders",
  fills: "terminalFills",
  log: "terminalOrderLog",
  paper: "terminalPaperPortfolio",
  paperOrders: "terminalPaperOrders",
} as const;

/** Everything that the page shows of the engine's ledgers. The lists of other tabs are not asked for. */
export function useTrackData(tab: TrackTab) {
  const isEngineRunning = useBackendRunning();
  const always = { everyMs: REFRESH_MS, followsAccount: true };
  // React needs the same hooks at each render, so a closed tab's reading is switched off by this
  // flag, not skipped.
  const on = (wanted: TrackTab) => ({ ...always, isEnabled: tab === wanted });
  const readings = {
    wallet: usePortfolio("wallet"),
    standing: useEngineData(["standingInstructions"], readStanding, always),
    orders: useEngineData(["walletOrders"], () => readRestingOrders(), on("orders")),
    fills: useEngineData(["fills", NEWEST_ROWS], readFills, on("fills")),
    log: useEngineData(["orderLog", NEWEST_ROWS], readLog, on("log")),
    paper: usePortfolio("paper", tab === "paper"),
    paperOrders: useEngineData(["paperOrders", NEWEST_ROWS], readPaperOrders, on("paper")),
  };
  const shown = readingsOfTab[tab].map((name) => readings[name]);
  const lostRows = useLostRows(...readingsOfTab[tab].map((name) => methods[name]));
  // The set drops doubles: on the positions tab the wallet is also the shown reading and would be
  // invalidated twice. Its order decides which error is told first: wallet, standing, then the
  // tab's own.
  const active = new Set([readings.wallet, readings.standing, ...shown]);
  // While the engine is stopped, failed readings aren't told and `problem` falls back to the lost
  // rows.
  return {
    ...readings,
    /** The time of what the open tab shows, if it may be outdated. */
    asOf: shown[0]?.asOf ?? readings.wallet.asOf,
    problem: (isEngineRunning && [...active].find(({ error }) => error)?.error) || lostRows,
    /** Resolves when everything on the page has been read again. */
    refresh: async () => {
      await Promise.all([...active].map(({ invalidate }) => invalidate()));
    },
  };
}

async function readStanding(): Promise<StandingInstruction[]> {
  const { instructions, error } = await tavrek.terminal.standing({ action: "list" });
  // A failure comes as a field of the answer; throwing keeps it from passing for an empty list.
  if (error) throw new Error(error);
  return instructions ?? [];
}

const readFills = async () => (await tavrek.terminal.fills(NEWEST_ROWS)).fills ?? [];
const readLog = async () => (await tavrek.terminal.orderLog(NEWEST_ROWS)).orders ?? [];
const readPaperOrders = async () => (await tavrek.terminal.paperOrders(NEWEST_ROWS)).orders ?? [];
