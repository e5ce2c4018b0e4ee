/*
 * Keeps a saved list of engine runs and derives each run's money and trade results from it.
 * Creating the log appends a new run at once, and a timer then keeps its end up to date. Trades
 * are counted from the positions by their times; when positions are dropped, their counts move
 * into the runs they belong to. Deleting the records empties the list and begins a run with the
 * next number.
 */
import type { BotRun, BotRuns } from "#model/engine/ledger";
import { addFigures, roundCents } from "../money/dollars";
import type { Shape } from "../world/shape";
import type { World } from "../world/world";
import { isBotTrade, type PositionRecord } from "./positionRecord";
import { tallyResults } from "./tallyResults";

/** One start of the engine to its end. */
export interface RunRecord {
  id: number;
  startedAt: number;
  /** Kept up to date while the run is active, so that a killed engine leaves a true end. */
  lastSeenAt: number;
  startTotalUsd: number;
  endTotalUsd: number;
  /** Trades that are no longer listed. */
  earlier?: RunTrades;
}

interface RunTrades {
  opened: number;
  won: number;
  lost: number;
}

const noTrades: RunTrades = { opened: 0, won: 0, lost: 0 };

const KEPT_RUNS = 500;
const UPDATE_EVERY_MS = 20_000;

const runShape: Shape = {
  id: "number",
  startedAt: "time",
  lastSeenAt: "time",
  startTotalUsd: "number",
  endTotalUsd: "number",
};

export function createRunLog(world: World) {
  const wallet = world.ledger.account("wallet");
  const section = world.saved.section("runs", { runs: [] as RunRecord[] }, { runs: [runShape] });

  // Start and end total are equal at first, so a run's profit begins at 0. The slice drops the
  // oldest runs beyond the limit. activeId is left alone: a caller that wants another run to be
  // active has to set it.
  function start(id: number, totalUsd = wallet.totals().totalUsd): RunRecord {
    const run = {
      id,
      startedAt: world.now(),
      lastSeenAt: world.now(),
      startTotalUsd: totalUsd,
      endTotalUsd: totalUsd,
    };
    section.save({ runs: [...section.value.runs, run].slice(-KEPT_RUNS) });
    return run;
  }

  const last = section.value.runs.at(-1);
  // Writing the past takes seconds, in which prices move: that result belongs to the first real run.
  const isAfterPast = last?.lastSeenAt === world.past.to;
  // Numbers go on from the last saved run: 8 follows 7, and an empty list begins at 1. Passing
  // undefined lets the default parameter read the wallet's present total.
  let activeId = start((last?.id ?? 0) + 1, isAfterPast ? last.endTotalUsd : undefined).id;
  // If the active run is no longer in the list, it is begun again under the same number, so this
  // read can also write.
  const active = () => section.value.runs.find(({ id }) => id === activeId) ?? start(activeId);

  function update(): void {
    // active() has to come before the map below: it puts a lost record back, which the map can
    // then find and replace.
    const now = { ...active(), lastSeenAt: world.now(), endTotalUsd: wallet.totals().totalUsd };
    section.save({ runs: section.value.runs.map((run) => (run.id === now.id ? now : run)) });
  }
  world.upkeep(UPDATE_EVERY_MS, update);

  // Dropped trades can't be counted from the positions any more, so their counts are added to what
  // the run already keeps. A trade opened in one run and resolved in the next counts as opened in
  // the first and as won or lost in the second.
  world.positions.onDropped((positions) => {
    const trades = positions.filter(isBotTrade);
    const runs = section.value.runs.map((run) => {
      const dropped = countTrades(run, run.id === activeId, trades);
      const isTouched = dropped.opened + dropped.won + dropped.lost > 0;
      return isTouched ? { ...run, earlier: addFigures(dropped, run.earlier ?? noTrades) } : run;
    });
    section.save({ runs });
  });

  world.onDelete(() => {
    const deleted = section.value.runs.length;
    // Emptied before the new start, which appends to the list; the other way round the new run
    // would be erased as well.
    section.save({ runs: [] });
    // A new number, so that the pages start the session's figures again too.
    activeId = start(activeId + 1).id;
    return { bot_runs: deleted };
  });

  return {
    active,
    /** Notes where the active run stands; the last call is its end. */
    update,
    describe(limit: number): BotRuns {
      const current = active();
      const records = world.positions.records().filter(isBotTrade);
      // The active run was appended last, so after the reversal it comes first and serves as
      // activeRun. The limit has to be at least 1, since slice(-0) returns the whole list.
      const runs = section.value.runs
        .slice(-limit)
        .reverse()
        .map((run) => describeRun(run, run.id === current.id, records, wallet.totals().totalUsd));
      return { runs, activeRunId: current.id, activeRun: runs[0] ?? null };
    },
  };
}

function describeRun(
  run: RunRecord,
  isActive: boolean,
  positions: readonly PositionRecord[],
  totalUsd: number,
): BotRun {
  // The saved end of the active run lags behind by the time since its last update, so its profit
  // uses the present total: from 1000 to 1012.5 is 12.5.
  const endTotalUsd = isActive ? totalUsd : run.endTotalUsd;
  const { opened, won, lost } = addFigures(countTrades(run, isActive, positions), run.earlier ?? noTrades);
  return {
    id: run.id,
    startedAt: new Date(run.startedAt).toISOString(),
    endedAt: isActive ? null : new Date(run.lastSeenAt).toISOString(),
    isActive,
    network: "mainnet",
    startTotalUsd: run.startTotalUsd,
    endTotalUsd: isActive ? null : endTotalUsd,
    pnlUsd: roundCents(endTotalUsd - run.startTotalUsd),
    tradesOpened: opened,
    tradesWon: won,
    tradesLost: lost,
  };
}

/** Those that began, or had their outcome, during the run. */
function countTrades(run: RunRecord, isActive: boolean, positions: readonly PositionRecord[]): RunTrades {
  const from = new Date(run.startedAt).toISOString();
  // ISO times in UTC sort as text in the order of time, and "9" sorts after every present-day
  // year, which leaves the active run without an upper bound. The start itself belongs to the run,
  // the end doesn't.
  const to = isActive ? "9" : new Date(run.lastSeenAt).toISOString();
  const isWithin = (time: string | null) => time !== null && time >= from && time < to;
  const { wins, losses } = tallyResults(positions.filter((position) => isWithin(position.resolvedAt)));
  return {
    opened: positions.filter((position) => isWithin(position.createdAt)).length,
    won: wins,
    lost: losses,
  };
}
