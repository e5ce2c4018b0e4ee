/*
 * Compares each snapshot with what was seen before and returns the differences. Signals are told
 * apart by key and positions by id together with a derived state, so one position can be reported
 * first as an order and later as a win or loss. When the run id changes, the memory is cleared,
 * refilled from the same snapshot, and empty lists are returned.
 */
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { isPositive } from "#ui/kit/formatters";
import type { ViewSnapshot } from "../../kit/liveView";
import { forgetUnlisted, happenedBefore, runIdOf } from "../../kit/session/sessionFigures";

/**
 * With isNewRun set, the lists are empty.
 */
export interface LedgerChanges {
  isNewRun: boolean;
  signals: SignalRecord[];
  orders: BotPosition[];
  wins: BotPosition[];
  losses: BotPosition[];
}

/**
 * Unfilled means unresolved without a fill, and void means resolved with neither a right nor a
 * wrong outcome.
 */
type PositionState = "unfilled" | "open" | "won" | "lost" | "void";

/**
 * A new signal listed beyond this many is not noticed.
 */
const COMPARED_SIGNALS = 80;
const MAX_SEEN_SIGNALS = 4000;
const MAX_SEEN_POSITIONS = 6000;

/** Finds what is new in each snapshot. The first one, and the first of a new run, are history. */
export class LedgerWatcher {
  #seenSignals = new Set<string>();
  readonly #seenPositions = new Map<number, PositionState>();
  /** Null before the first snapshot. */
  #runId: number | null = null;
  /** What is dated earlier is history too: a list may be read later than the first snapshot. */
  #primedAtMs = 0;

  take({ account, signals, positions }: ViewSnapshot, nowMs: number): LedgerChanges {
    const runId = runIdOf(account, this.#runId);
    const isNewRun = runId !== this.#runId;
    if (isNewRun) {
      this.#runId = runId;
      this.#primedAtMs = nowMs;
      this.#seenSignals.clear();
      this.#seenPositions.clear();
    }
    // This runs for a new run too, since it marks the history as seen. Otherwise the next snapshot
    // would meet it all as unseen.
    const changes = { signals: this.#newSignals(signals), ...this.#changedPositions(positions) };
    return isNewRun ? { isNewRun, signals: [], orders: [], wins: [], losses: [] } : { isNewRun, ...changes };
  }

  #newSignals(signals: readonly SignalRecord[]): SignalRecord[] {
    const unseen = signals
      .slice(0, COMPARED_SIGNALS)
      .filter((signal) => !this.#seenSignals.has(signalKey(signal)));
    for (const signal of unseen) this.#seenSignals.add(signalKey(signal));
    // Rebuilt from the whole list, not just the compared part, so that nothing still listed is
    // taken for new after the trim.
    if (this.#seenSignals.size > MAX_SEEN_SIGNALS) this.#seenSignals = new Set(signals.map(signalKey));
    // Signals dated before the priming are left out, but they have been marked as seen all the
    // same.
    return unseen.filter(({ createdAt }) => !happenedBefore(createdAt, this.#primedAtMs));
  }

  #changedPositions(positions: readonly BotPosition[]) {
    const changes: Pick<LedgerChanges, "orders" | "wins" | "losses"> = { orders: [], wins: [], losses: [] };
    for (const position of positions) {
      const before = this.#seenPositions.get(position.id);
      const state = stateOf(position);
      if (state === before) continue;
      this.#seenPositions.set(position.id, state);
      // A known position counts as an order when it goes from unfilled to open. One met for the
      // first time counts if it was filled and created since the priming, even if it is already
      // won or lost.
      const isOrder = before
        ? before === "unfilled" && state === "open"
        : wasFilled(position, state) && !happenedBefore(position.createdAt, this.#primedAtMs);
      if (isOrder) changes.orders.push(position);
      // The date matters just for positions not met before. One that was seen open and then
      // resolves is reported whatever its date.
      if (!before && happenedBefore(position.resolvedAt, this.#primedAtMs)) continue;
      if (state === "won") changes.wins.push(position);
      if (state === "lost") changes.losses.push(position);
    }
    forgetUnlisted(this.#seenPositions, positions, MAX_SEEN_POSITIONS);
    return changes;
  }
}

/** An order that was refused or canceled is resolved too, and so in the end is a simulated one. */
function wasFilled(position: BotPosition, state: PositionState): boolean {
  if (state === "unfilled" || isPaperPosition(position)) return false;
  // A void position needs a positive fill to count, which rules out orders that ended without one.
  return state !== "void" || isPositive(position.filledContracts);
}

function stateOf({ resolved, outcomeCorrect, status }: BotPosition): PositionState {
  // An unresolved position with status "partial" is already open, so filling the rest changes no
  // state and reports no second order.
  if (!resolved) return status === "filled" || status === "partial" ? "open" : "unfilled";
  if (outcomeCorrect === 1) return "won";
  return outcomeCorrect === 0 ? "lost" : "void";
}
