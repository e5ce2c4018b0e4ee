/*
 * Keeps the list of positions in a saved section, and folds those that leave it into totals per
 * engine and kind of money. New positions pass through append, which numbers them, drops old ones
 * and adds the dropped ones to the totals. Changes replace records and arrays instead of editing
 * them, then emit the position as described at its current price. Clearing moves the profit in the
 * totals into a separate figure, so that lifetime profit survives while the tallies start again
 * from zero.
 */
import type { PositionSource } from "#model/engine/ledger";
import { addFigures, roundCents } from "../money/dollars";
import { dropOldest } from "../world/dropOldest";
import { rememberLast } from "../world/rememberLast";
import type { Shape } from "../world/shape";
import type { DeletionScope, WorldCore } from "../world/worldCore";
import {
  describePosition,
  isSimulated,
  isUnsettled,
  type PositionDraft,
  type PositionRecord,
} from "./positionRecord";
import { noPositions, type PositionTally, tallyPositions } from "./tallyResults";

/** Positions of one engine, all simulated or all real. */
export interface PositionGroup {
  source: PositionSource;
  isSimulated: boolean;
}

/**
 * One row per source and kind of money. The tally covers positions dropped since the last
 * clearing, and clearedPnlUsd the profit from before it, so lifetime profit is the sum of both and
 * no position may be counted in the two at once.
 */
interface EarlierPositions extends PositionGroup {
  tally: PositionTally;
  /** Of those that the user cleared away: limits of a lifetime still count it. */
  clearedPnlUsd: number;
}

/** Stores the positions and emits an event for each change. */
export interface PositionStore {
  /** Oldest first. */
  all(): readonly PositionRecord[];
  /** Those that are not over, simulated ones included. */
  open(): readonly PositionRecord[];
  find(id: number): PositionRecord | undefined;
  add(position: PositionDraft): PositionRecord;
  change(id: number, changes: Partial<PositionRecord>): void;
  /** Gives the positions of one engine, cleared ones included, the name that it has by now. */
  renameSource(from: PositionSource, to: PositionSource): void;
  /** Emits the position at its current price. */
  announce(id: number): void;
  /** Adds positions of the past without emitting events. */
  importPast(positions: readonly PositionDraft[]): void;
  /** Returns how many were removed. */
  clear(scope: DeletionScope): number;
  /** What positions that are no longer listed came to. */
  earlier(): readonly EarlierPositions[];
  /** Called with positions that leave the list because of their age. */
  onDropped(listener: (positions: readonly PositionRecord[]) => void): void;
}

/** Of the wallet, and of Paper. */
const KEPT_POSITIONS = 1000;

const positionShape: Shape = {
  createdAt: "date",
  lastUpdated: "date",
  conditionId: "string",
  signalSource: "string",
  direction: "string",
  status: "string",
  id: "number",
  filledContracts: "number",
  feeUsd: "number",
};

