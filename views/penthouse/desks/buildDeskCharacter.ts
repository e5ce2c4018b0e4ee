/*
 * Assembles the figure that sits at a desk from simple shapes, and supplies the kit those shapes
 * come from. `buildDeskCharacter` fills the rig's parts with small colored meshes, merges each
 * part, and only then joins the parts and adds what must stay separate: ember, microphone tip and
 * paw. Positions are relative to the part they belong to, so limbs hang from their own pivots.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  CapsuleGeometry,
  Color,
  CylinderGeometry,
  Euler,
  type Material,
  Mesh,
  MeshStandardMaterial,
  Object3D,
  SphereGeometry,
  TorusGeometry,
  Vector3,
  type Vector3Tuple,
} from "three";
import { hashIndex } from "#model/agents/seats/hashIndex";
import { CrewKit } from "../../kit/crew/CrewKit";
import { FUR_COLORS, SKIN_COLOR } from "../../kit/crew/crewStyles";
import { buildHead, buildTail, newRigParts, type RigParts } from "../../kit/crew/figureParts";
import { mergeRigParts } from "../../kit/meshes/mergeMeshes";
import { matrixOf, type Placement } from "../../kit/meshes/VertexColorBatch";

export interface DeskFigure extends RigParts {
  ember: Object3D;
  /** Of the microphone's tip. Each figure has its own. */
  micMat: MeshStandardMaterial;
  /** Where the left hand holds a can. */
  paw: Object3D;
}

type AddPart = (parent: Object3D, shape: BufferGeometry, color: string, placement: Placement) => void;

/**
 * The legs' pivot above the floor. The soles reach 0.35 below it, which leaves them 0.01 clear of
 * the ground.
 */
export const HIP_HEIGHT = 0.36;

/**
 * `deskFurColor` hashes over this list's length, so changing the slice gives many agents another
 * fur.
 */
const DESK_FUR_COLORS = FUR_COLORS.slice(0, 7);
const COLORS = {
  trousers: "#2a2e37",
  sneaker: "#F4F5F7",
  sole: "#C7CCD4",
  string: "#EDEFF2",
  headset: "#111318",
  cigarette: "#F2EEE6",
};
/**
 * In the head's space, like `LIPS`.
 */
const BOOM = { from: new Vector3(-0.29, -0.05, 0.1), to: new Vector3(-0.11, -0.13, 0.31) };
const LIPS = new Vector3(0.07, -0.11, 0.33);
/**
 * A unit vector, about (0.47, -0.22, 0.86): mostly forward, a little down and towards +x.
 * Distances along it are thus true lengths.
 */
const CIGARETTE_AXIS = new Vector3(0, 1, 0).applyEuler(new Euler(Math.PI / 2 + 0.22, 0.5, 0, "YXZ"));

/** The crew's shapes, smooth and fine enough for a close-up, and those of a hoodie and a headset. */
export class DeskCharacterKit extends CrewKit {
  /**
   * `boom` is 1 long, so that its scale along y equals its final length.
   */
  readonly x = {
    hood: new SphereGeometry(0.17, 18, 12),
    rib: new CylinderGeometry(0.13, 0.15, 0.08, 18),
    pocket: new BoxGeometry(0.24, 0.1, 0.03),
    string: new CylinderGeometry(0.008, 0.008, 0.14, 6),
    cuff: new CylinderGeometry(0.074, 0.074, 0.045, 14),
    sole: new BoxGeometry(0.14, 0.03, 0.235),
    band: new TorusGeometry(0.29, 0.02, 8, 24, Math.PI),
    cup: new CylinderGeometry(0.075, 0.075, 0.05, 18),
    cupRing: new TorusGeometry(0.07, 0.012, 6, 18),
    boom: new CylinderGeometry(0.008, 0.008, 1, 6),
    micTip: new SphereGeometry(0.024, 10, 8),
  };

  constructor() {
    super({
      detail: 2.2,
      flatShading: false,
      part: { roughness: 0.6, metalness: 0.03 },
      skin: { roughness: 0.58, metalness: 0.02 },
    });
    // Replaces the crew's own shapes under the same keys, so that the shared head and tail
    // builders pick up the finer ones. `cig` must stay 0.12 long, the length that
    // `buildDeskCharacter` passes to `stickBetween`.
    Object.assign(this.g, {
      skull: new SphereGeometry(0.27, 28, 20),
      body: new CapsuleGeometry(0.21, 0.2, 6, 20),
      hand: new SphereGeometry(0.07, 12, 10),
      whisker: new BoxGeometry(0.2, 0.006, 0.006),
      cig: new CylinderGeometry(0.012, 0.012, 0.12, 8),
      ember: new SphereGeometry(0.017, 8, 6),
    });
  }

  /** What outlives a figure. The other shapes are only copied into its merged meshes. */
  get shared(): (BufferGeometry | Material)[] {
    // Whatever a finished figure still refers to and others use must be listed here, or removing
    // one station would release it for all.
    return [this.g.ember, this.x.micTip, this.skinMat, ...this.embers];
  }
}

/**
 * The same id gives the same fur each time, so an agent keeps it when its station is rebuilt.
 */
export function deskFurColor(agentId: string): string {
  return DESK_FUR_COLORS[hashIndex(agentId, DESK_FUR_COLORS.length)] ?? FUR_COLORS[0];
}

