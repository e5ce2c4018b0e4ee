import {
  AdditiveBlending,
  Color,
  DoubleSide,
  Group,
  InstancedMesh,
  Matrix4,
  MeshBasicMaterial,
  PlaneGeometry,
  SphereGeometry,
} from "three";
import { cachedColor } from "../../kit/stage/cachedColor";
import { GATE_X, R0, STALL_COUNT, TW } from "./courseGeometry";
import { PAINT, type Scenery } from "./scenery";
import { matrixOf, type VertexColorBatch } from "./VertexColorBatch";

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

const placement = new Matrix4();
const lampColor = new Color();

/** The stalls with their lamps and curtains. The gate's frame goes into the scenery. */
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

  constructor({ solid }: Scenery) {
    addFrame(solid);
    for (let stall = 0; stall < STALL_COUNT; stall++) {
      addNumberPlate(solid, stall);
      this.lampMesh.setMatrixAt(stall, placement.makeTranslation(GATE_X, 2.45, stallZ(stall)));
    }
    this.curtainMesh.frustumCulled = false;
    this.group.add(this.lampMesh, this.curtainMesh);
    this.update(0);
  }

  update(dt: number): void {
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
  // Slim, because horses run in the lane of their price and not in the middle of a stall.
  for (let divider = 0; divider <= STALL_COUNT; divider++) {
    const z = R0 + divider * STALL_WIDTH;
    solid.box(FRAME_COLOR, [0.9, 0.2, 0.04], [GATE_X - 0.1, 0.62, z]);
    for (const x of [GATE_X - 0.5, GATE_X + 0.3]) {
      solid.rod(PAINT.white, { from: [x, 0, z], to: [x, 1.2, z], radius: 0.016, sides: 4 });
      solid.rod(PAINT.white, { from: [x, 1.2, z], to: [GATE_X, HEIGHT - 0.15, z], radius: 0.016, sides: 4 });
    }
  }
}

/** A sleeve round the beam, so that its colour shows from above too, numbered in front and behind. */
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
