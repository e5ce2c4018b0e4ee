import {
  type BufferGeometry,
  Group,
  type Material,
  Mesh,
  type Object3D,
  Vector3,
  type Vector3Tuple,
} from "three";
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

const EYES: FigurePart[] = [
  {
    ...PAIRED_DETAIL,
    shape: "eye",
    color: "#0d0a0c",
    rough: 0.25,
    at: [0.11, 0.09, 0.235],
    scale: [1, 1.15, 0.7],
  },
  // Merged figures lose their gloss, and eyes without a glint look dead. Both catch the light from the same side.
  ...[-0.098, 0.122].map(
    (x): FigurePart => ({
      shape: "eye",
      color: "#ffffff",
      at: [x, 0.106, 0.255],
      scale: [0.3, 0.3, 0.2],
      castShadow: false,
    }),
  ),
];

const DARK_GLASS = { color: "#050507", rough: 0.15 };
const GOLD = { color: "#C79A45", rough: 0.35 };
const BRIDGE: Omit<FigurePart, "color"> = { shape: "whisker", at: [0, 0.105, 0.263], castShadow: false };

const EYE_STYLES: Record<EyeStyle, FigurePart[]> = {
  none: EYES,
  shades: [
    { ...PAIRED_DETAIL, ...DARK_GLASS, shape: "lens", at: [0.1, 0.09, 0.255] },
    { ...BRIDGE, ...DARK_GLASS, scale: [0.5, 2, 1.5] },
  ],
  glasses: [
    ...EYES,
    { ...PAIRED_DETAIL, ...GOLD, shape: "goggle", at: [0.1, 0.09, 0.26] },
    { ...BRIDGE, ...GOLD, scale: [0.35, 2, 2] },
  ],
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
/** Each segment reaches this far into the next, or the bends would gape. */
const TAIL_OVERLAP = 0.015;

/** The name of every figure's outermost group. */
export const FIGURE_NAME = "figure";

/** Empty, and not yet joined to one another. */
export function newRigParts(): RigParts {
  return {
    group: Object.assign(new Group(), { name: FIGURE_NAME }),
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
  addParts(kit, head, [...furParts, ...FACE, ...EYE_STYLES[eyes]]);
}

/** A chain that hangs down behind the body, levels out and rises again. */
export function buildTail(kit: CrewKit, body: Object3D): void {
  const joint = new Vector3(0, TAIL.y, TAIL.z);
  for (let index = 0; index < TAIL.segments; index++) {
    const size = 1 - TAIL.shrink * index;
    const length = TAIL.length * size;
    const angle = TAIL.angle + TAIL.curl * index;
    const aside = TAIL.sway * Math.sin(0.9 * (index + 0.5)) - joint.x;
    const direction = new Vector3(aside / length, -Math.cos(angle), -Math.sin(angle)).normalize();
    const segment = shadowMesh(kit.g.tail, kit.mat(SKIN_COLOR), false);
    segment.scale.setScalar(size);
    segment.position.copy(joint).addScaledVector(direction, length / 2);
    segment.quaternion.setFromUnitVectors(segment.up, direction);
    body.add(segment);
    joint.addScaledVector(direction, length - TAIL_OVERLAP);
  }
}
