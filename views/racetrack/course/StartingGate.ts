import {
  AdditiveBlending,
  type BufferGeometry,
  Color,
  DoubleSide,
  Group,
  InstancedMesh,
  Matrix4,
  MeshBasicMaterial,
  PlaneGeometry,
  SphereGeometry,
} from "three";
import { clamp } from "#model/values/clamp";
import { smoothstep } from "../../kit/math";
import { matrixOf, VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { cachedColor } from "../../kit/stage/cachedColor";
import { GATE_X, type Point, R0, STALL_COUNT, TW } from "./courseGeometry";
import { PAINT, type Scenery, solidMaterial } from "./scenery";

export interface StallState {
  /** 0 to 1: how far a runner has stepped in. The race raises and lowers it. */
  load: number;
  /** Set to 1 when a racer breaks; the gate lets it fade. */
  open: number;
}

const STALL_COLORS = ["#E11D48", "#F8FAFC", "#2563EB", "#FACC15", "#16A34A", "#111827", "#F97316", "#EC4899"];
/** The numbers 1 to 8 by their strokes, lettered as on a seven-segment display. */
const STALL_NUMERALS = ["i", "abged", "abgcd", "fgbc", "afgcd", "afgecd", "abc", "abcdefg"];
const STROKES: Record<string, { x: number; y: number; isUpright?: boolean; length?: number }> = {
  a: { x: 0, y: 1 },
  b: { x: 0.5, y: 0.5, isUpright: true },
  c: { x: 0.5, y: -0.5, isUpright: true },
  d: { x: 0, y: -1 },
  e: { x: -0.5, y: -0.5, isUpright: true },
  f: { x: -0.5, y: 0.5, isUpright: true },
  g: { x: 0, y: 0 },
  i: { x: 0, y: 0, isUpright: true, length: 2 },
};
const STROKE = { length: 0.095, width: 0.035 };

const STALL_WIDTH = TW / STALL_COUNT;
const HEIGHT = 2.25;
const POST_ZS = [R0 - 0.55, R0 + TW + 0.55];
const FRAME_COLOR = "#1F7A4D";
const PLATE = { depth: 0.36, height: 0.36, y: 2.15 };
const OPEN_FADE_PER_SEC = 0.8;
/** The dividers hang from here, and fold up toward it. */
const HINGE_Y = HEIGHT - 0.15;
const FOLD = { riseS: 0.22, sinkS: 0.5, foldedScale: 0.12 };
/** A horse needs so much room before and behind the gate's middle, and to each side of its lane. */
const CLEARANCE = { length: 1.5, width: 0.42 };

const placement = new Matrix4();
const lampColor = new Color();

/** The stalls with their dividers, lamps and curtains. The gate's frame goes into the scenery. */
export class StartingGate {
  readonly group = new Group();
  readonly stalls: StallState[] = Array.from({ length: STALL_COUNT }, () => ({ load: 0, open: 0 }));
  readonly lampMesh = new InstancedMesh(
    new SphereGeometry(0.11, 12, 8),
    new MeshBasicMaterial(),
    STALL_COUNT,
  );
  readonly curtainMesh = new InstancedMesh(
    new PlaneGeometry(STALL_WIDTH - 0.06, 1.15).rotateY(Math.PI / 2),
    new MeshBasicMaterial({
      color: "#86EFAC",
      opacity: 0.32,
      blending: AdditiveBlending,
      transparent: true,
      depthWrite: false,
      side: DoubleSide,
      forceSinglePass: true,
    }),
    STALL_COUNT,
  );

  readonly dividerMesh = new InstancedMesh(buildDivider(), solidMaterial(), STALL_COUNT + 1);
  /** `folded` runs from 0 to 1. */
  readonly #dividers = Array.from({ length: STALL_COUNT + 1 }, (_, index) => ({
    z: R0 + index * STALL_WIDTH,
    folded: 0,
    isInTheWay: false,
  }));

  constructor({ solid }: Scenery) {
    addFrame(solid);
    for (let stall = 0; stall < STALL_COUNT; stall++) {
      addNumberPlate(solid, stall);
      this.lampMesh.setMatrixAt(stall, placement.makeTranslation(GATE_X, 2.45, stallZ(stall)));
    }
    this.curtainMesh.frustumCulled = false;
    this.group.add(this.lampMesh, this.curtainMesh, this.dividerMesh);
    this.update(0);
  }

  /** The gate stays on the track, so its dividers fold up for a horse that laps. Call it before each `update`. */
  makeWayFor({ pose, speed }: { pose: Point; speed: number }): void {
    const ahead = GATE_X - pose.x;
    if (ahead < -CLEARANCE.length || ahead > CLEARANCE.length + speed * FOLD.riseS) return;
    for (const divider of this.#dividers) {
      if (Math.abs(divider.z - pose.z) < CLEARANCE.width) divider.isInTheWay = true;
    }
  }

  update(dt: number): void {
    this.#showStalls(dt);
    this.#foldDividers(dt);
  }

  #foldDividers(dt: number): void {
    let index = 0;
    for (const divider of this.#dividers) {
      const step = divider.isInTheWay ? dt / FOLD.riseS : -dt / FOLD.sinkS;
      divider.folded = clamp(divider.folded + step, 0, 1);
      divider.isInTheWay = false;
      placement.makeScale(1, 1 - (1 - FOLD.foldedScale) * smoothstep(divider.folded), 1);
      this.dividerMesh.setMatrixAt(index++, placement.setPosition(GATE_X, HINGE_Y, divider.z));
    }
    this.dividerMesh.instanceMatrix.needsUpdate = true;
  }

  #showStalls(dt: number): void {
    const { lampMesh, curtainMesh } = this;
    curtainMesh.count = 0;
    for (let index = 0; index < STALL_COUNT; index++) {
      const stall = this.stalls[index] as StallState;
      stall.open = Math.max(0, stall.open - OPEN_FADE_PER_SEC * dt);
      lampMesh.setColorAt(index, lampColorOf(stall));
      if (stall.load <= 0) continue;
      curtainMesh.setMatrixAt(curtainMesh.count, placement.makeTranslation(GATE_X + 0.2, 0.6, stallZ(index)));
      curtainMesh.count += 1;
    }
    if (lampMesh.instanceColor) lampMesh.instanceColor.needsUpdate = true;
    curtainMesh.instanceMatrix.needsUpdate = true;
  }
}