/** A standing rat in a hoodie of the agent's color, with a headset and a cigarette. It faces +z. */
export function buildDeskCharacter(
  kit: DeskCharacterKit,
  color: string,
  fur: string,
  emberMat: Material,
): DeskFigure {
  const parts = newRigParts();
  const { group, rig, head, legL, legR, armL, armR } = parts;
  const add: AddPart = (parent, shape, partColor, placement) => {
    const mesh = new Mesh(shape, kit.mat(partColor));
    mesh.applyMatrix4(matrixOf(placement));
    parent.add(mesh);
  };
  dress(kit, parts, color, add);
  buildTail(kit, rig);
  buildHead(kit, head, fur);
  addHeadset(kit, head, color, add);
  // Cloned, because `addScaledVector` would otherwise move `LIPS` for all later figures.
  const alongCigarette = (distance: number) => LIPS.clone().addScaledVector(CIGARETTE_AXIS, distance);
  head.add(stickBetween(kit.g.cig, kit.mat(COLORS.cigarette), LIPS, alongCigarette(0.12), 0.12));
  head.add(stickBetween(kit.x.boom, kit.mat(COLORS.headset), BOOM.from, BOOM.to, 1));
  // One merge per part, not one for the whole figure, so that head and limbs can still turn on
  // their own.
  for (const part of [rig, head, legL, legR, armL, armR]) mergeRigParts(part, kit.skinMat, true);
  group.add(rig.add(head, legL, legR, armL, armR));

  // Added after the merge, as are the microphone and the paw: the ember's glow changes each frame,
  // and the microphone has a material of its own. The ember sits 0.004 beyond the cigarette's tip.
  const ember = new Mesh(kit.g.ember, emberMat);
  ember.position.copy(alongCigarette(0.124));
  const micMat = new MeshStandardMaterial({
    color: "#0f1115",
    emissive: color,
    emissiveIntensity: 0.25,
    roughness: 0.3,
  });
  const mic = new Mesh(kit.x.micTip, micMat);
  mic.position.copy(BOOM.to);
  head.add(ember, mic);
  // An empty node just below the hand's centre, which moves with the arm.
  const paw = new Object3D();
  paw.position.set(0.02, -0.3, 0.06);
  armL.add(paw);
  return { ...parts, ember, micMat, paw };
}

function dress({ g, x }: DeskCharacterKit, parts: RigParts, color: string, add: AddPart): void {
  const cloth = new Color(color).lerp(new Color("#1b1e26"), 0.18);
  // Must be read before the next line, since `multiplyScalar` darkens `cloth` itself.
  const hoodie = cloth.getStyle();
  const shade = cloth.multiplyScalar(0.62).getStyle();
  const { rig } = parts;
  add(rig, g.body, hoodie, { at: [0, 0.58, 0] });
  add(rig, x.hood, hoodie, { at: [0, 0.86, -0.12], scale: [1.05, 0.62, 0.78] });
  add(rig, x.rib, shade, { at: [0, 0.86, 0] });
  add(rig, x.pocket, shade, { at: [0, 0.5, 0.2] });

  const limbs = [
    { side: -1, leg: parts.legL, arm: parts.armL },
    { side: 1, leg: parts.legR, arm: parts.armR },
  ];
  // `side` mirrors left and right by its sign: the legs stand at x -0.1 and 0.1.
  for (const { side, leg, arm } of limbs) {
    add(rig, x.string, COLORS.string, { at: [0.045 * side, 0.77, 0.205], turn: [0, 0, -0.08 * side] });
    leg.position.set(0.1 * side, HIP_HEIGHT, 0);
    add(leg, g.limb, COLORS.trousers, { at: [0, -0.15, 0] });
    add(leg, g.shoe, COLORS.sneaker, { at: [0, -0.29, 0.04] });
    add(leg, x.sole, COLORS.sole, { at: [0, -0.335, 0.045] });
    // The shoulder is the pivot, so the arm's pieces have negative heights; the hand is 0.285
    // below it.
    arm.position.set(0.26 * side, 0.76, 0);
    add(arm, g.limb, hoodie, { at: [0, -0.13, 0] });
    add(arm, x.cuff, shade, { at: [0, -0.235, 0] });
    add(arm, g.hand, SKIN_COLOR, { at: [0, -0.285, 0] });
  }
}

function addHeadset({ x }: DeskCharacterKit, head: Object3D, color: string, add: AddPart): void {
  const onEar = (distance: number): Vector3Tuple => [distance, -0.02, 0.07];
  add(head, x.band, COLORS.headset, { at: [0, 0, 0.07] });
  for (const side of [-1, 1]) {
    // A cylinder's axis runs along y and a ring's along z, so each needs a different quarter turn
    // to face sideways. The cup ends at 0.305, and the ring at 0.306 lies on its outer face.
    add(head, x.cup, COLORS.headset, { at: onEar(0.28 * side), turn: [0, 0, Math.PI / 2] });
    add(head, x.cupRing, color, { at: onEar(0.306 * side), turn: [0, Math.PI / 2, 0] });
  }
}

/** Stretches a shape that is `length` long along y from one point to another. */
function stickBetween(
  shape: BufferGeometry,
  material: Material,
  from: Vector3,
  to: Vector3,
  length: number,
): Mesh {
  const stick = new Mesh(shape, material);
  // The shapes are centred on their origin, so the middle of the stick belongs halfway.
  stick.position.lerpVectors(from, to, 0.5);
  // The boom spans about 0.288 and is 1 long, so it shrinks to 0.288; the cigarette keeps a scale
  // of 1.
  stick.scale.y = from.distanceTo(to) / length;
  // Both vectors must have length 1. `to` is cloned because it can be a shared constant such as
  // `BOOM.to`.
  stick.quaternion.setFromUnitVectors(stick.up, to.clone().sub(from).normalize());
  return stick;
}
