/*
 * Serves a stream of signals that is drawn again from the world's seed and a running id instead of
 * being stored. Only the first visible id is saved; drawn signals sit in a cache that can be
 * emptied at any time. Reads walk back from lastId, which moves on only in takeNew, so signals
 * show up in lists once takeNew has reached them. A signal that a position followed is rebuilt
 * from that position, which keeps the two in agreement after the cache is lost.
 */
import type { ScannerRecord, SignalRecord, SignalSource } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import type { Market } from "../markets/market";
import { rememberLast } from "../world/rememberLast";
import type { World } from "../world/world";
import type { PositionRecord } from "./positionRecord";
import { countSignals, describeSignal, drawSignal, lastSignalId, type Signal } from "./signals";

/** The whale and momentum signals that have appeared so far. */
interface SignalFeed {
  /** Newest first. */
  newest(limit: number): Signal[];
  /** The same as pages read them. */
  list(limit: number): Complete<SignalRecord>[];
  /** All of them, newest first. They are many: take them in batches. */
  history(): Iterable<Complete<SignalRecord>>;
  /** Signals that have appeared since the last call. */
  takeNew(): Signal[];
  /** Draws others to take its place, and returns the cheapest that suits; the same when none does. */
  replace(signal: Signal, suits: (signal: Signal) => boolean): Signal;
  describe(signal: Signal): Complete<SignalRecord>;
  count(source: SignalSource): ScannerRecord;
  /** Recent whale orders in this market, newest first. */
  whalesIn(market: Market): Signal[];
}

const KEPT_DRAWS = 1500;
/** After a pause only the newest signals are emitted: the others are stale. */
const MAX_NEW = 3;
const ATTEMPTS = 100;
/** Hit rates are taken over this many signals. */
const RATED_SIGNALS = 200;

export function createSignalFeed(world: World): SignalFeed {
  const { seed, markets } = world;
  const lastIdAt = (at: number) => lastSignalId(seed, at);
  const section = world.saved.section("signals", { firstId: lastIdAt(world.past.from) + 1 });
  // Null means that this id yields no signal, and undefined that it hasn't been drawn yet, so
  // empty ids aren't drawn again.
  const draws = new Map<number, Signal | null>();
  const bySignal = rememberLast(
    (positions: readonly PositionRecord[]) =>
      new Map(positions.map((position) => [position.signalId, position])),
  );
  const findPosition = ({ id }: Signal) => bySignal(world.positions.records()).get(id);
  // Starts at the present, so the first takeNew doesn't return signals from before the start.
  let lastId = lastIdAt(world.now());

  function draw(id: number): Signal | null {
    let signal = draws.get(id);
    if (signal === undefined) {
      // The whole cache goes at once. Signals can be drawn again, and a replacement that was
      // traded comes back through readTraded.
      if (draws.size >= KEPT_DRAWS) draws.clear();
      const drawn = drawSignal(seed, id, markets);
      signal = drawn && readTraded(drawn);
      draws.set(id, signal);
    }
    return signal;
  }

  /** The one that its position followed: it may have replaced the one that was drawn. */
  function readTraded(signal: Signal): Signal {
    // Without a position, or when its market isn't found, the signal stays as drawn. Otherwise
    // market, side and price follow the position, with the ask taken at the signal's own time and
    // not at the present.
    const position = findPosition(signal);
    const market = position && markets.find(position.conditionId);
    if (!market) return signal;
    const { direction: side, edgePts, confidence } = position;
    return {
      ...signal,
      market,
      side,
      priceCents: markets.quote(market, side, signal.at).askCents,
      edgePts: edgePts ?? signal.edgePts,
      confidence: confidence ?? signal.confidence,
    };
  }

  function* newestFirst(): Generator<Signal> {
    // Ids without a signal are skipped, so a limit counts signals and not ids.
    for (let id = lastId; id >= section.value.firstId; id -= 1) {
      const signal = draw(id);
      if (signal) yield signal;
    }
  }

  function take(limit: number, isWanted: (signal: Signal) => boolean = () => true): Signal[] {
    const signals: Signal[] = [];
    for (const signal of newestFirst()) {
      if (signals.length >= limit) break;
      if (isWanted(signal)) signals.push(signal);
    }
    return signals;
  }

  world.onDelete((scope): Record<string, number> => {
    if (scope === "history") return {};
    const deleted = Math.max(0, lastId - section.value.firstId + 1);
    // Moving the first id past the last hides everything so far: with ids 11 to 50 visible, 40 are
    // reported and the next visible id is 51.
    section.save({ firstId: lastId + 1 });
    return { signals: deleted };
  });

  const feed: SignalFeed = {
    newest: (limit) => take(limit),
    list: (limit) => take(limit).map(feed.describe),
    *history() {
      for (const signal of newestFirst()) yield feed.describe(signal);
    },
    takeNew() {
      const newestId = lastIdAt(world.now());
      // From lastId 10 to newest 20 this starts at 18 and takes three ids; from 10 to 11 it takes
      // just 11.
      const fromId = Math.max(lastId, newestId - MAX_NEW) + 1;
      // Moves past skipped ids too: they are never returned as new, but lists still show them.
      lastId = newestId;
      const signals: Signal[] = [];
      for (let id = fromId; id <= newestId; id += 1) {
        const signal = draw(id);
        if (signal) signals.push(signal);
      }
      return signals;
    },
    replace(signal, suits) {
      const { id, dollarValue } = signal;
      // Each attempt number gives another draw for the same id. The dollar value of the original
      // is kept, and at equal prices the earliest attempt wins because the sort is stable.
      const [cheapest = signal] = Array.from({ length: ATTEMPTS }, (_, attempt) =>
        drawSignal(seed, id, markets, attempt),
      )
        .flatMap((drawn) => (drawn && suits(drawn) ? [{ ...drawn, dollarValue }] : []))
        .sort((a, b) => a.priceCents - b.priceCents);
      // Cached under the same id, so that lists show the replacement too.
      draws.set(id, cheapest);
      return cheapest;
    },
    describe: (signal) =>
      describeSignal(signal, markets.outcome(signal.market), findPosition(signal) !== undefined),
    whalesIn({ conditionId }) {
      // Looks among the newest 200 signals of all sources and markets, so an older whale order in
      // this market isn't found.
      const recent = take(RATED_SIGNALS);
      return recent.filter(
        (signal) => signal.source === "whale" && signal.market.conditionId === conditionId,
      );
    },
    count(source) {
      const total = Math.max(0, countSignals(source, section.value.firstId - 1, lastId));
      // Capped at the total, so that the walk can stop once all signals of a rare source are
      // found.
      const recent = take(Math.min(total, RATED_SIGNALS), (signal) => signal.source === source);
      const outcomes = recent.map((signal) => ({ signal, outcome: markets.outcome(signal.market) }));
      const resolved = outcomes.filter(({ outcome }) => outcome !== null);
      const won = resolved.filter(({ signal, outcome }) => outcome === signal.side);
      // Signals older than the rated ones count as resolved: with 500 in total and 190 of the
      // newest 200 resolved, the result is 490. The win rate is a percentage with one decimal, so
      // 2 of 3 gives 66.7, and 0 when nothing has resolved.
      return {
        total,
        sent: world.positions.tally((group) => group.source === source).opened,
        resolved: total - (recent.length - resolved.length),
        winRate: resolved.length === 0 ? 0 : Math.round((won.length / resolved.length) * 1000) / 10,
      };
    },
  };
  return feed;
}