export function createPositionStore(world: WorldCore): PositionStore {
  const section = world.saved.section(
    "positions",
    { positions: [] as readonly PositionRecord[], lastId: 0, earlier: [] as EarlierPositions[] },
    {
      positions: [positionShape],
      earlier: [{ source: "string", tally: { "*": "number" }, clearedPnlUsd: "number" }],
    },
  );
  const all = () => section.value.positions;
  // Takes the array as its argument so that the result can be reused while the list is the same.
  // This relies on changes making a new array: a record edited in place would leave the open list
  // stale.
  const openOf = rememberLast((positions: readonly PositionRecord[]) => positions.filter(isUnsettled));
  const dropListeners: ((positions: readonly PositionRecord[]) => void)[] = [];

  function append(positions: readonly PositionDraft[]): PositionRecord[] {
    const { lastId, earlier } = section.value;
    // Numbers go on from the saved lastId, not from the length of the list, so a number isn't
    // given out again after positions were dropped or cleared.
    const numbered = positions.map((position, index) => ({ ...position, id: lastId + index + 1 }));
    const today = world.nowIso().slice(0, 10);
    // Simulated and real positions count as separate owners, so that many paper trades don't push
    // out wallet history.
    const { kept, dropped } = dropOldest([...all(), ...numbered], {
      ownerOf: (position) => (isSimulated(position) ? "paper" : "wallet"),
      length: KEPT_POSITIONS,
      // Open positions and those updated today are needed whatever their age, as daily figures are
      // read from the list. ISO times sort as text, and a bare day sorts before each time within
      // it, so >= takes in the whole UTC day.
      isNeeded: (position) => isUnsettled(position) || (position.lastUpdated ?? position.createdAt) >= today,
    });
    // The shortened list and the totals are saved in one step, so a dropped position is counted in
    // exactly one of them.
    section.save({
      lastId: lastId + positions.length,
      positions: kept,
      earlier: dropped.reduce(addToEarlier, earlier),
    });
    // Listeners run after the save, when the store no longer finds the dropped positions; they
    // must work from the records passed to them.
    for (const listen of dropListeners) if (dropped.length > 0) listen(dropped);
    return numbered;
  }

  const store: PositionStore = {
    all,
    open: () => openOf(all()),
    // Searches from the end, where the latest additions are.
    find: (id) => all().findLast((position) => position.id === id),
    add(position) {
      const [record] = append([position]) as [PositionRecord];
      world.emit("position:new", describePosition(record, world));
      return record;
    },
    change(id, changes) {
      const old = store.find(id);
      if (!old) return;
      // The changes come last, so a caller can set its own lastUpdated, such as the time of a
      // settlement, in place of now.
      const next = { ...old, lastUpdated: world.nowIso(), ...changes };
      section.save({ positions: all().map((position) => (position === old ? next : position)) });
      store.announce(id);
    },
    renameSource(from, to) {
      const { positions, earlier } = section.value;
      section.save({
        positions: positions.map((own) => (own.signalSource === from ? { ...own, signalSource: to } : own)),
        earlier: earlier.map((own) => (own.source === from ? { ...own, source: to } : own)),
      });
    },
    announce(id) {
      const position = store.find(id);
      if (position) world.emit("position:update", describePosition(position, world));
    },
    importPast(positions) {
      // Sorted before numbering, so that ids and list order both follow the time of creation
      // within the batch.
      append(positions.toSorted((a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt)));
    },
    clear(scope) {
      const { earlier } = section.value;
      // Clearing the history keeps positions that are not over; the other scopes remove those too.
      const positions = scope === "history" ? all().filter(isUnsettled) : [];
      const removed = all().filter((position) => !positions.includes(position));
      // Removed positions are first added to the tallies and then all tallies are cleared, so
      // profit of positions dropped earlier moves into clearedPnlUsd as well.
      section.save({
        positions,
        earlier: removed.reduce(addToEarlier, earlier).map(clearTally),
      });
      return removed.length;
    },
    earlier: () => section.value.earlier,
    onDropped: (listener) => void dropListeners.push(listener),
  };
  return store;
}

export function groupOf(position: PositionRecord): PositionGroup {
  return { source: position.signalSource, isSimulated: isSimulated(position) };
}

/**
 * Replaces the group's row with a new one that includes this position, or starts a row from zero.
 * The rows passed in stay untouched, as they may be the saved ones.
 */
function addToEarlier(rows: EarlierPositions[], position: PositionRecord): EarlierPositions[] {
  const group = groupOf(position);
  const known = rows.find((row) => row.source === group.source && row.isSimulated === group.isSimulated);
  const { tally, clearedPnlUsd } = known ?? { tally: noPositions, clearedPnlUsd: 0 };
  const next = { ...group, tally: addFigures(tally, tallyPositions([position])), clearedPnlUsd };
  return [...rows.filter((row) => row !== known), next];
}

function clearTally({ tally, clearedPnlUsd, ...group }: EarlierPositions): EarlierPositions {
  // With $5 cleared before and a tally of -$2, the row keeps $3 and an empty tally; clearing again
  // adds nothing.
  return { ...group, tally: noPositions, clearedPnlUsd: roundCents(clearedPnlUsd + tally.pnlUsd) };
}
