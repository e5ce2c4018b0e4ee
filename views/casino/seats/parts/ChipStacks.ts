import { CylinderGeometry, InstancedMesh, Matrix4, MeshStandardMaterial, type Texture } from "three";
import { strokeCircle } from "#ui/kit/canvas/shapes";
import { damp, lerp } from "../../../kit/math";
import { cachedColor } from "../../../kit/stage/cachedColor";
import { paintedTexture } from "../../../kit/stage/paintedTexture";
import { chipBreakdown, chipColor } from "../../games/stakes";
import { CHIP, FELT_HEIGHT } from "../../plan/measures";

/** An amount that lies on the felt. */
export interface ChipStack {
  key: string;
  x: number;
  z: number;
  amount: number;
}

interface ShownStack {
  x: number;
  z: number;
  goal: { x: number; z: number };
  chips: number[];
  /** Seconds until a stack that glides away is gone; null for one that stays. */
  fade: number | null;
}

const GLIDE_RATE = 8;
const GLIDE_AWAY_S = 0.9;
/** How far a chip may lie off the middle of its stack. */
const SLOPPINESS = 0.0025;

const SEGMENTS = 14;
/** The texture shows a face this wide in its middle, and the edge along its top. */
const FACE_SHARE = 0.8;

const matrix = new Matrix4();

/** All chips of a seat, in one draw. */
export class ChipStacks {
  readonly mesh: InstancedMesh;
  readonly #stacks = new Map<string, ShownStack>();

  constructor(capacity = 320) {
    this.mesh = new InstancedMesh(
      chipGeometry(),
      new MeshStandardMaterial({
        map: chipStackTexture("#ffffff", "#5a5a5a"),
        // Pale markings that no tint darkens, or a green chip would be lost on the felt.
        emissiveMap: chipStackTexture("#000000", "#ffffff"),
        emissive: "#b8b2a0",
        roughness: 0.45,
      }),
      capacity,
    );
    // Colors that came with the first chip would compile the shader a second time.
    this.mesh.setColorAt(0, cachedColor(chipColor(1)));
    this.mesh.count = 0;
    this.mesh.frustumCulled = false;
  }

  /** Stacks that aren't named go at once, unless they are gliding away. */
  set(stacks: readonly ChipStack[]): void {
    for (const [key, { fade }] of this.#stacks) {
      if (fade === null && !stacks.some((stack) => stack.key === key)) this.#stacks.delete(key);
    }
    for (const { key, x, z, amount } of stacks) {
      const shown = this.#stacks.get(key) ?? { x, z, fade: null };
      if (shown.fade === null)
        this.#stacks.set(key, { ...shown, goal: { x, z }, chips: chipBreakdown(amount) });
    }
  }

  /** Sends a stack gliding there, where it vanishes. */
  slide(key: string, x: number, z: number): void {
    const stack = this.#stacks.get(key);
    if (stack) Object.assign(stack, { goal: { x, z }, fade: GLIDE_AWAY_S });
  }

  update(dt: number): void {
    const { mesh } = this;
    mesh.count = 0;
    for (const [key, stack] of this.#stacks) {
      stack.x = damp(stack.x, stack.goal.x, GLIDE_RATE, dt);
      stack.z = damp(stack.z, stack.goal.z, GLIDE_RATE, dt);
      if (stack.fade !== null) stack.fade -= dt;
      if (stack.fade !== null && stack.fade <= 0) this.#stacks.delete(key);
      else this.#addChips(stack);
    }
    mesh.instanceMatrix.needsUpdate = true;
    if (mesh.instanceColor) mesh.instanceColor.needsUpdate = true;
  }

  #addChips({ x, z, chips }: ShownStack): void {
    const { mesh } = this;
    for (let level = 0; level < chips.length && mesh.count < mesh.instanceMatrix.count; level++) {
      matrix.makeTranslation(
        x + Math.sin(7.3 * level + 13 * x) * SLOPPINESS,
        FELT_HEIGHT + (level + 0.5) * CHIP.thickness,
        z + Math.cos(5.1 * level + 11 * z) * SLOPPINESS,
      );
      mesh.setMatrixAt(mesh.count, matrix);
      mesh.setColorAt(mesh.count++, cachedColor(chipColor(chips[level] as number)));
    }
  }
}

function chipGeometry(): CylinderGeometry {
  const geometry = new CylinderGeometry(CHIP.radius, CHIP.radius, CHIP.thickness, SEGMENTS);
  const uv = geometry.getAttribute("uv");
  const shrunk = (value: number) => lerp(0.5, value, FACE_SHARE);
  for (let vertex = 0; vertex < uv.count; vertex++) {
    const isOnEdge = vertex < 2 * (SEGMENTS + 1);
    if (isOnEdge) uv.setY(vertex, 0.98);
    else uv.setXY(vertex, shrunk(uv.getX(vertex)), shrunk(uv.getY(vertex)));
  }
  return geometry;
}

function chipStackTexture(body: string, markings: string): Texture {
  const side = 64;
  const faceRadius = (FACE_SHARE * side) / 2;
  return paintedTexture(side, side, (context) => {
    context.fillStyle = body;
    context.fillRect(0, 0, side, side);
    Object.assign(context, { fillStyle: markings, strokeStyle: markings, lineWidth: 1.5 });
    for (let stripe = 0; stripe < 8; stripe++) context.fillRect((stripe * side) / 8 + 2, 0, 3, 4);
    context.translate(side / 2, side / 2);
    strokeCircle(context, 0, 0, 0.5 * faceRadius);
    for (let spot = 0; spot < 8; spot++) {
      context.rotate(Math.PI / 4);
      context.fillRect(faceRadius - 7, -3, 7, 6);
    }
  });
}
