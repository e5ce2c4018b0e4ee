/*
 * Builds a costumed dancer from shared figure parts and moves her about one of the club's poles.
 * The constructor picks look and pole by index, hangs the parts on the rig's joints and hands the
 * rig over for merging. After that, the scene calls update once a frame: it advances the
 * PoleRoutine, then reads back pose, angle, radius, lift and yaw and writes them to the rig and
 * group. A fright goes straight to the routine, which decides how the dance pauses. The helpers at
 * the end turn a look into lists of parts without touching the scene.
 */
import { CylinderGeometry, type Group, Mesh, MeshStandardMaterial, type Vector3Tuple } from "three";
import type { CrewKit } from "../../../kit/crew/CrewKit";
import { SKIN_COLOR } from "../../../kit/crew/crewStyles";
import { addParts, buildHead, buildTail, type FigurePart, newRigParts } from "../../../kit/crew/figureParts";
import { cycled } from "../../../kit/cycled";
import { joinRig, mergeCharacter } from "../../crew/buildCharacter";
import { CLUB_POLES, CLUB_STAGE } from "../../plan/clubLayout";
import type { FloorPoint } from "../../plan/floorPoint";
import { type PoleFigure, PoleRoutine } from "./PoleRoutine";
import { applyPose } from "./pose";

/**
 * Looks are dealt out by index and start over after the last, so dancer 4 dresses like dancer 0.
 */
const DANCER_LOOKS = [
  { sequins: "#d4145a", trim: "#F2C66D", fur: "#efe6da", feathers: "#ffffff" },
  { sequins: "#0fa37a", trim: "#F2C66D", fur: "#8a8178", feathers: "#F2C66D" },
  { sequins: "#7c3aed", trim: "#dcdcec", fur: "#c9b8a6", feathers: "#e9d5ff" },
  { sequins: "#f2b316", trim: "#fff3c4", fur: "#5c524a", feathers: "#ff7ab8" },
];

type DancerLook = (typeof DANCER_LOOKS)[number];

const SLIM = 0.8;
/** The arms stand out by this angle, or the raised ones would vanish in the head. */
const ARM_SPLAY = 0.45;
/**
 * Multiplies the sideways offset of the arm joints, which brings the shoulders in to suit the slim
 * body.
 */
const SHOULDER_SHARE = 0.68;
/**
 * Added to the lift as the rig's base height, so a dancer with no lift or dip has her rig at 0.06,
 * not 0.
 */
const HEEL_HEIGHT = 0.06;
const FRINGE_STRANDS = 20;
const PEARLS = 14;
const FLAT = Math.PI / 2;

export class PoleDancer {
  readonly parts = newRigParts();
  readonly #index: number;
  readonly #pole: FloorPoint;
  readonly #routine: PoleRoutine;
  /**
   * Belongs to this dancer alone, because update changes its glow each frame. The two bands wear
   * it; the other sequin-coloured parts carry only the colour.
   */
  readonly #sequin: MeshStandardMaterial;

  constructor(kit: CrewKit, index: number) {
    const look = cycled(DANCER_LOOKS, index);
    this.#index = index;
    this.#pole = cycled(CLUB_POLES, index);
    this.#routine = new PoleRoutine(index);
    this.#sequin = new MeshStandardMaterial({
      color: look.sequins,
      emissive: look.sequins,
      emissiveIntensity: 0.25,
      metalness: 0.5,
      roughness: 0.45,
      flatShading: true,
    });

    // The joints are moved and filled before mergeCharacter gets the rig, so a part added below
    // that call would miss the merge.
    const { rig, head, legL, legR, armL, armR } = this.parts;
    joinRig(kit, this.parts);
    for (const leg of [legL, legR]) leg.position.x *= SLIM;
    for (const arm of [armL, armR]) arm.position.x *= SHOULDER_SHARE;
    for (const leg of [legL, legR]) addParts(kit, leg, legParts(look));
    addParts(kit, armL, armParts(look, -ARM_SPLAY));
    addParts(kit, armR, armParts(look, ARM_SPLAY));
    addParts(kit, rig, bodyParts(look));
    rig.add(this.#band(0.168, 0.17, 0.15, 0.67), this.#band(0.168, 0.185, 0.1, 0.46));
    buildTail(kit, rig);
    buildHead(kit, head, look.fur);
    addParts(kit, head, headdressParts(look));
    // The scale sits on the head joint, so headdress and lashes shrink together with the head.
    head.scale.setScalar(SLIM);
    head.position.y -= 0.05;
    mergeCharacter(kit, this.parts, false);
  }

  get group(): Group {
    return this.parts.group;
  }

  spook(seconds: number): void {
    this.#routine.spook(seconds);
  }

  /** Returns the figure that has just ended, if one has. */
  update(dt: number, time: number): PoleFigure | null {
    // The routine has to move first, since the values read below, yaw among them, depend on its
    // new angle.
    const ended = this.#routine.update(dt, time);
    const { pose, theta, radius, lift, yaw } = this.#routine;
    const { x, z } = this.#pole;
    // Only the body climbs: its shadow stays on the stage.
    applyPose(this.parts, pose, HEEL_HEIGHT + lift);
    // An angle of -π/2 puts her on the pole's negative z side: with radius 0.34 the offset is (0,
    // -0.34).
    this.group.position.set(x + Math.cos(theta) * radius, CLUB_STAGE.h, z + Math.sin(theta) * radius);
    this.group.rotation.y = yaw;
    // The glow swings between 0.22 and 0.44. The negative half of the sine is cut off, so the
    // sequins rest at 0.22 between flashes, and the index keeps the dancers out of step.
    this.#sequin.emissiveIntensity = 0.22 + 0.22 * Math.max(0, Math.sin(5 * time + 3 * theta + this.#index));
    return ended;
  }

  #band(topRadius: number, bottomRadius: number, height: number, y: number): Mesh {
    return new Mesh(new CylinderGeometry(topRadius, bottomRadius, height, 12), this.#sequin).translateY(y);
  }
}

