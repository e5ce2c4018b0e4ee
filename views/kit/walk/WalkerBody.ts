import { clamp } from "#model/values/clamp";
import { damp } from "../math";
import {
  BODY_RADIUS,
  distanceToExit,
  groundHeight,
  resolveCollision,
  spaceAround,
  type WalkSpace,
} from "./walkSpace";

export type WalkMove = "forward" | "back" | "left" | "right" | "turnLeft" | "turnRight";

const TURN_SPEED = 1.1;
const RUN_FACTOR = 2;
const ACCELERATION_RATE = 10;
/** Short enough that no frame, however long, carries the body through a wall. */
const MAX_SUB_STEP = BODY_RADIUS / 2;
/** A frame looks only at obstacles that are so near, and gathers them anew once the body is halfway there. */
const NEARBY = 3;
/** How much sooner an exit is reached than a wall in its place. */
const EXIT_MARGIN = 0.06;
const BOB_PER_METRE = 2.1;
const DRUNKEN_VEER = { rate: 0.7, size: 0.55 };

const JUMP_SPEED = 3.8;
const GRAVITY = 9.8;
const HARD_LANDING_SPEED = 1.2;
const GROUND_TOLERANCE = 0.0001;

const MAX_PITCH = 1.2;
const FOV = { start: 68, min: 35, max: 85 };
const FADE_RATES = { kick: 12, shake: 1.6, land: 5 };

/** How a body walks, jumps and looks about in a walk space. `Walker` gives it input and a camera. */
export class WalkerBody {
  /** May be replaced at any time. */
  space: WalkSpace;
  x = 0;
  z = 0;
  /** The feet's height above the floor. */
  hop = 0;
  vx = 0;
  vy = 0;
  vz = 0;
  /** Forward is (−sin yaw, −cos yaw). */
  yaw = 0;
  pitch = 0;
  /** In degrees. */
  fov = FOV.start;

  /** The moves whose keys are held. */
  readonly keys = new Set<WalkMove>();
  run = false;
  /** Set by the view: no walking, jumping or looking about. */
  frozen = false;
  /** Has walked into an exit, and stays so until `reset`. */
  exited = false;

  /** Set by the view, from 0 up: sways the walk and the picture. */
  drunk = 0;
  /** Added to by the view: lifts the picture by this angle, and fades. */
  kick = 0;
  /** Set by the view, from 0 to 1: jitters the picture, and fades. */
  shake = 0;
  /** 1 at a hard landing, and fades. */
  land = 0;
  /** Seconds walked or stood. */
  clock = 0;
  /** The phase of the walk cycle. */
  bob = 0;
  /** After a hard landing. */
  onLand?: () => void;
  #nearby: { x: number; z: number; of: WalkSpace; obstacles: WalkSpace } | null = null;

  constructor(space: WalkSpace) {
    this.space = space;
    this.reset();
  }

  get airborne(): boolean {
    return this.vy !== 0 || this.hop > groundHeight(this.x, this.z, this.space, this.hop) + GROUND_TOLERANCE;
  }

  /** From 0 when standing to 1 at walking speed and above. */
  get moveFrac(): number {
    return Math.min(1, Math.hypot(this.vx, this.vz) / this.space.speed);
  }

  get exitDist(): number {
    return distanceToExit(this, this.space);
  }

  /** Back to the start. `drunk` and `frozen` stay: they are the view's to clear. */
  reset(): void {
    const { x, z, yaw, pitch = 0 } = this.space.start;
    [this.x, this.z] = resolveCollision(x, z, this.space);
    this.yaw = yaw;
    this.pitch = pitch;
    this.fov = FOV.start;
    this.vx = this.vy = this.vz = this.hop = 0;
    this.kick = this.shake = this.land = 0;
    this.exited = false;
    this.keys.clear();
  }

