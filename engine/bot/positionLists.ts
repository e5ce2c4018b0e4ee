import type { BotPosition, PositionSource } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import { sumUsd } from "../money/dollars";
import type { WorldCore } from "../world/worldCore";
import type { PositionBook } from "./positionBook";
import { describePosition, isSimulated, isUnsettled, type PositionRecord } from "./positionRecord";

/** What pages and engines ask about the positions. */
export interface PositionLists {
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

export function createPositionLists(world: WorldCore, book: PositionBook): PositionLists {
  return {
    list: (limit) =>
      book
        .all()
        .toSorted((a, b) => Date.parse(b.lastUpdated ?? "") - Date.parse(a.lastUpdated ?? ""))
        .slice(0, limit)
        .map((position) => describePosition(position, world.markets)),

    listOpen: (source) =>
      book
        .all()
        .filter((position) => isUnsettled(position) && !isSimulated(position))
        .filter(({ signalSource }) => source === undefined || signalSource === source),

    listCurrent(...sources) {
      const isLive = world.config.accountMode === "live";
      const isWanted = (source: PositionSource) => sources.length === 0 || sources.includes(source);
      return book.all().filter((p) => isWanted(p.signalSource) && isSimulated(p) !== isLive);
    },

    records: book.all,

    todayPnlUsd(source) {
      const today = world.nowIso().slice(0, 10);
      const settled = book.all().filter((p) => p.signalSource === source && p.resolvedAt?.startsWith(today));
      return sumUsd(
        settled.filter((position) => !isSimulated(position)),
        ({ pnlUsd }) => pnlUsd,
      );
    },
  };
}
