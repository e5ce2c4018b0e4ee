/*
 * Turns the events of a race into particles and rings. Most event methods fire everything at once;
 * `payday` also starts a countdown, which `update` plays out as fireworks and coins over the
 * following frames. `update` has to run each frame, and it launches fireworks before it advances
 * the particles, so new ones move in the same frame. Random choices draw on the one generator
 * given to the constructor.
 */
import { Group } from "three";
import type { Maybe } from "#model/engine/maybe";
import { clamp } from "#model/values/clamp";
import { lerp } from "../../kit/math";
import { defaultRng, type Rng } from "../../kit/random";
import { GATE_X, LOSSES_PADDOCK, type Point, TOTE_SPOT, WINNERS_CIRCLE } from "../course/courseGeometry";
import type { RacerPose } from "../herd/racerPose";
import { GroundRings, type Ring } from "./GroundRings";
import { type Burst, RaceParticles } from "./RaceParticles";

const PARTICLE_SLOTS = 3200;
const RING_SLOTS = 12;
const RING_HEIGHT = 0.05;

const RINGS = {
  payday: { color: "#FFD27A", radius: 9, duration: 1.4 },
  gate: { color: "#86EFAC", radius: 1.4, duration: 0.6 },
  pullUp: { color: "#F87171", radius: 2, duration: 0.7, inward: true },
  finish: { color: "#FDE68A", radius: 1.6, duration: 0.7 },
} satisfies Record<string, Ring>;

/**
 * Each `upward` here is above the particles' default, so these bursts spray up and none starts
 * downward.
 */
const BURSTS = {
  payday: { count: 120, speed: 7, size: 2.2, life: 1.4, gravity: 3, upward: 1.2 },
  firework: { count: 46, speed: 6, size: 2.2, life: 1.4, gravity: 1.6, upward: 1 },
  dirt: { count: 12, speed: 2.4, size: 1.1, life: 0.6, gravity: 5, upward: 0.9 },
  confetti: { count: 15, speed: 4.2, size: 1.5, life: 2, gravity: 3.2, upward: 1.4 },
} satisfies Record<string, Burst>;

const CONFETTI_COLORS = ["#F43F5E", "#FDE047", "#22D3EE", "#A78BFA", "#4ADE80", "#FFFFFF", "#FB923C"];
const FIREWORK_COLORS = ["#FDE047", "#F472B6", "#60A5FA", "#4ADE80", "#FFFFFF"];
const GOLD = "#FCD34D";

const FIREWORKS_SEC = 2.8;
const FIREWORKS_PER_SEC = 3.2;
const CIRCLE_PULSES_PER_SEC = 4;
/**
 * Counts per frame, while the two rates above are per second: at 60 frames a second this makes 180
 * coins a second.
 */
const COINS_PER_FRAME = 3;

/**
 * `perUnit` counts particles per unit of distance, so a faster racer leaves the same density of
 * dust along its path.
 */
const DUST = {
  running: { perUnit: 0.9, color: "#7A5A3E" },
  sprinting: { perUnit: 3, color: "#C9A27A" },
};

/** What a racer's dust depends on. */
export interface DustSource {
  pose: RacerPose;
  speed: number;
  /** The share of a particle that is still owed; `kickUpDust` keeps it. */
  dust: number;
}

/** What each event of a race looks like, in particles and rings. */
export class RaceEffects {
  readonly group = new Group();
  readonly particles: RaceParticles;
  readonly rings = new GroundRings(RING_SLOTS);

