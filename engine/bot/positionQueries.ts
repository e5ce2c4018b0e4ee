import type { BotPosition, PositionSource } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import { sumUsd } from "../money/dollars";
import type { WorldCore } from "../world/worldCore";
import { describePosition, isSimulated, isUnsettled, type PositionRecord } from "./positionRecord";
import type { PositionStore } from "./positionStore";

/** What pages and engines ask about the positions. */
export interface PositionQueries {
  /** Most recently updated first. */
  list(limit: number): Complete<BotPosition>[];
  /** Those that money is or will be in: of one engine, or of all. */
  listOpen(source?: PositionSource): PositionRecord[];
  /** Of these engines, or of all, in the current mode: real ones in Live, simulated ones in Paper. */
  listCurrent(...sources: PositionSource[]): PositionRecord[];
  records(): readonly PositionRecord[];
  /** Realised since midnight UTC, simulated positions left out. */
  todayPnlUsd(source: PositionSource): number;
}

export function createPositionQueries(world: WorldCore, store: PositionStore): PositionQueries {
  return {
    list: (limit) =>
      store
        .all()
        .toSorted((a, b) => Date.parse(b.lastUpdated ?? "") - Date.parse(a.lastUpdated ?? ""))
        .slice(0, limit)
        .map((position) => describePosition(position, world.markets)),

    listOpen: (source) =>
      store
        .all()
        .filter((position) => isUnsettled(position) && !isSimulated(position))
        .filter(({ signalSource }) => source === undefined || signalSource === source),

    listCurrent(...sources) {
      const isLive = world.config.accountMode === "live";
      const isWanted = (source: PositionSource) => sources.length === 0 || sources.includes(source);
      return store.all().filter((p) => isWanted(p.signalSource) && isSimulated(p) !== isLive);
    },

    records: store.all,

    todayPnlUsd(source) {
      const today = world.nowIso().slice(0, 10);
      const settled = store.all().filter((p) => p.signalSource === source && p.resolvedAt?.startsWith(today));
      return sumUsd(
        settled.filter((position) => !isSimulated(position)),
        ({ pnlUsd }) => pnlUsd,
      );
    },
  };
}
