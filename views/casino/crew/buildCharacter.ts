/*
 * Turns a set of empty rig groups and a style into a dressed rat. The groups are first joined at
 * the joints, then filled with many small meshes, and mergeCharacter afterwards reduces these to
 * few. Between the two steps the caller receives the ember, which belongs to no group yet and must
 * stay out of the merge to keep its own material.
 */
import { Color, Euler, Group, type Material, type Mesh, type Object3D, Vector3 } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import { type CrewStyle, SKIN_COLOR } from "../../kit/crew/crewStyles";
import {
  addParts,
  buildHead,
  buildTail,
  type FigurePart,
  type RigParts,
  shadowMesh,
} from "../../kit/crew/figureParts";
import { mergeRigParts } from "../../kit/meshes/mergeMeshes";

export type SmokeKind = "none" | "cig" | "cigar";

export interface CharacterOptions {
  fur: string;
  smoke: SmokeKind;
  /**
   * Used as it is, not copied, so figures given the same material glow together.
   */
  emberMat: Material;
}

const QUARTER_TURN = Math.PI / 2;
const WHITE = new Color("#ffffff");
const LINEN = "#EFEAE0";
const BODY_RADIUS = 0.2;
const HAT_ROUGHNESS = 0.85;

const SMOKES = {
  cig: { color: "#F2EEE6", length: 0.12, emberScale: 1 },
  cigar: { color: "#5a3a22", length: 0.17, emberScale: 1.3 },
};
const MOUTH = new Vector3(0.07, -0.11, 0.33);
/**
 * Tips the upright shape by a little more than a quarter turn, so that it points ahead and
 * slightly down, then swings it half a radian to the side.
 */
const SMOKE_TURN = new Euler(1.79, 0.5, 0, "YXZ");

/** Fills the empty groups with a suited rat. The caller hangs the ember on the head, once that is merged. */
export function buildCharacter(
  kit: CrewKit,
  parts: RigParts,
  style: CrewStyle,
  { fur, smoke, emberMat }: CharacterOptions,
): { ember: Mesh | null } {
  const { rig, head } = parts;
  joinRig(kit, parts);
  addLimbs(kit, parts, style);
  addParts(kit, rig, suitParts(style));
  buildTail(kit, rig);
  buildHead(kit, head, fur, style.eyes);
  if (style.hat === "fedora") addFedora(kit, head, style);
  if (style.hat === "eyeshade") addEyeshade(kit, head);
  return { ember: smoke === "none" ? null : addSmoke(kit, head, smoke, emberMat) };
}

/** Hangs the empty groups on one another at hips and shoulders, over a round shadow. */
export function joinRig(kit: CrewKit, { group, rig, head, legL, legR, armL, armR }: RigParts): void {
  // The shadow hangs on the outer group and not on the rig, so it stays on the floor when the rig
  // hops.
  group.add(contactShadow(kit), rig);
  rig.add(legL, legR, armL, armR, head);
  legL.position.set(-0.1, 0.36, 0);
  legR.position.set(0.1, 0.36, 0);
  armL.position.set(-0.25, 0.76, 0);
  armR.position.set(0.25, 0.76, 0);
}

/** Leaves one mesh for each group that moves. Limbs never cast a shadow. */
export function mergeCharacter(kit: CrewKit, parts: RigParts, castShadow: boolean): void {
  const { rig, head, legL, legR, armL, armR } = parts;
  // Each group is merged by itself, so that a limb can still turn at its joint.
  for (const limb of [legL, legR, armL, armR]) mergeRigParts(limb, kit.skinMat, false);
  for (const part of [rig, head]) mergeRigParts(part, kit.skinMat, castShadow);
}

export function towardWhite(color: string, share: number): string {
  // A share of 0 keeps the colour and 1 gives white.
  return `#${new Color(color).lerp(WHITE, share).getHexString()}`;
}

function contactShadow(kit: CrewKit): Mesh {
  const shadow = shadowMesh(kit.g.shadow, kit.shadowMat, false);
  shadow.rotation.x = -QUARTER_TURN;
  // Lifted a little, as two surfaces in one plane would flicker.
  shadow.position.y = 0.012;
  shadow.renderOrder = 1;
  return shadow;
}

function addLimbs(kit: CrewKit, { legL, legR, armL, armR }: RigParts, { trim, sleeve }: CrewStyle): void {
  for (const leg of [legL, legR]) {
    addParts(kit, leg, [
      { shape: "limb", color: trim, at: [0, -0.15, 0] },
      { shape: "shoe", color: "#1a1614", at: [0, -0.32, 0.04] },
      { shape: "spat", color: "#EDE7DA", at: [0, -0.28, 0] },
    ]);
  }
  for (const arm of [armL, armR]) {
    addParts(kit, arm, [
      { shape: "limb", color: sleeve, at: [0, -0.13, 0] },
      { shape: "hand", color: SKIN_COLOR, at: [0, -0.27, 0] },
    ]);
  }
}