function lampColorOf({ load, open }: StallState): Color {
  if (open > 0) return lampColor.copy(cachedColor("#22C55E")).multiplyScalar(1 + 2.5 * open);
  if (load > 0) return lampColor.copy(cachedColor(load > 0.6 ? "#F59E0B" : "#EF4444")).multiplyScalar(1.6);
  return cachedColor("#334155");
}

function stallZ(stall: number): number {
  return R0 + (stall + 0.5) * STALL_WIDTH;
}

function addFrame(solid: VertexColorBatch): void {
  for (const z of POST_ZS) {
    solid.box(FRAME_COLOR, [1.5, 0.14, 0.22], [GATE_X, 0.2, z]);
    solid.box(PAINT.white, [0.14, HEIGHT, 0.14], [GATE_X, HEIGHT / 2, z]);
    for (const side of [-1, 1]) {
      const x = GATE_X + side * 0.62;
      solid.rod(PAINT.white, { from: [x, 0.2, z], to: [GATE_X, HEIGHT - 0.3, z], radius: 0.035 });
      solid.rod("#1F2937", { from: [x, 0.19, z - 0.15], to: [x, 0.19, z + 0.15], radius: 0.19, sides: 12 });
    }
  }
  solid.box(FRAME_COLOR, [0.3, 0.24, TW + 1.4], [GATE_X, HEIGHT - 0.08, R0 + TW / 2]);
}

/** With its hinge at the origin. Slim, because horses run in the lane of their price, not in the middle of a stall. */
function buildDivider(): BufferGeometry | undefined {
  const batch = new VertexColorBatch();
  batch.box(FRAME_COLOR, [0.9, 0.2, 0.04], [-0.1, 0.62, 0]);
  for (const x of [-0.5, 0.3]) {
    batch.rod(PAINT.white, { from: [x, 0, 0], to: [x, 1.2, 0], radius: 0.016, sides: 4 });
    batch.rod(PAINT.white, { from: [x, 1.2, 0], to: [0, HINGE_Y, 0], radius: 0.016, sides: 4 });
  }
  return batch.build()?.translate(0, -HINGE_Y, 0);
}

/** A sleeve round the beam, so that its color shows from above too, numbered in front and behind. */
function addNumberPlate(solid: VertexColorBatch, stall: number): void {
  const color = new Color(STALL_COLORS[stall]);
  const ink = color.g > 0.5 ? PAINT.backing : "#FFFFFF";
  const z = stallZ(stall);
  solid.box(color, [PLATE.depth, PLATE.height, STALL_WIDTH - 0.1], [GATE_X, PLATE.y, z]);
  for (const side of [-1, 1]) {
    const face = matrixOf({
      at: [GATE_X + (side * PLATE.depth) / 2, PLATE.y, z],
      turn: [0, (side * Math.PI) / 2, 0],
    });
    solid.within(face, () => {
      for (const letter of STALL_NUMERALS[stall] ?? "") {
        const { x = 0, y = 0, isUpright, length = 1 } = STROKES[letter] ?? {};
        const size = length * STROKE.length + STROKE.width;
        const at: [number, number, number] = [x * STROKE.length, y * STROKE.length, 0];
        solid.box(ink, isUpright ? [STROKE.width, size, 0.02] : [size, STROKE.width, 0.02], at);
      }
    });
  }
}