  readonly #course: { pulseWins(): void };
  readonly #rng: Rng;
  /**
   * One emission, reused for all dust to spare an object per particle. `kickUpDust` sets the place
   * across the ground, the velocity and the color; the rest stays as it is here.
   */
  readonly #dust = {
    x: 0,
    y: 0.08,
    z: 0,
    vx: 0,
    vy: 0,
    vz: 0,
    color: "",
    size: 0.9,
    life: 0.45,
    drag: 1,
    gravity: 6,
  };
  /**
   * May end a little below zero, so `hasFireworks` tests for more than zero.
   */
  #fireworksLeftSec = 0;

  constructor(course: { pulseWins(): void }, rng: Rng = defaultRng) {
    this.#course = course;
    this.#rng = rng;
    this.particles = new RaceParticles(PARTICLE_SLOTS, rng);
    this.group.add(this.particles.points, this.rings.group);
  }

  get hasFireworks(): boolean {
    return this.#fireworksLeftSec > 0;
  }

  update(dt: number): void {
    if (this.hasFireworks) this.#runFireworks(dt);
    this.particles.update(dt);
    this.rings.update(dt);
  }

  setPixelScale(scale: number): void {
    this.particles.setPixelScale(scale);
  }

  /** Paydays that came while the window was hidden all start in its next frame, and blaze as one. */
  payday(): void {
    if (this.hasFireworks) return;
    this.rings.fire({ x: TOTE_SPOT.x, y: RING_HEIGHT, z: -0.5 }, RINGS.payday);
    this.particles.burst({ ...TOTE_SPOT, y: 3.4 }, "#FFE08A", BURSTS.payday);
    this.#fireworksLeftSec = FIREWORKS_SEC;
  }

  breakFromGate({ z }: Point): void {
    this.rings.fire({ x: GATE_X + 0.6, y: 0.04, z }, RINGS.gate);
    this.particles.burst({ x: GATE_X + 0.5, y: 0.15, z }, "#8B6B4A", BURSTS.dirt);
  }

  kickUpDust(racer: DustSource, isSprinting: boolean, dt: number): void {
    const { perUnit, color } = isSprinting ? DUST.sprinting : DUST.running;
    const { pose } = racer;
    const emission = this.#dust;
    // Adds what this frame owes, pays out whole particles and leaves the remainder for the next.
    // Sprinting at speed 6 with a `dt` of 1/60 owes 0.3 a frame, so the fourth frame reaches 1.2,
    // emits one and keeps 0.2.
    for (racer.dust += dt * racer.speed * perUnit; racer.dust >= 1; racer.dust -= 1) {
      const aheadX = Math.cos(pose.yaw);
      // Negative because a positive yaw about the y axis turns +x toward -z.
      const aheadZ = -Math.sin(pose.yaw);
      // Starts behind the racer's middle, by a distance that grows with its scale, and drifts
      // backward.
      emission.x = pose.x - aheadX * 0.45 * pose.scale;
      emission.z = pose.z - aheadZ * 0.45 * pose.scale;
      emission.vx = this.#around(-0.8 * aheadX, 0.3);
      emission.vy = this.#between(1.2, 2.2);
      emission.vz = this.#around(-0.8 * aheadZ, 0.3);
      emission.color = color;
      this.particles.emit(emission);
    }
  }

  /** The stake trails off to the losses paddock. */
  pullUp({ x, z }: Point): void {
    this.rings.fire({ x, y: RING_HEIGHT, z }, RINGS.pullUp);
    const home = { ...LOSSES_PADDOCK, y: 0.4 };
    for (let index = 0; index < 10; index++) {
      const color = index % 2 === 0 ? "#B45309" : "#7F1D1D";
      // All ten leave together, but lives from 1.3 to 1.84 seconds make them arrive one after
      // another, as a trail.
      this.particles.emit({ x, y: 0.5, z, color, size: 1.4, life: 1.3 + 0.06 * index, home });
    }
  }

  /** Confetti, and coins for the winner's circle: the more, the larger the win. */
  photoFinish({ x, z }: Point, pnlUsd: Maybe<number>): void {
    this.rings.fire({ x, y: RING_HEIGHT, z }, RINGS.finish);
    for (const color of CONFETTI_COLORS) this.particles.burst({ x, y: 1.6, z }, color, BURSTS.confetti);
    // An unknown result counts as 10, which gives the minimum. A win of 24 gives 20 coins, 36 or
    // more gives 30, and anything up to 14, losses included, gives 12.
    const coins = clamp(Math.round((pnlUsd ?? 10) / 1.2), 12, 30);
    for (let index = 0; index < coins; index++) {
      this.particles.emit({
        x: this.#around(x, 0.2),
        y: 0.8,
        z: this.#around(z, 0.2),
        color: index % 3 === 0 ? "#FEF3C7" : GOLD,
        size: 2.4,
        life: 1.3 + 0.035 * index,
        home: this.#spotInWinnersCircle(),
      });
    }
  }

  #runFireworks(dt: number): void {
    const rng = this.#rng;
    this.#fireworksLeftSec -= dt;
    // Rate times `dt` is the chance for this frame, about 5% at 60 frames a second, so a show has
    // some 9 fireworks whatever the frame rate. A frame launches one at most, so a very long frame
    // loses some.
    if (rng() < FIREWORKS_PER_SEC * dt) {
      const at = { x: this.#between(-11, 7), y: this.#between(6.5, 8.5), z: this.#between(-13, -10.5) };
      const color = FIREWORK_COLORS[Math.floor(rng() * FIREWORK_COLORS.length)] ?? GOLD;
      this.particles.burst(at, color, BURSTS.firework);
    }
    for (let coin = 0; coin < COINS_PER_FRAME; coin++) {
      this.particles.emit({
        x: this.#around(TOTE_SPOT.x, 3),
        y: 3.6,
        z: TOTE_SPOT.z,
        color: rng() < 0.7 ? GOLD : "#FFFFFF",
        size: 1.7,
        life: this.#between(1.2, 1.7),
        home: this.#spotInWinnersCircle(),
      });
    }
    // The same kind of chance, for about 11 pulses in a show.
    if (rng() < CIRCLE_PULSES_PER_SEC * dt) this.#course.pulseWins();
  }

  /**
   * Picks from a square around the centre, whose corners are 1.13 away, so the coins spread out
   * instead of landing on one point.
   */
  #spotInWinnersCircle(): Point {
    return { x: this.#around(WINNERS_CIRCLE.x, 0.8), y: 0.3, z: this.#around(WINNERS_CIRCLE.z, 0.8) };
  }

  #around(centre: number, reach: number): number {
    return this.#between(centre - reach, centre + reach);
  }

  #between(min: number, max: number): number {
    return lerp(min, max, this.#rng());
  }
}