function legParts({ fur, sequins, trim }: DancerLook): FigurePart[] {
  return [
    { shape: "limb", color: fur, at: [0, -0.17, 0], scale: [SLIM, 1.15, SLIM] },
    { shape: "shoe", color: sequins, at: [0, -0.365, 0.035], turn: [0.45, 0, 0], scale: [0.7, 0.6, 0.75] },
    { shape: "cig", color: trim, at: [0, -0.38, -0.035], scale: [1, 0.7, 1] },
  ];
}

function armParts({ fur, trim }: DancerLook, splay: number): FigurePart[] {
  // A point that far down the splayed arm. For reach 0.34 and splay 0.45 it is about (0.15, -0.31,
  // 0); a negative splay mirrors x for the left arm.
  const along = (reach: number): Vector3Tuple => [reach * Math.sin(splay), -reach * Math.cos(splay), 0];
  return [
    { shape: "limb", color: fur, at: along(0.15), turn: [0, 0, splay], scale: [0.7, 1.2, 0.7] },
    { shape: "hand", color: SKIN_COLOR, at: along(0.34), scale: [SLIM, SLIM, SLIM] },
    { shape: "goggle", color: trim, at: along(0.27), turn: [FLAT, splay, 0], scale: [SLIM, SLIM, SLIM] },
  ];
}

function bodyParts({ fur, sequins, trim }: DancerLook): FigurePart[] {
  // The colours alternate, so the count must stay even, or the first and last strand would match
  // side by side.
  const fringe = around(FRINGE_STRANDS, (x, z, strand) => ({
    shape: "cig",
    color: strand % 2 === 0 ? trim : sequins,
    at: [0.178 * x, 0.36, 0.178 * z],
  }));
  // The string hangs lower in front: y is 0.79 at z = 1 and 0.84 at z = -1.
  const necklace = around(PEARLS, (x, z) => ({
    shape: "ember",
    color: "#fffaf0",
    at: [0.125 * x, 0.815 - 0.025 * z, 0.135 * z],
  }));
  const straps = [-1, 1].map(
    (front): FigurePart => ({
      shape: "tie",
      color: sequins,
      at: [0.085, 0.79, 0.105 * front],
      turn: [-0.55 * front, 0, 0],
      scale: [0.45, 0.6, 0.7],
      isPaired: true,
    }),
  );
  return [
    { shape: "body", color: fur, at: [0, 0.58, 0], scale: [SLIM, 1, SLIM] },
    { shape: "nose", color: trim, at: [0, 0.69, 0.17], scale: [0.7, 0.8, 0.4] },
    ...straps,
    ...fringe,
    ...necklace,
  ];
}

function headdressParts({ sequins, trim, feathers }: DancerLook): FigurePart[] {
  // From one lash to the next the root moves outwards and slightly down while the turn drops from
  // 1.3 to 0.9 to 0.5, which fans them out.
  const lashes = [0, 1, 2].map(
    (lash): FigurePart => ({
      shape: "whisker",
      color: "#0d0a0c",
      at: [0.115 + 0.022 * lash, 0.145 - 0.009 * lash, 0.235],
      turn: [0, 0, 1.3 - 0.4 * lash],
      scale: [0.3, 1.4, 1.4],
      isPaired: true,
    }),
  );
  return [
    ...lashes,
    {
      shape: "nose",
      color: "#f48fb1",
      at: [0.185, -0.02, 0.185],
      turn: [0, 0.8, 0],
      scale: [1.1, 0.8, 0.35],
      isPaired: true,
    },
    { shape: "visorBand", color: trim, at: [0, 0.18, 0], turn: [FLAT, 0, 0], scale: [0.7, 0.74, 0.7] },
    { shape: "nose", color: sequins, at: [0, 0.21, 0.21], scale: [1, 1.3, 0.7] },
    {
      shape: "ear",
      color: feathers,
      at: [0.08, 0.46, 0.1],
      turn: [-0.3, 0, -0.3],
      scale: [0.55, 2.1, 0.25],
      isPaired: true,
    },
  ];
}

/** Parts spread evenly over a circle of radius 1. */
function around(count: number, part: (x: number, z: number, index: number) => FigurePart): FigurePart[] {
  return Array.from({ length: count }, (_, index) => {
    // Index 0 lies at the front (x 0, z 1); with 20 parts the next follows 18 degrees on.
    const angle = (2 * Math.PI * index) / count;
    return part(Math.sin(angle), Math.cos(angle), index);
  });
}
