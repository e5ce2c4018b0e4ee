/*
 * Drops a shower of chips that fall, spin and come to rest on the floor or the table. The chips
 * are made once and used again: start() scatters all of them anew and switches the instances on,
 * update() moves them by one frame and writes them to the ChipField, and the last update() of a
 * run switches the instances off again. Until start() is called, update() returns at once. Calling
 * it in the middle of a run begins the six seconds afresh.
 */
import { Euler, type InstancedMesh, Vector3 } from "three";
import { cycled } from "../../kit/cycled";
import { type Rng, randomBetween } from "../../kit/random";
import { RAIL_RX, RAIL_RZ, TABLE_HEIGHT } from "../room/layout";
import { ChipField } from "./ChipField";
import type { ChipKit } from "./ChipKit";

const RAIN_CHIPS = 260;
/**
 * Longer than the fall: the slowest start, 8 high at 1.2 downwards, reaches the floor after about
 * 1.8 s. The rest of the time the chips lie there.
 */
const RAIN_S = 6;
const GRAVITY = 3.5;
/** Above the surface on which a chip lies. */
const RESTING_Y = 0.02;
const RAIN_COLORS = ["red", "green", "black", "purple", "blue", "gold", "white"] as const;

/** The chips that fall from the ceiling at a payday. */
export class ChipRain {
  readonly mesh: InstancedMesh;
  readonly #field: ChipField;
  readonly #random: Rng;
  readonly #chips = Array.from({ length: RAIN_CHIPS }, () => ({
    position: new Vector3(),
    velocity: new Vector3(),
    rotation: new Euler(),
    spin: new Vector3(),
  }));
  #secondsLeft = 0;

  constructor(kit: ChipKit, random: Rng) {
    this.#random = random;
    this.#field = new ChipField(kit, RAIN_CHIPS);
    // With a count of 0 nothing is drawn until start() raises it. Object.assign returns the same
    // mesh, so the field goes on writing to the one that is shown.
    this.mesh = Object.assign(this.#field.mesh, { castShadow: false, count: 0 });
    for (const slot of this.#chips.keys()) this.#field.color(slot, cycled(RAIN_COLORS, slot));
  }

  start(): void {
    const between = (min: number, max: number) => randomBetween(min, max, this.#random);
    this.#secondsLeft = RAIN_S;
    this.mesh.count = RAIN_CHIPS;
    for (const { position, velocity, rotation, spin } of this.#chips) {
      position.set(between(-4, 4), between(5, 8), between(-2.9, 2.1));
      velocity.set(between(-0.3, 0.3), between(-2.8, -1.2), between(-0.3, 0.3));
      rotation.set(between(0, 6), between(0, 6), between(0, 6));
      spin.set(between(-5, 5), between(-5, 5), between(-5, 5));
    }
  }

  update(dt: number): void {
    if (this.#secondsLeft <= 0) return;
    this.#secondsLeft -= dt;
    let slot = 0;
    for (const { position, velocity, rotation, spin } of this.#chips) {
      position.addScaledVector(velocity, dt);
      velocity.y -= GRAVITY * dt;
      const floor = RESTING_Y + (isOverTable(position) ? TABLE_HEIGHT : 0);
      // Must include equality: a chip at rest has its velocity cleared, so it stays exactly at
      // floor height and has to land again in each frame. Otherwise gravity would pull it down
      // between frames.
      if (position.y <= floor) {
        position.y = floor;
        velocity.set(0, 0, 0);
        rotation.set(0, rotation.y, 0);
      } else {
        rotation.set(rotation.x + spin.x * dt, rotation.y + spin.y * dt, rotation.z + spin.z * dt);
      }
      this.#field.putTurned(slot++, position.x, position.y, position.z, rotation);
    }
    this.#field.flush();
    if (this.#secondsLeft <= 0) this.mesh.count = 0;
  }
}

/** By the oval: in the corners of its bounding rectangle a chip would come to rest in mid-air. */
function isOverTable({ x, z }: Vector3): boolean {
  return (x / RAIL_RX) ** 2 + (z / RAIL_RZ) ** 2 < 1;
}
