import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { clamp } from "#model/values/clamp";
import { damp, smoothstep } from "../../kit/math";
import type { Settled } from "../../kit/session/settledMoney";
import { cutText, shortMarketLabel } from "../../kit/shortMarketLabel";
import { validCents } from "../../kit/validCents";
import { finishDistance, gateDistance, lapLength, trackPoint } from "../course/courseGeometry";
import type { RacerPose } from "../herd/racerPose";
import { signalHorseKey } from "./GateRunner";
import { laneOf, newPose, racerPace, stakeScale } from "./horse";
import { RACE_CATEGORIES, raceCategory, silkColor } from "./raceColors";

export type RacerState = "break" | "race" | "sprint" | "won" | "pullup" | "fade";

/** The trade that a racer stands for. */
export interface RaceEntry extends Pick<BotPosition, "ticker" | "title" | "direction" | "category"> {
  key: string;
  /** Null for a signal, whose position is looked for later. */
  positionId: number | null;
  signalId: Maybe<number>;
  source: string;
  priceCents: Maybe<number>;
  stakeUsd: Maybe<number>;
}

export interface RaceResult extends Settled {
  /** When the finale is due, by the scene's clock. */
  finaleAt: number;
}

/** Even a trade that settles at once is seen racing for so many seconds. */
const FINALE_MIN_AGE = 4.5;
const BREAK_S = 1.4;
const PULL_UP_S = 1.1;
const MIN_SPRINT_LENGTH = 0.6;
const MAX_LABEL_LENGTH = 14;

/** In these states a racer shrinks to nothing, between two times in seconds. */
const exits: Partial<Record<RacerState, { shrinksAt: number; goneAt: number }>> = {
  won: { shrinksAt: 1.8, goneAt: 2.4 },
  pullup: { shrinksAt: 1.9, goneAt: 2.6 },
  fade: { shrinksAt: 0, goneAt: 0.8 },
};

export function signalEntry(signal: SignalRecord): RaceEntry {
  const stakeUsd = signal.dollarValue ? Math.min(400, signal.dollarValue / 100) : 20;
  return { ...signal, key: signalHorseKey(signal), positionId: null, signalId: signal.id, stakeUsd };
}

export function positionEntry(position: BotPosition): RaceEntry {
  return {
    ...position,
    key: `p:${position.id}`,
    positionId: position.id,
    source: position.signalSource,
    priceCents: position.avgFillPriceCents ?? position.limitPriceCents,
    stakeUsd: position.costUsd,
  };
}

/** A trade on the track. It laps in the lane and at the pace of its price until it is told how it ended. */
export class Racer {
  readonly entry: RaceEntry;
  readonly label: string;
  /** The label with the side that was bought. */
  readonly caption: string;
  readonly price: number | null;
  readonly offset: number;
  readonly pace: number;
  readonly pose: RacerPose;
  /** When it left the gate, by the scene's clock. */
  readonly born: number;
  positionId: number | null;
  /** The horse's full scale; the pose's shrinks as it leaves. */
  size: number;
  state: RacerState = "break";
  /** Seconds in the state. */
  stateAge = 0;
  speed = 0;
  result: RaceResult | null = null;
  /** The share of a dust particle that it has kicked up so far. */
  dust = 0;
  #distance: number;
  #toWire = 0;
  #kick = 0;

  constructor(entry: RaceEntry, now: number) {
    this.entry = entry;
    this.label = cutText(shortMarketLabel(entry.ticker, entry.title), MAX_LABEL_LENGTH);
    this.caption = `${this.label} ${entry.direction.toUpperCase()}`;
    this.price = validCents(entry.priceCents);
    this.offset = laneOf(this.price);
    this.pace = racerPace(this.price, this.offset);
    this.born = now;
    this.positionId = entry.positionId;
    this.size = stakeScale(entry.stakeUsd);
    const cap = RACE_CATEGORIES[raceCategory(entry.category)];
    this.pose = newPose(silkColor(entry.source), cap, entry.key, this.size);
    this.#distance = gateDistance(this.offset);
    this.pose.yaw = trackPoint(this.#distance, this.offset, this.pose);
  }

  /** Its finale hasn't begun. */
  get isLapping(): boolean {
    return this.state === "break" || this.state === "race";
  }

  /** It can be picked, and has a label and a row on the tote board. */
  get isOnTrack(): boolean {
    return this.isLapping || this.state === "sprint";
  }

  get isGone(): boolean {
    return this.stateAge >= (exits[this.state]?.goneAt ?? Number.POSITIVE_INFINITY);
  }

  bind({ id, costUsd }: BotPosition): void {
    this.positionId = id;
    this.size = stakeScale(costUsd);
  }

  settle({ outcomeCorrect, pnlUsd, status }: BotPosition, now: number): void {
    const finaleAt = Math.max(now, this.born + FINALE_MIN_AGE);
    this.result = { outcomeCorrect, pnlUsd, status, finaleAt };
  }

  enter(state: RacerState): void {
    this.state = state;
    this.stateAge = 0;
  }

  /** Returns about how many seconds it will take to the wire. */
  sprint(): number {
    const lap = lapLength(this.offset);
    const ahead = (((finishDistance - this.#distance) % lap) + lap) % lap;
    this.#toWire = ahead < MIN_SPRINT_LENGTH ? ahead + lap : ahead;
    const seconds = clamp(this.#toWire / (2.2 * this.pace), 0.9, 3);
    this.#kick = this.#toWire / seconds;
    this.enter("sprint");
    return seconds;
  }

  update(dt: number): void {
    this.stateAge += dt;
    this.speed = this.#nextSpeed(dt);
    this.#distance += this.speed * dt;
    if (this.state === "break" && this.stateAge >= BREAK_S) this.enter("race");
    if (this.state === "sprint") this.#nearWire(this.speed * dt);

    const { pose } = this;
    const exit = exits[this.state];
    const remaining = exit ? clamp((exit.goneAt - this.stateAge) / (exit.goneAt - exit.shrinksAt), 0, 1) : 1;
    pose.yaw = trackPoint(this.#distance, this.offset, pose);
    pose.scale = this.size * remaining;
    pose.stride = Math.min(1, this.speed / 2.2);
    pose.phase += dt * this.speed * 3.3;
    pose.glow = this.state === "sprint" ? 0.9 : 0.55;
  }

  #nextSpeed(dt: number): number {
    switch (this.state) {
      case "break":
        return this.pace * smoothstep(this.stateAge / BREAK_S);
      case "race":
        return this.pace;
      case "sprint":
        return damp(this.speed, this.#kick, 6, dt);
      case "won":
        return damp(this.speed, 0, 1.4, dt);
      case "pullup":
        return this.pace * Math.max(0, 1 - this.stateAge / PULL_UP_S);
      case "fade":
        return 0.6 * this.pace;
    }
  }

  #nearWire(step: number): void {
    this.#toWire -= step;
    if (this.#toWire > 0) return;
    this.#distance = finishDistance;
    this.enter("won");
  }
}
