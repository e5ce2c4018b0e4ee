/*
 * Holds the measures and the shapes of the six figures. TableMember looks up both by the member's
 * id: the rig places neck, arms and face, and the build adds body, head and props to the builders
 * it is given. The two tables describe the same figure from two sides, so a head that is moved or
 * resized in one needs its eyes, mouth and brows adjusted in the other.
 */
import {
  CapsuleGeometry,
  ConeGeometry,
  MeshStandardMaterial,
  SphereGeometry,
  type Texture,
  TorusGeometry,
} from "three";
import { fillBlock } from "#ui/kit/canvas/shapes";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { POKER_PERSONAS } from "../cast/personas";
import type { MemberId } from "../cast/tableMembers";
import { type FigureBuilder, figureMaterial } from "./figureMaterial";

/** In the figure's frame: y is the height above the floor, and it faces +z. */
export interface FigureRig {
  /** Of the eyes. */
  headY: number;
  /** What the head turns about. */
  neckY: number;
  shoulderY: number;
  shoulderX: number;
  /** For arms that are folded before a round body. */
  shoulderZ?: number;
  armLen: number;
  /**
   * The unit of the face: FigureFace derives the pupil, the width and height of the brows, and the
   * drop to the mouth from it.
   */
  eyeR: number;
  eyeSpread: number;
  /**
   * Also the depth of the mouth, unless mouthZ is given. The brows lie 0.02 further out, unless
   * browZ is.
   */
  eyeZ: number;
  /** For a face on a round body, which bulges below the eyes and falls away above them. */
  mouthZ?: number;
  browZ?: number;
  /** Where its speech bubble points. */
  anchorY: number;
  /**
   * Without it the eyes have no lids.
   */
  lidColor?: string;
  /**
   * The arm's color if left out.
   */
  handColor?: string;
}

export interface FigureParts {
  body: FigureBuilder;
  /** Holds its shapes at their heights above the floor, like the body. */
  head: FigureBuilder;
  /** The left hand, for what is held. */
  hand: FigureBuilder;
  color: string;
}

/**
 * Depths follow the surface of the head in FIGURE_BUILDS. Greed's ball reaches 0.52 * 1.1 = 0.572
 * forwards, so its closed mouth, which sits near the ball's middle, lies at 0.575. Anything less
 * would sink into the skin.
 */
export const FIGURE_RIGS: Record<MemberId, FigureRig> = {
  greed: {
    headY: 1.42,
    neckY: 1.22,
    shoulderY: 1.25,
    shoulderX: 0.66,
    armLen: 0.42,
    eyeR: 0.11,
    eyeSpread: 0.17,
    eyeZ: 0.5,
    mouthZ: 0.575,
    browZ: 0.46,
    anchorY: 2.25,
  },
  panic: {
    headY: 2.06,
    neckY: 1.68,
    shoulderY: 1.52,
    shoulderX: 0.3,
    armLen: 0.48,
    eyeR: 0.13,
    eyeSpread: 0.15,
    eyeZ: 0.34,
    browZ: 0.3,
    anchorY: 2.7,
  },
  quant: {
    headY: 1.88,
    neckY: 1.58,
    shoulderY: 1.48,
    shoulderX: 0.37,
    armLen: 0.42,
    eyeR: 0.07,
    eyeSpread: 0.13,
    eyeZ: 0.25,
    anchorY: 2.3,
    lidColor: POKER_PERSONAS.quant.color,
  },
  fomo: {
    headY: 1.74,
    neckY: 1.4,
    shoulderY: 1.25,
    shoulderX: 0.34,
    armLen: 0.36,
    eyeR: 0.11,
    eyeSpread: 0.15,
    eyeZ: 0.36,
    mouthZ: 0.37,
    anchorY: 2.25,
  },
  doubt: {
    headY: 1.55,
    neckY: 1.22,
    shoulderY: 1.2,
    shoulderX: 0.48,
    shoulderZ: 0.22,
    armLen: 0.4,
    eyeR: 0.1,
    eyeSpread: 0.15,
    eyeZ: 0.44,
    mouthZ: 0.47,
    browZ: 0.36,
    anchorY: 2,
    lidColor: "#7C7C88",
  },
  risk: {
    headY: 1.86,
    neckY: 1.58,
    shoulderY: 1.5,
    shoulderX: 0.52,
    armLen: 0.42,
    eyeR: 0.085,
    eyeSpread: 0.12,
    eyeZ: 0.3,
    anchorY: 2.3,
    handColor: "#E5383B",
  },
};

