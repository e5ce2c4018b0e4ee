/*
 * Draws many chips as one instanced mesh, where a slot number stands for a chip. Callers reserve
 * slots with `alloc`, then place, color or hide them by number. These calls only write to the
 * buffers and raise a flag; nothing reaches the graphics card until `flush`, which therefore has
 * to run after the frame's changes.
 */
import { DynamicDrawUsage, Euler, InstancedMesh, Matrix4 } from "three";
import { cachedColor } from "../../kit/stage/cachedColor";
import { CHIP_PALETTE, type ChipColor, type ChipKit } from "./ChipKit";

/**
 * Scaled to nothing, a chip collapses into a point and is not seen.
 */
const ZERO = new Matrix4().makeScale(0, 0, 0);
/**
 * Scratch objects shared by all fields, which spares an allocation per chip. `setMatrixAt` copies
 * the values, so reuse is fine.
 */
const matrix = new Matrix4();
const turn = new Euler();

/** A fixed number of chips in one draw. Each has a slot, and is hidden until it is put somewhere. */
export class ChipField {
  readonly mesh: InstancedMesh;
  readonly #capacity: number;
  #used = 0;
  #hasMoved = false;
  #hasNewColors = false;

  constructor({ geometry, material }: ChipKit, capacity: number) {
    this.#capacity = capacity;
    this.mesh = new InstancedMesh(geometry, material, capacity);
    // Culling is off because the chips move about, and outdated bounds could make the whole field
    // vanish.
    Object.assign(this.mesh, { castShadow: true, receiveShadow: true, frustumCulled: false });
    this.mesh.instanceMatrix.setUsage(DynamicDrawUsage);
    for (let slot = 0; slot < capacity; slot++) {
      this.hide(slot);
      // The first `setColorAt` creates `instanceColor`, which is null until then.
      this.color(slot, "white");
    }
  }

  /** Reserves a run of slots, and returns its first. */
  alloc(count: number): number {
    // Slots are handed out in order: after `alloc(10)` returns 0, the next call returns 10. They
    // are not given back.
    const first = this.#used;
    this.#used = Math.min(this.#capacity, first + count);
    return first;
  }

  put(slot: number, x: number, y: number, z: number, yaw = 0, isUpright = false): void {
    // In the default XYZ order the yaw applies first, and then the quarter turn about x sets the
    // chip upright.
    this.putTurned(slot, x, y, z, turn.set(isUpright ? Math.PI / 2 : 0, yaw, 0));
  }

  putTurned(slot: number, x: number, y: number, z: number, rotation: Euler): void {
    this.mesh.setMatrixAt(slot, matrix.makeRotationFromEuler(rotation).setPosition(x, y, z));
    this.#hasMoved = true;
  }

  hide(slot: number): void {
    this.mesh.setMatrixAt(slot, ZERO);
    this.#hasMoved = true;
  }

  color(slot: number, color: ChipColor): void {
    this.mesh.setColorAt(slot, cachedColor(CHIP_PALETTE[color]));
    this.#hasNewColors = true;
  }

  /** Uploads what has changed. Once a frame. */
  flush(): void {
    const { instanceMatrix, instanceColor } = this.mesh;
    // Flags are raised only for what changed, so a still field uploads nothing.
    if (this.#hasMoved) instanceMatrix.needsUpdate = true;
    if (this.#hasNewColors && instanceColor) instanceColor.needsUpdate = true;
    this.#hasMoved = this.#hasNewColors = false;
  }
}