function suitParts({ suit, neck, neckColor }: CrewStyle): FigurePart[] {
  const lapelColor = `#${new Color(suit).multiplyScalar(0.55).getHexString()}`;
  // Sets the stripe on the round front of the body, sunk by 0.012. At x 0.075 the depth is about
  // 0.173, at 0.15 about 0.120. An x beyond the body's radius would give NaN.
  const pinstripe = (x: number): FigurePart => ({
    shape: "stripe",
    color: towardWhite(suit, 0.35),
    at: [x, 0.58, Math.sqrt(BODY_RADIUS ** 2 - x ** 2) - 0.012],
    isPaired: true,
  });
  const details: FigurePart[] = [
    pinstripe(0.075),
    pinstripe(0.15),
    { shape: "shirt", color: LINEN, at: [0, 0.74, 0.19] },
    { shape: "lapel", color: lapelColor, at: [0.075, 0.71, 0.19], turn: [0, 0.3, -0.25], isPaired: true },
    neck === "tie"
      ? { shape: "tie", color: neckColor, at: [0, 0.73, 0.207] }
      : {
          shape: "bow",
          color: neckColor,
          at: [0.045, 0.84, 0.18],
          turn: [0, 0, QUARTER_TURN],
          isPaired: true,
        },
  ];
  // The details lie close to the body, so they are kept from casting shadows of their own.
  return [
    { shape: "body", color: suit, rough: 0.55, at: [0, 0.58, 0] },
    { shape: "collar", color: LINEN, at: [0, 0.86, 0] },
    { shape: "belt", color: "#1f1812", at: [0, 0.47, 0], turn: [QUARTER_TURN, 0, 0] },
    ...details.map((detail) => ({ ...detail, castShadow: false })),
  ];
}

function addFedora(kit: CrewKit, head: Object3D, { hatColor, band, neckColor }: CrewStyle): void {
  const hat = new Group();
  addParts(kit, hat, [
    { shape: "brim", color: hatColor, rough: HAT_ROUGHNESS },
    { shape: "crown", color: hatColor, rough: HAT_ROUGHNESS, at: [0, 0.09, 0] },
    { shape: "hatband", color: band ?? neckColor, at: [0, 0.035, 0] },
  ]);
  hat.position.y = 0.21;
  hat.rotation.set(-0.14, 0, 0.08);
  // Needed by hand, as the matrix is read below before any render would refresh it.
  hat.updateMatrix();
  // Only the head's own children merge with it.
  for (const part of [...hat.children]) {
    // Bakes the hat's height and tilt into each part, because adding it to the head takes it out
    // of the temporary group. That also shortens the hat's list of children, which is why the loop
    // walks a copy.
    part.applyMatrix4(hat.matrix);
    head.add(part);
  }
}

function addEyeshade(kit: CrewKit, head: Object3D): void {
  addParts(kit, head, [
    {
      shape: "visorBand",
      color: "#14532d",
      at: [0, 0.16, 0],
      turn: [QUARTER_TURN, 0, 0],
      scale: [0.85, 0.85, 1],
    },
  ]);
  const visor = shadowMesh(kit.g.visor, kit.mat("#22C55E", { emissive: "#15803D", ei: 0.35 }), false);
  visor.position.set(0, 0.18, 0.12);
  visor.scale.x = 0.8;
  head.add(visor);
}

/** Returns the ember, placed at the tip in the head's space. */
function addSmoke(kit: CrewKit, head: Object3D, kind: keyof typeof SMOKES, emberMat: Material): Mesh {
  const { color, length, emberScale } = SMOKES[kind];
  // Starts at the mouth and slides along the mesh's own tilted axis. A cigarette of 0.12 has its
  // middle at 0.06 and its ember at 0.124, just past the tip.
  const fromMouth = (mesh: Mesh, distance: number) => {
    mesh.position.copy(MOUTH);
    mesh.rotation.copy(SMOKE_TURN);
    return mesh.translateY(distance);
  };
  head.add(fromMouth(shadowMesh(kit.g[kind], kit.mat(color)), length / 2));
  const ember = fromMouth(shadowMesh(kit.g.ember, emberMat, false), length + 0.004);
  ember.scale.setScalar(emberScale);
  return ember;
}
