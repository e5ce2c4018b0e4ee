import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { bySignalWeight } from "../../kit/bySignalWeight";
import type { ViewSnapshot } from "../../kit/liveView";
import { forgetUnlisted, happenedBefore } from "../../kit/session/sessionFigures";

const READ_SIGNALS = 60;
const MAX_QUEUE = 4;
const MAX_SEEN_SIGNALS = 4000;
const MAX_SEEN_POSITIONS = 6000;

/** Tells what is new in a snapshot: signals to play, and trades that have settled. */
export class TableIntake {
  /** The signals that wait for a hand. */
  readonly queue: SignalRecord[] = [];
  /** The outcome of each position at the last look; null while there was none. */
  readonly #seenOutcomes = new Map<number, number | null>();
  #seenSignals = new Set<string>();
  #isPrimed = false;
  /** Null until an engine has named its run. */
  #runId: number | null = null;
  /** What happened before this time is history, however late its list arrives. */
  #sinceMs: number;

  constructor(openedAtMs: number) {
    this.#sinceMs = openedAtMs;
  }

  take({ account, signals, positions }: ViewSnapshot): { isNewRun: boolean; settled: BotPosition[] } {
    // While the engine is stopped there is no account, and no other run either.
    const runId = account?.sessionRunId ?? this.#runId;
    const isNewRun = this.#runId !== null && runId !== this.#runId;
    this.#runId = runId;
    if (isNewRun) {
      this.#seenSignals.clear();
      this.#seenOutcomes.clear();
      this.#isPrimed = false;
      this.#sinceMs = Math.max(this.#sinceMs, Date.parse(account?.sessionStartedAt ?? "") || 0);
    }
    this.#takeSignals(signals);
    const settled = this.#takeSettled(positions);
    this.#isPrimed = true;
    return { isNewRun, settled };
  }

  #takeSignals(signals: readonly SignalRecord[]): void {
    const { queue } = this;
    for (const signal of signals.slice(0, READ_SIGNALS)) {
      const key = signalKey(signal);
      if (this.#seenSignals.has(key)) continue;
      this.#seenSignals.add(key);
      const isHistory = !this.#isPrimed || happenedBefore(signal.createdAt, this.#sinceMs);
      // One hand of the past, so that the table doesn't open in silence.
      if (!isHistory || queue.length === 0) queue.push(signal);
    }
    if (queue.length > MAX_QUEUE) queue.sort(bySignalWeight).splice(MAX_QUEUE);
    if (this.#seenSignals.size > MAX_SEEN_SIGNALS) this.#seenSignals = new Set(signals.map(signalKey));
  }

  #takeSettled(positions: readonly BotPosition[]): BotPosition[] {
    const settled: BotPosition[] = [];
    for (const position of positions) {
      const outcome = position.resolved ? (position.outcomeCorrect ?? null) : null;
      const before = this.#seenOutcomes.get(position.id);
      this.#seenOutcomes.set(position.id, outcome);
      if (!this.#isPrimed || outcome === null || outcome === before) continue;
      if (before !== undefined || !happenedBefore(position.resolvedAt, this.#sinceMs)) settled.push(position);
    }
    forgetUnlisted(this.#seenOutcomes, positions, MAX_SEEN_POSITIONS);
    return settled;
  }
}
