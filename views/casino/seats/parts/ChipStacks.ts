import {
  CylinderGeometry,
  InstancedMesh,
  Matrix4,
  MeshStandardMaterial,
  NearestFilter,
  type Texture,
} from "three";
import { damp } from "../../../kit/math";
import { cachedColor } from "../../../kit/stage/cachedColor";
import { paintedTexture } from "../../../kit/stage/paintedTexture";
import { fillDisc, strokeCircle } from "../../build/canvasShapes";
import { CHIP, FELT_HEIGHT } from "../../build/measures";
import { chipBreakdown, chipColour } from "../../games/stakes";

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

const matrix = new Matrix4();

/** All chips of a seat, in one draw. */
export class ChipStacks {
  readonly mesh: InstancedMesh;
  readonly #stacks = new Map<string, ShownStack>();

  constructor(capacity = 320) {
    this.mesh = new InstancedMesh(
      new CylinderGeometry(CHIP.radius, CHIP.radius, CHIP.thickness, 14),
      new MeshStandardMaterial({ map: chipStackTexture(), roughness: 0.45 }),
      capacity,
    );
    // Colours that came with the first chip would compile the shader a second time.
    this.mesh.setColorAt(0, cachedColor(chipColour(1)));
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
      mesh.setColorAt(mesh.count++, cachedColor(chipColour(chips[level] as number)));
    }
  }
}

/** White and grey, for the chip's colour to tint. */
function chipStackTexture(): Texture {
  const side = 64;
  const texture = paintedTexture(side, side, (context) => {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, side, side);
    context.fillStyle = "#5a5a5a";
    for (let stripe = 0; stripe < 8; stripe++) context.fillRect((stripe * side) / 8 + 2, 0, side / 16, side);
    fillDisc(context, side / 2, side / 2, 0.3 * side, "#ffffff");
    Object.assign(context, { strokeStyle: "#8a8a8a", lineWidth: 2 });
    strokeCircle(context, side / 2, side / 2, 0.22 * side);
  });
  texture.magFilter = NearestFilter;
  return texture;
}
