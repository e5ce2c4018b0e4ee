import type { BotPosition, PositionStatus } from "#model/engine/ledger";
import type { ViewSnapshot } from "../../kit/liveView";
import type { Rng } from "../../kit/random";
import { GateRunner } from "./GateRunner";
import { RaceQueues, type RaceTally } from "./RaceQueues";
import { positionEntry, type RaceEntry, Racer, signalEntry } from "./Racer";

/** What happens in a race, for those who show it. */
export type RaceEvent =
  | { kind: "walkIn" | "scratch" | "walkOut"; runner: GateRunner }
  | { kind: "break"; racer: Racer; isFromSignal: boolean }
  | { kind: "sprint"; racer: Racer; seconds: number }
  | { kind: "photoFinish" | "pullUp" | "leave"; racer: Racer };

export interface RaceOptions {
  /** In seconds. Whoever owns it advances it before each `update`. */
  clock: { readonly time: number };
  random: Rng;
  /** By the wall clock. */
  openedAtMs: number;
  onEvent: (event: RaceEvent) => void;
}

const MAX_RUNNERS = 3;
/** With so many lapping, a new position waits. */
export const MAX_RACERS = 30;
/** For so long a signal's racer looks for its position. */
const BIND_WAIT_S = 12;
const FINALE_GAP_S = 0.32;
const FINALE_MAX_WAIT_S = 3;

const endedStatuses = new Set<PositionStatus>(["canceled", "expired", "gone", "error"]);

/** Turns the bot's signals into runners and its trades into racers, and ends each racer as its position ends. */
export class Race {
  /** Oldest first. */
  readonly runners: GateRunner[] = [];
  /** Oldest first. */
  readonly racers: Racer[] = [];
  /** The racer that left the gate last, while it is there. */
  lastBreak: Racer | null = null;

  readonly #options: RaceOptions;
  readonly #queues: RaceQueues;
  /** Seconds until the next of each may start. */
  readonly #cooldown = { runner: 0.5, racer: 0.3, finale: 0 };
  #positionsById = new Map<number, BotPosition>();

  constructor(options: RaceOptions) {
    this.#options = options;
    this.#queues = new RaceQueues(options.openedAtMs);
  }

  get tally(): Readonly<RaceTally> {
    return this.#queues.tally;
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#queues.ingest(snapshot);
    this.#positionsById = new Map(snapshot.positions.map((position) => [position.id, position]));
    for (const racer of this.racers) {
      if (racer.isLapping && racer.positionId === null) this.#findPosition(racer, snapshot.positions);
      if (racer.isLapping && racer.result === null) this.#readResult(racer);
    }
  }

  update(dt: number): void {
    this.#cooldown.runner -= dt;
    this.#cooldown.racer -= dt;
    this.#cooldown.finale -= dt;
    this.#spawnRunner();
    this.#spawnFromPosition();
    // Newest first, so that it gets the first of several finales that are due.
    for (let index = this.runners.length - 1; index >= 0; index--) this.#updateRunner(index, dt);
    for (let index = this.racers.length - 1; index >= 0; index--) this.#updateRacer(index, dt);
  }

  #findPosition(racer: Racer, positions: readonly BotPosition[]): void {
    const isHeld = ({ id }: BotPosition) => this.racers.some(({ positionId }) => positionId === id);
    const position = positions.find(
      (open) => !open.resolved && isSameTrade(racer.entry, open) && !isHeld(open),
    );
    if (position) racer.bind(position);
    else if (this.#options.clock.time - racer.born > BIND_WAIT_S) racer.enter("fade");
  }

  #readResult(racer: Racer): void {
    if (racer.positionId === null) return;
    const position = this.#positionsById.get(racer.positionId);
    if (position?.resolved && typeof position.outcomeCorrect === "number") {
      racer.settle(position, this.#options.clock.time);
    } else if (!position || !isAlive(position)) {
      racer.enter("fade");
    }
  }

  #spawnRunner(): void {
    if (this.#cooldown.runner > 0 || this.runners.length >= MAX_RUNNERS) return;
    const signal = this.#queues.signals.shift();
    if (!signal) return;
    this.#cooldown.runner = 0.9 + 0.6 * this.#options.random();
    const runner = new GateRunner(signal);
    this.runners.push(runner);
    this.#options.onEvent({ kind: "walkIn", runner });
  }

  #spawnFromPosition(): void {
    const { positionIds } = this.#queues;
    if (this.#cooldown.racer > 0 || positionIds.length === 0) return;
    if (this.racers.filter(({ isLapping }) => isLapping).length >= MAX_RACERS) return;
    this.#cooldown.racer = 0.55 + 0.35 * this.#options.random();
    const position = this.#positionsById.get(positionIds.pop() ?? Number.NaN);
    if (position && isAlive(position)) this.#makeRacer(positionEntry(position));
  }

  #makeRacer(entry: RaceEntry, runner?: GateRunner): void {
    const racer = new Racer(entry, this.#options.clock.time);
    if (runner) racer.pose.phase = runner.pose.phase;
    this.racers.push(racer);
    this.lastBreak = racer;
    this.#options.onEvent({ kind: "break", racer, isFromSignal: runner !== undefined });
  }

  #updateRunner(index: number, dt: number): void {
    const { clock, onEvent } = this.#options;
    const runner = this.runners[index];
    if (!runner) return;
    const wasScratched = runner.isScratched;
    runner.update(dt, clock.time);
    if (runner.isScratched && !wasScratched) onEvent({ kind: "scratch", runner });
    if (runner.progress < 1) return;
    this.runners.splice(index, 1);
    if (runner.signal.traded) this.#makeRacer(signalEntry(runner.signal), runner);
    else onEvent({ kind: "walkOut", runner });
  }

  #updateRacer(index: number, dt: number): void {
    const { onEvent } = this.#options;
    const racer = this.racers[index];
    if (!racer) return;
    const stateBefore = racer.state;
    racer.update(dt);
    if (racer.state === "race") this.#startFinale(racer);
    if (racer.state === "won" && stateBefore === "sprint") onEvent({ kind: "photoFinish", racer });
    if (!racer.isGone) return;
    this.racers.splice(index, 1);
    if (this.lastBreak === racer) this.lastBreak = null;
    onEvent({ kind: "leave", racer });
  }

  /** Finales take turns, and one that has waited too long is dropped. */
  #startFinale(racer: Racer): void {
    const { clock, onEvent } = this.#options;
    const { result } = racer;
    if (!result || clock.time < result.finaleAt) return;
    if (this.#cooldown.finale > 0) {
      if (clock.time - result.finaleAt > FINALE_MAX_WAIT_S) racer.enter("fade");
      return;
    }
    this.#cooldown.finale = FINALE_GAP_S;
    if (result.outcomeCorrect === 1) {
      onEvent({ kind: "sprint", racer, seconds: racer.sprint() });
    } else {
      racer.enter("pullup");
      onEvent({ kind: "pullUp", racer });
    }
  }
}

/** An earlier order in the same market that came to nothing is not this trade. */
function isSameTrade({ source, signalId, ticker, direction }: RaceEntry, position: BotPosition): boolean {
  if (position.signalId === signalId && position.signalSource === source) return true;
  return position.ticker === ticker && position.direction === direction && isAlive(position);
}

/** It may still win or lose: it is neither settled nor sold, and its order hasn't ended without a fill. */
function isAlive({ resolved, status, filledContracts }: BotPosition): boolean {
  return !resolved && (!endedStatuses.has(status) || (filledContracts ?? 0) > 0);
}
