import {
  BoxGeometry,
  type BufferGeometry,
  CapsuleGeometry,
  CircleGeometry,
  ConeGeometry,
  CylinderGeometry,
  MeshBasicMaterial,
  MeshStandardMaterial,
  SphereGeometry,
  TorusGeometry,
} from "three";

export type CrewShape = keyof ReturnType<typeof createShapes>;

export interface MatOptions {
  emissive?: string;
  /** The emissive intensity. */
  ei?: number;
  rough?: number;
}

/** What sets one kit's figures apart from another's. */
export interface CrewFinish {
  /** Multiplies the segments of every round shape. */
  detail: number;
  flatShading: boolean;
  /** Of the materials of `mat`. */
  part: { roughness: number; metalness: number };
  /** Of `skinMat`. */
  skin: { roughness: number; metalness: number };
}

const FACETED: CrewFinish = {
  detail: 1,
  flatShading: true,
  part: { roughness: 0.7, metalness: 0.05 },
  skin: { roughness: 0.66, metalness: 0.05 },
};

/** The shapes and materials that all figures of one scene share. They live as long as the scene. */
export class CrewKit {
  /** The shapes. A derived kit may replace any of them. */
  readonly g: Record<CrewShape, BufferGeometry>;
  readonly mats = new Map<string, MeshStandardMaterial>();
  /** For merged figures, whose colors lie in their vertices. */
  readonly skinMat: MeshStandardMaterial;
  /** For the round shadow under a figure. */
  readonly shadowMat = new MeshBasicMaterial({
    color: "#000000",
    transparent: true,
    opacity: 0.28,
    depthWrite: false,
  });
  /** For the tips of cigarettes. Three, so that the scene can pulse them out of step. */
  readonly embers = [createEmber(), createEmber(), createEmber()] as const;

  readonly #finish: CrewFinish;

  constructor(finish: CrewFinish = FACETED) {
    const { detail, flatShading, skin } = finish;
    this.#finish = finish;
    this.g = createShapes(detail);
    this.skinMat = new MeshStandardMaterial({ vertexColors: true, flatShading, ...skin });
  }

  /** The same material for the same request, so never change it. */
  mat(color: string, options: MatOptions = {}): MeshStandardMaterial {
    const { flatShading, part } = this.#finish;
    const { emissive = "#000000", ei = 0, rough = part.roughness } = options;
    const key = [color, emissive, ei, rough].join();
    const material =
      this.mats.get(key) ??
      new MeshStandardMaterial({
        ...part,
        color,
        emissive,
        emissiveIntensity: ei,
        roughness: rough,
        flatShading,
      });
    this.mats.set(key, material);
    return material;
  }
}

function createEmber(): MeshStandardMaterial {
  return new MeshStandardMaterial({ color: "#ffb36b", emissive: "#ff6a1a", emissiveIntensity: 1.6 });
}

/** Sizes in metres, then segments. */
function createShapes(detail: number) {
  const fine = (segments: number) => Math.round(segments * detail);
  const box = (width: number, height: number, depth: number) => new BoxGeometry(width, height, depth);
  const sphere = (radius: number, around: number, down: number) =>
    new SphereGeometry(radius, fine(around), fine(down));
  const cone = (radius: number, height: number, around: number) =>
    new ConeGeometry(radius, height, fine(around));
  const capsule = (radius: number, length: number, cap: number, around: number) =>
    new CapsuleGeometry(radius, length, fine(cap), fine(around));
  const cylinder = (top: number, bottom: number, height: number, around: number) =>
    new CylinderGeometry(top, bottom, height, fine(around));
  const torus = (radius: number, tube: number, across: number, around: number) =>
    new TorusGeometry(radius, tube, fine(across), fine(around));

  return {
    skull: sphere(0.27, 8, 6),
    snout: cone(0.15, 0.32, 7),
    nose: sphere(0.045, 6, 4),
    ear: sphere(0.13, 7, 5),
    eye: sphere(0.038, 6, 4),
    tooth: box(0.035, 0.05, 0.02),
    whisker: box(0.2, 0.008, 0.008),
    body: capsule(0.2, 0.2, 3, 7),
    collar: cylinder(0.12, 0.17, 0.12, 7),
    stripe: box(0.012, 0.34, 0.012),
    lapel: box(0.07, 0.24, 0.025),
    shirt: box(0.1, 0.18, 0.02),
    limb: capsule(0.068, 0.17, 2, 6),
    hand: sphere(0.068, 6, 4),
    shoe: box(0.13, 0.08, 0.22),
    spat: box(0.135, 0.05, 0.12),
    bow: cone(0.05, 0.08, 4),
    tie: box(0.06, 0.22, 0.02),
    crown: cylinder(0.19, 0.23, 0.17, 8),
    brim: cylinder(0.37, 0.37, 0.022, 10),
    hatband: cylinder(0.234, 0.236, 0.045, 8),
    visorBand: torus(0.27, 0.035, 5, 10),
    visor: new CylinderGeometry(0.3, 0.3, 0.02, fine(10), 1, false, -Math.PI / 2, Math.PI),
    lens: box(0.11, 0.06, 0.025),
    goggle: torus(0.06, 0.018, 5, 8),
    tail: cylinder(0.018, 0.035, 0.32, 5),
    belt: torus(0.205, 0.03, 5, 8),
    cig: cylinder(0.013, 0.013, 0.12, 5),
    cigar: cylinder(0.022, 0.026, 0.17, 6),
    ember: sphere(0.019, 5, 4),
    slip: box(0.18, 0.24, 0.02),
    tablet: box(0.26, 0.18, 0.025),
    deck: box(0.1, 0.05, 0.14),
    handle: cylinder(0.018, 0.018, 0.7, 5),
    paddle: box(0.16, 0.02, 0.06),
    shadow: new CircleGeometry(0.34, fine(12)),
  };
}
