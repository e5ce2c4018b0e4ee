import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { bySignalWeight } from "../../kit/bySignalWeight";
import type { ViewSnapshot } from "../../kit/liveView";
import {
  emptyTally,
  finiteOrNull,
  forgetUnlisted,
  happenedBefore,
  runIdOf,
  type SessionTally,
} from "../../kit/session/sessionFigures";

const NEWEST_SIGNALS = 60;
const MAX_QUEUED_SIGNALS = 3;
const MAX_QUEUED_POSITIONS = 6;
const SIGNAL_PRUNE_SIZE = 4000;
const POSITION_PRUNE_SIZE = 6000;

export interface RaceTally extends SessionTally {
  /** No money was at stake. */
  isPaper: boolean;
}

const NO_RESULTS: Readonly<RaceTally> = { ...emptyTally, isPaper: false };

/** Finds what is new in each snapshot: signals that will walk, positions that will race, results to count. */
export class RaceQueues {
  /** The first walks next. */
  readonly signals: SignalRecord[] = [];
  /** The last breaks next. */
  readonly positionIds: number[] = [];
  /** Of simulated positions until a real one settles: no sum mixes the two. */
  tally = { ...NO_RESULTS };

  readonly #openedAtMs: number;
  #seenSignals = new Set<string>();
  readonly #seenStates = new Map<number, BotPosition["outcomeCorrect"] | "open">();
  /** Null before the first snapshot. */
  #runId: number | null = null;

  /** What settled before `openedAtMs`, by the wall clock, is not counted, however late its list arrives. */
  constructor(openedAtMs: number) {
    this.#openedAtMs = openedAtMs;
  }

  /** The first snapshot of a run only marks what is listed already. */
  ingest({ account, signals, positions }: ViewSnapshot): void {
    const runId = runIdOf(account, this.#runId);
    const isPrimed = runId === this.#runId;
    this.#runId = runId;
    if (!isPrimed) {
      this.#seenSignals.clear();
      this.#seenStates.clear();
      this.tally = { ...NO_RESULTS };
    }
    const runStartMs = Date.parse(account?.sessionStartedAt ?? "") || 0;
    this.#readSignals(signals, isPrimed, Math.max(this.#openedAtMs, runStartMs));
    this.#readPositions(positions, isPrimed);
  }

  #readSignals(signals: readonly SignalRecord[], isPrimed: boolean, sinceMs: number): void {
    for (const signal of signals.slice(0, NEWEST_SIGNALS)) {
      const key = signalKey(signal);
      // After a restart the list is empty for a moment, and then brings the old signals again.
      const isHistory = happenedBefore(signal.createdAt, sinceMs);
      if (isPrimed && !isHistory && !this.#seenSignals.has(key)) this.signals.push(signal);
      this.#seenSignals.add(key);
    }
    if (this.signals.length > MAX_QUEUED_SIGNALS)
      this.signals.sort(bySignalWeight).splice(MAX_QUEUED_SIGNALS);
    if (this.#seenSignals.size > SIGNAL_PRUNE_SIZE) this.#seenSignals = new Set(signals.map(signalKey));
  }

  #readPositions(positions: readonly BotPosition[], isPrimed: boolean): void {
    for (const position of positions) {
      const { id, resolved, status } = position;
      const state = resolved ? (position.outcomeCorrect ?? null) : "open";
      const before = this.#seenStates.get(id);
      this.#seenStates.set(id, state);
      if (!isPrimed || state === before) continue;

      const isUnseen = before === undefined;
      const isHistory = isUnseen && happenedBefore(position.resolvedAt, this.#openedAtMs);
      if (resolved && !isHistory) this.#count(position);
      if (!resolved && isUnseen && (status === "filled" || status === "partial")) this.positionIds.push(id);
      if (this.positionIds.length > MAX_QUEUED_POSITIONS) this.positionIds.shift();
    }
    forgetUnlisted(this.#seenStates, positions, POSITION_PRUNE_SIZE);
  }

  #count(position: BotPosition): void {
    const { outcomeCorrect, pnlUsd } = position;
    if (outcomeCorrect !== 0 && outcomeCorrect !== 1) return;
    if (isPaperPosition(position) !== this.tally.isPaper) {
      const hasRealResults = !this.tally.isPaper && this.tally.wins + this.tally.losses > 0;
      if (hasRealResults) return;
      this.tally = { ...NO_RESULTS, isPaper: isPaperPosition(position) };
    }
    this.tally[outcomeCorrect === 1 ? "wins" : "losses"] += 1;
    this.tally[outcomeCorrect === 1 ? "winPnl" : "lossPnl"] += finiteOrNull(pnlUsd) ?? 0;
  }
}
