import type { Shape } from "../world/shape";
import type { WorldCore } from "../world/worldCore";
import { describePosition, type PositionDraft, type PositionRecord } from "./positionRecord";

/** Stores the positions and emits an event for each change. */
export interface PositionStore {
  /** Oldest first. */
  all(): readonly PositionRecord[];
  find(id: number): PositionRecord | undefined;
  add(position: PositionDraft): PositionRecord;
  change(id: number, changes: Partial<PositionRecord>): void;
  /** Emits the position at its current price. */
  announce(id: number): void;
  /** Adds positions of the past without emitting events. */
  importPast(positions: readonly PositionDraft[]): void;
  /** Returns how many were removed. */
  keepOnly(isKept: (position: PositionRecord) => boolean): number;
}

const KEPT_POSITIONS = 6000;

const positionShape: Shape = {
  createdAt: "string",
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
    { positions: [] as PositionRecord[], lastId: 0 },
    { positions: [positionShape] },
  );
  const all = () => section.value.positions;

  function append(positions: readonly PositionDraft[]): PositionRecord[] {
    const { lastId } = section.value;
    const numbered = positions.map((position, index) => ({ ...position, id: lastId + index + 1 }));
    section.save({
      lastId: lastId + positions.length,
      positions: [...all(), ...numbered].slice(-KEPT_POSITIONS),
    });
    return numbered;
  }

  const store: PositionStore = {
    all,
    find: (id) => all().findLast((position) => position.id === id),
    add(position) {
      const [record] = append([position]) as [PositionRecord];
      world.emit("position:new", describePosition(record, world.markets));
      return record;
    },
    change(id, changes) {
      const old = store.find(id);
      if (!old) return;
      const next = { ...old, lastUpdated: world.nowIso(), ...changes };
      section.save({ positions: all().map((position) => (position === old ? next : position)) });
      store.announce(id);
    },
    announce(id) {
      const position = store.find(id);
      if (position) world.emit("position:update", describePosition(position, world.markets));
    },
    importPast(positions) {
      append(positions.toSorted((a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt)));
    },
    keepOnly(isKept) {
      const kept = all().filter(isKept);
      const dropped = all().length - kept.length;
      section.save({ positions: kept });
      return dropped;
    },
  };
  return store;
}
