import type { BotPosition, PositionSource } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import type { OrderOrigin } from "#model/engine/terminalOrders";
import { groupBy } from "#model/values/groupBy";
import { addFigures, roundCents, sumUsd } from "../money/dollars";
import { rememberLast } from "../world/rememberLast";
import type { WorldCore } from "../world/worldCore";
import { originOf } from "./positionOrders";
import { describePosition, isSimulated, lastUpdateOf, type PositionRecord } from "./positionRecord";
import { groupOf, type PositionGroup, type PositionStore } from "./positionStore";
import { noPositions, type PositionTally, tallyPositions } from "./tallyResults";

/** What pages and engines ask about the positions. */
export interface PositionQueries {
  /** Most recently updated first. */
  list(limit: number): Complete<BotPosition>[];
  /** Those that money is or will be in: of one engine, or of all. */
  listOpen(source?: PositionSource): PositionRecord[];
  /** Of these engines, or of all, in the current mode: real ones in Live, simulated ones in Paper. */
  listCurrent(...sources: PositionSource[]): PositionRecord[];
  /** The newest ones, and every one that is open or of today. */
  records(): readonly PositionRecord[];
  /** Of these engines' positions, those that are no longer listed included. */
  tally(isWanted: (group: PositionGroup) => boolean): PositionTally;
  /** Of one engine, or of all scripts together, with real money, whatever was cleared away since. */
  lifetimePnlUsd(engine: OrderOrigin): number;
  /** Since midnight UTC, simulated positions left out. */
  settledToday(): readonly PositionRecord[];
  /** What those of one engine realised, or of all scripts together. */
  todayPnlUsd(engine: OrderOrigin): number;
}

export function createPositionQueries(world: WorldCore, store: PositionStore): PositionQueries {
  const tallyGroups = rememberLast((positions: readonly PositionRecord[]) => {
    const groups = groupBy(positions, (p) => `${p.signalSource}|${isSimulated(p)}`);
    return [...groups.values()].flatMap((own) => {
      const [first] = own;
      return first ? [{ ...groupOf(first), tally: tallyPositions(own) }] : [];
    });
  });

  const settledOn = rememberLast((day: string) =>
    rememberLast((positions: readonly PositionRecord[]) =>
      positions.filter((position) => position.resolvedAt?.startsWith(day) && !isSimulated(position)),
    ),
  );

  const queries: PositionQueries = {
    list: (limit) =>
      store
        .all()
        .toSorted((a, b) => lastUpdateOf(b, world.now()) - lastUpdateOf(a, world.now()))
        .slice(0, limit)
        .map((position) => describePosition(position, world)),

    listOpen: (source) =>
      store
        .open()
        .filter((position) => !isSimulated(position))
        .filter(({ signalSource }) => source === undefined || signalSource === source),

    listCurrent(...sources) {
      const isLive = world.config.accountMode === "live";
      const isWanted = (source: PositionSource) => sources.length === 0 || sources.includes(source);
      return store.all().filter((p) => isWanted(p.signalSource) && isSimulated(p) !== isLive);
    },

    records: store.all,

    tally: (isWanted) =>
      [...tallyGroups(store.all()), ...store.earlier()]
        .filter(isWanted)
        .reduce((sum, { tally }) => addFigures(sum, tally), noPositions),

    lifetimePnlUsd(engine) {
      const isOwn = (group: PositionGroup) => originOf(group.source) === engine && !group.isSimulated;
      const clearedUsd = sumUsd(store.earlier().filter(isOwn), ({ clearedPnlUsd }) => clearedPnlUsd);
      return roundCents(clearedUsd + queries.tally(isOwn).pnlUsd);
    },

    settledToday: () => settledOn(world.nowIso().slice(0, 10))(store.all()),

    todayPnlUsd: (engine) =>
      sumUsd(
        queries.settledToday().filter(({ signalSource }) => originOf(signalSource) === engine),
        ({ pnlUsd }) => pnlUsd,
      ),
  };
  return queries;
}
