import type { SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { clamp } from "#model/values/clamp";
import { formatUsdShort } from "../../kit/hud/hudFormatters";
import { damp, lerp, smoothstep, wrapAngle } from "../../kit/math";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { validCents } from "../../kit/validCents";
import { GATE_X, R0, RAIL_GAP_X, stallOf, TW } from "../course/courseGeometry";
import type { RacerPose } from "../herd/racerPose";
import { laneOf, newPose } from "./horse";
import { RACE_CATEGORIES, raceCategory, silkColor } from "./raceColors";

/** As a character of the text: an emoji of it is a blue box. */
const ARROW = "↗\uFE0E";
const RUNNER_SCALE = 1.2;
const WALKING_STRIDE = 0.5;
const PADDOCK_Z = R0 + TW + 3.6;
const RAIL_GAP_Z = R0 + TW + 0.3;

// A walk curves in to the lane, up to `haltX`. The moments are shares of its duration.
const TRADED_WALK = { seconds: 2.9, bendX: GATE_X - 3.4, haltX: GATE_X - 1.3, arrives: 0.7, loaded: 0.84 };
const SKIPPED_WALK = {
  seconds: 3.4,
  bendX: GATE_X - 4.2,
  haltX: GATE_X - 2.6,
  arrives: 0.55,
  scratched: 0.56,
  unlabeled: 0.63,
  turnsBack: 0.72,
  shrinks: 0.85,
};

/** A signal on its way from the paddock to the gate. A traded one enters its stall, a skipped one walks back out. */
export class GateRunner {
  readonly signal: SignalRecord;
  readonly isWhale: boolean;
  readonly market: string;
  /** Such as "$12K YES". Null unless it is a whale with known dollars. */
  readonly whaleBet: string | null;
  readonly label: string;
  readonly stall: number;
  readonly pose: RacerPose;
  /** Seconds walked. */
  age = 0;
  readonly #walk: typeof TRADED_WALK | typeof SKIPPED_WALK;
  readonly #laneZ: number;

  constructor(signal: SignalRecord) {
    const { source, dollarValue } = signal;
    const price = validCents(signal.priceCents);
    const side = signal.direction.toUpperCase();
    this.signal = signal;
    this.isWhale = source === "whale";
    this.market = shortMarketLabel(signal.ticker, signal.title);
    this.whaleBet = this.isWhale && dollarValue ? `${formatUsdShort(dollarValue)} ${side}` : null;
    this.label = this.whaleBet
      ? `🐋 ${this.whaleBet} · ${this.market}`
      : `${ARROW} ${this.market} ${side}${price === null ? "" : ` ${Math.round(price)}¢`}`;
    this.stall = stallOf(laneOf(price));
    this.#laneZ = R0 + laneOf(price);
    this.#walk = signal.traded ? TRADED_WALK : SKIPPED_WALK;

    const cap = RACE_CATEGORIES[raceCategory(signal.category)];
    this.pose = newPose(silkColor(source), cap, signalHorseKey(signal), RUNNER_SCALE);
    Object.assign(this.pose, { x: RAIL_GAP_X, z: PADDOCK_Z, yaw: Math.PI / 2 });
  }

  get progress(): number {
    return Math.min(1, this.age / this.#walk.seconds);
  }

  /** How far it has filled its stall, 0 to 1. */
  get stallLoad(): number {
    return this.signal.traded ? this.#between(TRADED_WALK.arrives, 1) : 0;
  }

  get isScratched(): boolean {
    return !this.signal.traded && this.progress >= SKIPPED_WALK.scratched;
  }

  /** A skipped runner's label gives way to the word of its scratching. */
  get labelOpacity(): number {
    const fade = this.signal.traded ? 0 : this.#between(SKIPPED_WALK.arrives, SKIPPED_WALK.unlabeled);
    return Math.min(1, 3 * this.age) * (1 - fade);
  }

  update(dt: number, now: number): void {
    const { pose } = this;
    const { x: lastX, z: lastZ } = pose;
    this.age += dt;
    const isWalking = this.#place();

    const dx = pose.x - lastX;
    const dz = pose.z - lastZ;
    if (Math.hypot(dx, dz) > 0.001)
      pose.yaw += wrapAngle(Math.atan2(-dz, dx) - pose.yaw) * Math.min(1, 8 * dt);
    pose.stride = damp(pose.stride, isWalking ? WALKING_STRIDE : 0, 6, dt);
    pose.phase += dt * (5 + 6 * pose.stride);
    pose.glow = 0.6 + 0.2 * Math.sin(6 * now);
  }

  /** Returns false while it stands. */
  #place(): boolean {
    const { pose, progress } = this;
    const { bendX, haltX, arrives } = this.#walk;
    if (progress < arrives) {
      const along = smoothstep(progress / arrives);
      pose.x = bezier(RAIL_GAP_X, RAIL_GAP_X, bendX, haltX, along);
      pose.z = bezier(PADDOCK_Z, RAIL_GAP_Z, this.#laneZ, this.#laneZ, along);
      return true;
    }
    if (this.signal.traded) {
      pose.x = lerp(haltX, GATE_X, smoothstep(this.#between(arrives, TRADED_WALK.loaded)));
      pose.z = this.#laneZ;
      return progress < TRADED_WALK.loaded;
    }
    const back = smoothstep(this.#between(SKIPPED_WALK.turnsBack, 1));
    pose.x = lerp(haltX, RAIL_GAP_X, back);
    pose.z = lerp(this.#laneZ, RAIL_GAP_Z, back);
    pose.scale = RUNNER_SCALE * (1 - this.#between(SKIPPED_WALK.shrinks, 1));
    return progress >= SKIPPED_WALK.turnsBack;
  }

  /** From 0 at one moment of the walk to 1 at another. */
  #between(from: number, to: number): number {
    return clamp((this.progress - from) / (to - from), 0, 1);
  }
}

/** Tells a signal's horse from that of a position. */
export function signalHorseKey(signal: SignalRecord): string {
  return `s:${signalKey(signal)}`;
}

function bezier(a: number, b: number, c: number, d: number, t: number): number {
  const rest = 1 - t;
  return rest ** 3 * a + 3 * rest ** 2 * t * b + 3 * rest * t ** 2 * c + t ** 3 * d;
}