  /** Whether it took off. */
  jump(): boolean {
    if (this.frozen || this.airborne) return false;
    this.vy = JUMP_SPEED;
    return true;
  }

  look(yaw: number, pitch: number): void {
    this.yaw = yaw;
    this.pitch = clamp(pitch, -MAX_PITCH, MAX_PITCH);
  }

  scaleFov(factor: number): void {
    this.fov = clamp(this.fov * factor, FOV.min, FOV.max);
  }

  update(dt: number): void {
    this.clock += dt;
    this.kick = damp(this.kick, 0, FADE_RATES.kick, dt);
    this.shake = Math.max(0, this.shake - FADE_RATES.shake * dt);
    this.fall(dt);
    this.land = Math.max(0, this.land - FADE_RATES.land * dt);
    if (this.frozen) {
      this.vx = this.vz = 0;
      return;
    }

    this.yaw += this.#axis("turnLeft", "turnRight") * TURN_SPEED * dt;
    const forward = this.#axis("forward", "back");
    const right = this.#axis("right", "left");
    this.#accelerate(forward, right, dt);
    this.#move(this.vx * dt, this.vz * dt);
    const exitReach = BODY_RADIUS + this.space.wallT / 2 + EXIT_MARGIN;
    if ((forward !== 0 || right !== 0) && this.exitDist <= exitReach) this.exited = true;
    this.bob += Math.hypot(this.vx, this.vz) * dt * BOB_PER_METRE;
  }

  /** The vertical part of `update`. */
  fall(dt: number): void {
    const ground = groundHeight(this.x, this.z, this.space, this.hop);
    if (this.vy === 0 && this.hop <= ground + GROUND_TOLERANCE) {
      this.hop = ground;
      return;
    }
    this.vy -= GRAVITY * dt;
    this.hop += this.vy * dt;
    const landing = groundHeight(this.x, this.z, this.space, Math.max(this.hop, ground));
    if (this.vy >= 0 || this.hop > landing) return;
    const isHard = this.vy < -HARD_LANDING_SPEED;
    this.hop = landing;
    this.vy = 0;
    if (!isHard) return;
    this.land = 1;
    this.onLand?.();
  }

  #axis(positive: WalkMove, negative: WalkMove): number {
    return Number(this.keys.has(positive)) - Number(this.keys.has(negative));
  }

  #accelerate(forward: number, right: number, dt: number): void {
    // The veer is measured against a stride of length 1, and is 0 without one.
    const stride = Math.hypot(forward, right);
    const aside = right + stride * this.drunk * Math.sin(DRUNKEN_VEER.rate * this.clock) * DRUNKEN_VEER.size;
    const speed = (this.space.speed * (this.run ? RUN_FACTOR : 1)) / (Math.hypot(forward, aside) || 1);
    const sin = Math.sin(this.yaw);
    const cos = Math.cos(this.yaw);
    this.vx = damp(this.vx, (cos * aside - sin * forward) * speed, ACCELERATION_RATE, dt);
    this.vz = damp(this.vz, (-sin * aside - cos * forward) * speed, ACCELERATION_RATE, dt);
  }

  #move(dx: number, dz: number): void {
    const steps = Math.max(1, Math.ceil(Math.hypot(dx, dz) / MAX_SUB_STEP));
    for (let step = 0; step < steps; step++) {
      const x = this.x + dx / steps;
      const z = this.z + dz / steps;
      [this.x, this.z] = resolveCollision(x, z, this.#nearbyObstacles(), BODY_RADIUS, this.hop);
    }
  }

  #nearbyObstacles(): WalkSpace {
    const { x, z, space } = this;
    let nearby = this.#nearby;
    if (nearby?.of !== space || Math.hypot(x - nearby.x, z - nearby.z) > NEARBY / 2) {
      nearby = { x, z, of: space, obstacles: spaceAround(this, space, NEARBY) };
      this.#nearby = nearby;
    }
    return nearby.obstacles;
  }
}