const INK = "#111827";
const BOTTLE_GREEN = "#14532D";

/** Body, head and props. Greed and doubt are all head, so that their faces stay on when they turn or nod. */
export const FIGURE_BUILDS: Record<MemberId, (parts: FigureParts) => void> = {
  greed({ head, color }) {
    const silk = figureMaterial("#111111", { roughness: 0.35 });
    const gold = figureMaterial("#FDE68A", {
      metalness: 0.8,
      roughness: 0.3,
      emissive: "#B45309",
      emissiveIntensity: 0.2,
    });
    // Stretched to 0.702 on either side, which is why greed's shoulders, at 0.66, are still inside
    // it.
    head.ball(figureMaterial(color, { metalness: 0.12 }), 0.52, [0, 1.22, 0]).scale.set(1.35, 1, 1.1);
    head.cylinder(silk, { r: 0.26, h: 0.42 }, [0, 1.71, -0.04]);
    head.cylinder(silk, { r: 0.42, h: 0.04 }, [0, 1.69, -0.04]);
    // Wider than the crown by 0.008, so that the band shows around it.
    head.cylinder(figureMaterial("#B45309"), { r: 0.268, h: 0.09 }, [0, 1.735, -0.04]);
    // Half a ring, laid round the front. A quarter turn would make it level, and the extra 0.45
    // lowers its front by about 0.23, so it sags like a chain.
    const chain = new TorusGeometry(0.53, 0.025, 8, 32, Math.PI).rotateX(Math.PI / 2 + 0.45);
    head.mesh(gold, chain, [0, 1.2, 0.03]).scale.set(1.33, 1, 1.02);
    head.cylinder(gold, { r: 0.1, h: 0.03 }, [0, 0.855, 0.49]).rotation.x = Math.PI / 2 + 0.4;
  },

  panic({ body, head, color }) {
    const skin = figureMaterial(color);
    body.mesh(skin, new CapsuleGeometry(0.24, 0.62, 8, 20), [0, 1.22, 0]);
    head.ball(skin, 0.38, [0, 2.02, 0]).scale.set(1, 1.12, 0.95);
    // The outer spikes stand lower and lean outwards: at -2 it is x -0.24, 0.08 below the middle
    // one, tilted by 0.56 towards its own side.
    for (const fan of [-2, -1, 0, 1, 2]) {
      const y = 2.55 - 0.02 * fan ** 2;
      head.mesh(figureMaterial("#DBEAFE"), new ConeGeometry(0.06, 0.32, 8), [0.12 * fan, y, 0]).rotation.z =
        -0.28 * fan;
    }
  },

  quant({ body, head, hand, color }) {
    const [skin, cloth, frame] = [figureMaterial(color), figureMaterial("#2F3B33"), figureMaterial(INK)];
    body.box(skin, [0.62, 0.72, 0.46], [0, 1.2, 0]);
    body.box(cloth, [0.6, 0.12, 0.44], [0, 0.8, 0]);
    body.cylinder(skin, { r: 0.12, h: 0.12 }, [0, 1.52, 0]);
    body.box(figureMaterial(BOTTLE_GREEN), [0.1, 0.44, 0.02], [0, 1.3, 0.24]);
    head.box(skin, [0.56, 0.52, 0.5], [0, 1.86, 0]);
    head.box(cloth, [0.58, 0.08, 0.52], [0, 2.16, 0]);
    // Each layer of the cap is 0.01 wider and deeper than the one it overlaps. Faces in the same
    // plane would flicker.
    head.box(figureMaterial(BOTTLE_GREEN), [0.59, 0.05, 0.53], [0, 2.11, 0]);
    const visor = figureMaterial("#22A35A", { emissive: "#0B3D22", emissiveIntensity: 0.4 });
    head.box(visor, [0.56, 0.02, 0.16], [0, 2.1, 0.33]).rotation.x = 0.28;
    head.box(frame, [0.08, 0.02, 0.02], [0, 1.89, 0.3]);
    for (const side of [-1, 1]) {
      // With four segments the ring is a square standing on its corner, and the eighth of a turn
      // sets it upright. Its sides are then 0.092 from its middle, which leaves a gap of about
      // 0.076 between the two rims. The bridge above is 0.08 wide, and just closes it.
      const rim = new TorusGeometry(0.13, 0.014, 4, 4).rotateZ(Math.PI / 4);
      head.mesh(frame, rim, [side * 0.13, 1.88, 0.3]);
    }
    // A frame of its own in the hand, so that board and paper tilt as one.
    const clipboard = hand.at({ x: 0, z: 0.08 }, 0, -0.1);
    clipboard.group.rotation.x = 1;
    clipboard.box(figureMaterial("#92400E"), [0.32, 0.42, 0.02]);
    // Thicker than the board by 0.01 and centred in it, so the paper stands out on both faces.
    clipboard.box(figureMaterial("#FAFAF9"), [0.26, 0.34, 0.03], [0, -0.01, 0]);
  },

  fomo({ body, head, hand, color }) {
    body.ball(figureMaterial(color), 0.36, [0, 1.12, 0]);
    head.ball(figureMaterial(color), 0.4, [0, 1.72, 0]);
    for (let degrees = 0; degrees < 360; degrees += 40) {
      const angle = (degrees * Math.PI) / 180;
      // Leaves out the spikes at 240, 280 and 320 degrees, where the body is. Six remain, from 0
      // to 200.
      if (Math.sin(angle) <= -0.4) continue;
      // On a circle about the middle of the head. A cone points up when unturned, so a quarter
      // turn less than its angle makes it point outwards: the one at 0 degrees lies along +x.
      const [x, y] = [Math.cos(angle) * 0.5, 1.72 + Math.sin(angle) * 0.5];
      head.mesh(figureMaterial("#FFB3D6"), new ConeGeometry(0.09, 0.36, 8), [x, y, 0]).rotation.z =
        angle - Math.PI / 2;
    }
    const screen = figureMaterial(INK, { emissive: "#FF7AC0", emissiveIntensity: 0.9 });
    hand.box(figureMaterial(INK), [0.16, 0.28, 0.025], [0, -0.14, 0.06]);
    // The phone's front is at 0.0725 and the screen's at 0.08, so the glow isn't buried in the
    // case.
    hand.box(screen, [0.13, 0.24, 0.01], [0, -0.14, 0.075]);
  },

  doubt({ head, color }) {
    // Stretched to 0.64 upwards and downwards, it spans 0.58 to 1.86 and is head and body in one.
    head.ball(figureMaterial(color, { roughness: 0.8 }), 0.5, [0, 1.22, 0]).scale.set(1, 1.28, 0.95);
    head.mesh(figureMaterial("#6B6B76"), new ConeGeometry(0.08, 0.22, 8), [0.1, 1.9, 0]).rotation.z = -0.5;
  },

  risk({ body, head, color }) {
    const shirt = new MeshStandardMaterial({ map: stripeTexture("#F5F5F5", "#18181B"), roughness: 0.7 });
    const cap = figureMaterial("#18181B");
    // Narrower at its foot, 0.3 against 0.5, for broad shoulders above slim hips.
    body.cylinder(shirt, { r: 0.5, foot: 0.3, h: 0.8 }, [0, 0.78, 0]);
    head.ball(figureMaterial(color), 0.33, [0, 1.86, 0]);
    head.mesh(cap, dome(0.3), [0, 2.03, 0]).scale.set(1, 0.75, 1);
    head.cylinder(cap, { r: 0.2, h: 0.02 }, [0, 2.05, 0.24]).rotation.x = -0.12;
    body.mesh(
      figureMaterial("#E5383B"),
      new TorusGeometry(0.35, 0.014, 6, 28),
      [0.03, 1.595, 0.16],
    ).rotation.x = Math.PI / 2 + 0.03;
    const silver = figureMaterial("#D4D4D8", { metalness: 0.9, roughness: 0.3 });
    // Its depth of 0.51 is that of the red ring's front, 0.16 + 0.35, so it seems to hang from it.
    body.cylinder(silver, { r: 0.04, h: 0.16 }, [0.08, 1.42, 0.51]);
  },
};

/** The upper half of a ball. */
export function dome(radius: number): SphereGeometry {
  // The last two arguments stop the sphere at its equator. It is open below, so it has to sit on
  // something that fills it: a head under the cap, an eye under its lid.
  return new SphereGeometry(radius, 20, 8, 0, 2 * Math.PI, 0, Math.PI / 2);
}

function stripeTexture(base: string, stripe: string): Texture {
  return makePaintedTexture(
    64,
    64,
    (context, width, height) => {
      fillBlock(context, 0, 0, width, height, base);
      context.fillStyle = stripe;
      // Four stripes, each followed by as much of the base color. The last 8 pixels are base and
      // the first 8 are stripe, so the picture repeats without a seam.
      for (let x = 0; x < width; x += 16) context.fillRect(x, 0, 8, height);
    },
    [3, 1],
  );
}
