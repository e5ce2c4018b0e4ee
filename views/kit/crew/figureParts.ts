import { type BufferGeometry, Group, type Material, Mesh, type Object3D, type Vector3Tuple } from "three";
import type { CrewKit, CrewShape } from "./CrewKit";
import { type EyeStyle, SKIN_COLOR } from "./crewStyles";

/** The groups that a figure animates. Its feet stand at y 0 and it faces +z. */
export interface RigParts {
  /** The root, placed and turned in the world. */
  group: Group;
  /** The body, which bobs and holds the rest. */
  rig: Group;
  head: Group;
  legL: Group;
  legR: Group;
  armL: Group;
  armR: Group;
}

/** One piece of a figure, as a row of a table. */
export interface FigurePart {
  shape: CrewShape;
  color: string;
  rough?: number;
  at?: Vector3Tuple;
  turn?: Vector3Tuple;
  scale?: Vector3Tuple;
  /** True unless given. */
  castShadow?: boolean;
  /** Adds its mirror image on the other side of x 0. */
  isPaired?: boolean;
}

const HEAD_HEIGHT = 1.08;
const FUR_ROUGHNESS = 0.8;

const PAIRED_DETAIL = { isPaired: true, castShadow: false };
const EAR_TILT: Vector3Tuple = [0, 0, -0.35];

const FUR_PARTS: Omit<FigurePart, "color">[] = [
  { shape: "skull", scale: [1, 0.92, 1.05] },
  { shape: "snout", at: [0, -0.05, 0.3], turn: [Math.PI / 2, 0, 0] },
  { shape: "ear", at: [0.25, 0.1, -0.04], turn: EAR_TILT, scale: [1, 1.05, 0.32], isPaired: true },
];

const FACE: FigurePart[] = [
  { shape: "nose", color: "#e5788a", at: [0, -0.04, 0.46] },
  {
    ...PAIRED_DETAIL,
    shape: "ear",
    color: SKIN_COLOR,
    at: [0.245, 0.1, -0.005],
    turn: EAR_TILT,
    scale: [0.66, 0.7, 0.2],
  },
  {
    ...PAIRED_DETAIL,
    shape: "eye",
    color: "#0d0a0c",
    rough: 0.25,
    at: [0.11, 0.09, 0.235],
    scale: [1, 1.15, 0.7],
  },
  { ...PAIRED_DETAIL, shape: "tooth", color: "#F5F0E0", at: [0.02, -0.11, 0.37] },
  ...[-1, 0, 1].map(
    (fan): FigurePart => ({
      ...PAIRED_DETAIL,
      shape: "whisker",
      color: "#e8e2d6",
      at: [0.13, -0.05 + 0.025 * fan, 0.38],
      turn: [0, -0.35, 0.15 * fan],
    }),
  ),
];

const EYEWEAR: Record<EyeStyle, FigurePart[]> = {
  none: [],
  shades: [{ ...PAIRED_DETAIL, shape: "lens", color: "#050507", rough: 0.15, at: [0.1, 0.09, 0.255] }],
  glasses: [{ ...PAIRED_DETAIL, shape: "goggle", color: "#C79A45", rough: 0.35, at: [0.1, 0.09, 0.26] }],
};

/** Angles are measured from straight down towards the back. */
const TAIL = {
  y: 0.42,
  z: -0.18,
  segments: 4,
  length: 0.32,
  shrink: 0.18,
  angle: 1.05,
  curl: 0.5,
  sway: 0.05,
};

/** Empty, and not yet joined to one another. */
export function newRigParts(): RigParts {
  return {
    group: new Group(),
    rig: new Group(),
    head: new Group(),
    legL: new Group(),
    legR: new Group(),
    armL: new Group(),
    armR: new Group(),
  };
}

export function shadowMesh(geometry: BufferGeometry, material: Material, castShadow = true): Mesh {
  return Object.assign(new Mesh(geometry, material), { castShadow });
}

export function addParts(kit: CrewKit, parent: Object3D, parts: readonly FigurePart[]): void {
  for (const { shape, color, rough, at, turn, scale, castShadow, isPaired } of parts) {
    for (const side of isPaired ? [-1, 1] : [1]) {
      const mesh = shadowMesh(kit.g[shape], kit.mat(color, { rough }), castShadow);
      if (at) mesh.position.set(at[0] * side, at[1], at[2]);
      if (turn) mesh.rotation.set(turn[0], turn[1] * side, turn[2] * side);
      if (scale) mesh.scale.set(...scale);
      parent.add(mesh);
    }
  }
}

/** Lifts the group onto the shoulders and fills it with a rat's head. */
export function buildHead(kit: CrewKit, head: Object3D, fur: string, eyes: EyeStyle = "none"): void {
  head.position.y = HEAD_HEIGHT;
  const furParts = FUR_PARTS.map((part) => ({ ...part, color: fur, rough: FUR_ROUGHNESS }));
  addParts(kit, head, [...furParts, ...FACE, ...EYEWEAR[eyes]]);
}

/** A chain that hangs down behind the body, levels out and rises again. */
export function buildTail(kit: CrewKit, body: Object3D): void {
  let { y, z } = TAIL;
  for (let index = 0; index < TAIL.segments; index++) {
    const size = 1 - TAIL.shrink * index;
    const angle = TAIL.angle + TAIL.curl * index;
    const [dy, dz] = [-Math.cos(angle) * TAIL.length * size, -Math.sin(angle) * TAIL.length * size];
    const segment = shadowMesh(kit.g.tail, kit.mat(SKIN_COLOR), false);
    segment.scale.setScalar(size);
    segment.position.set(TAIL.sway * Math.sin(0.9 * index), y + dy / 2, z + dz / 2);
    segment.rotation.x = Math.atan2(dz, dy);
    body.add(segment);
    y += dy;
    z += dz;
  }
}
