import { CylinderGeometry, Euler, InstancedMesh, Matrix4, MeshStandardMaterial, Vector3 } from "three";
import { randomBetween } from "../../kit/random";

interface Chip {
  rest: Vector3;
  turn: Euler;
  /** From 0, high above its place, to 1, at rest. */
  fall: number;
}

const DROP_HEIGHT = 0.9;
const FALL_RATE = 3.5;
/** Each frame adds this share of the missing chips. */
const POUR_SHARE = 12;
const MAX_TILT = 0.35;

const pose = new Matrix4();

/** The heap of gold chips in the cage: a cone that widens and rises as it fills. */
export class ChipPile {
  readonly mesh: InstancedMesh;
  readonly #chips: Chip[];
  #target = 0;
  /** All chips below this index are at rest. */
  #settled = 0;

  constructor(
    x: number,
    z: number,
    readonly max = 900,
  ) {
    this.#chips = Array.from({ length: max }, (_, index) => scatterChip((index + 1) / max));
    const gold = new MeshStandardMaterial({
      color: "#FCD34D",
      metalness: 0.45,
      roughness: 0.32,
      emissive: "#B45309",
      emissiveIntensity: 0.22,
    });
    this.mesh = new InstancedMesh(new CylinderGeometry(0.14, 0.14, 0.045, 14), gold, max);
    // Its bounds would be measured once, while it is empty.
    Object.assign(this.mesh, { count: 0, castShadow: true, receiveShadow: true, frustumCulled: false });
    this.mesh.position.set(x, 0, z);
  }

  /** With the chips that are still to fall. */
  get size(): number {
    return this.#target;
  }

  add(chips: number): void {
    this.set(this.#target + chips);
  }

  set(chips: number): void {
    this.#target = Math.min(this.max, chips);
    this.mesh.count = Math.min(this.mesh.count, this.#target);
    this.#settled = Math.min(this.#settled, this.#target);
  }

  /** Just above the newest chip, on the pile's axis. */
  top(out = new Vector3()): Vector3 {
    return out.copy(this.mesh.position).setY((this.#chips[this.mesh.count - 1]?.rest.y ?? 0) + 0.15);
  }

  update(dt: number): void {
    const { mesh } = this;
    const shown = mesh.count;
    if (this.#settled === this.#target) return;
    mesh.count += Math.ceil((this.#target - shown) / POUR_SHARE);
    for (let index = this.#settled; index < mesh.count; index++) {
      const chip = this.#chips[index] as Chip;
      const { x, y, z } = chip.rest;
      chip.fall = Math.min(1, (index < shown ? chip.fall : 0) + FALL_RATE * dt);
      pose.makeRotationFromEuler(chip.turn).setPosition(x, y + (1 - chip.fall) ** 2 * DROP_HEIGHT, z);
      mesh.setMatrixAt(index, pose);
      if (chip.fall === 1) this.#settled = index + 1;
    }
    mesh.instanceMatrix.needsUpdate = true;
  }
}

/** A place on the surface of the pile as it is when filled to this share. */
function scatterChip(share: number): Chip {
  const radius = 0.3 + share ** 0.45;
  const height = 0.22 + 1.45 * share ** 0.55;
  const outward = Math.sqrt(randomBetween(0, 1));
  const y = Math.max(0.02, height * (1 - outward) - randomBetween(0, 0.06));
  const tilt = () => randomBetween(-MAX_TILT, MAX_TILT);
  return {
    rest: new Vector3().setFromCylindricalCoords(radius * outward, randomBetween(0, 2 * Math.PI), y),
    turn: new Euler(tilt(), randomBetween(0, Math.PI), tilt()),
    fall: 0,
  };
}
