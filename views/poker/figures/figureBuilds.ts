import {
  CapsuleGeometry,
  ConeGeometry,
  type Group,
  MeshStandardMaterial,
  type Texture,
  TorusGeometry,
} from "three";
import { POKER_PERSONAS } from "../cast/personas";
import type { MemberId } from "../cast/tableMembers";
import { fillGround, makePokerTexture } from "../paintings/pokerTexture";
import { ball, box, cylinder, dome, placeGroup, placeMesh, SIDES } from "../placeMesh";
import { figureMaterial } from "./figureMaterial";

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
  eyeR: number;
  eyeSpread: number;
  eyeZ: number;
  /** For a face on a round body, which bulges below the eyes and falls away above them. */
  mouthZ?: number;
  browZ?: number;
  /** Where its speech bubble points. */
  anchorY: number;
  lidColor?: string;
  handColor?: string;
}

export interface FigureParts {
  body: Group;
  /** Holds its shapes at their heights above the floor, like the body. */
  head: Group;
  /** The left hand, for what is held. */
  hand: Group;
  color: string;
}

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
    placeMesh(head, ball(0.52), figureMaterial(color, { metalness: 0.12 }), [0, 1.22, 0], {
      scale: [1.35, 1, 1.1],
    });
    placeMesh(head, cylinder(0.26, 0.42), silk, [0, 1.92, -0.04]);
    placeMesh(head, cylinder(0.42, 0.04), silk, [0, 1.71, -0.04]);
    placeMesh(head, cylinder(0.268, 0.09), figureMaterial("#B45309"), [0, 1.78, -0.04]);
    const chain = new TorusGeometry(0.53, 0.025, 8, 32, Math.PI).rotateX(Math.PI / 2 + 0.45);
    placeMesh(head, chain, gold, [0, 1.2, 0.03], { scale: [1.33, 1, 1.02] });
    placeMesh(head, cylinder(0.1, 0.03), gold, [0, 0.87, 0.49], { turn: [Math.PI / 2 + 0.4, 0, 0] });
  },

  panic({ body, head, color }) {
    const skin = figureMaterial(color);
    placeMesh(body, new CapsuleGeometry(0.24, 0.62, 8, 20), skin, [0, 1.22, 0]);
    placeMesh(head, ball(0.38), skin, [0, 2.02, 0], { scale: [1, 1.12, 0.95] });
    for (const fan of [-2, -1, 0, 1, 2]) {
      const y = 2.55 - 0.02 * fan ** 2;
      placeMesh(head, new ConeGeometry(0.06, 0.32, 8), figureMaterial("#DBEAFE"), [0.12 * fan, y, 0], {
        turn: [0, 0, -0.28 * fan],
      });
    }
  },

  quant({ body, head, hand, color }) {
    const [skin, cloth, frame] = [figureMaterial(color), figureMaterial("#2F3B33"), figureMaterial(INK)];
    placeMesh(body, box(0.62, 0.72, 0.46), skin, [0, 1.2, 0]);
    placeMesh(body, box(0.6, 0.12, 0.44), cloth, [0, 0.8, 0]);
    placeMesh(body, cylinder(0.12, 0.12), skin, [0, 1.58, 0]);
    placeMesh(body, box(0.1, 0.44, 0.02), figureMaterial(BOTTLE_GREEN), [0, 1.3, 0.24]);
    placeMesh(head, box(0.56, 0.52, 0.5), skin, [0, 1.86, 0]);
    placeMesh(head, box(0.58, 0.08, 0.52), cloth, [0, 2.16, 0]);
    placeMesh(head, box(0.59, 0.05, 0.53), figureMaterial(BOTTLE_GREEN), [0, 2.11, 0]);
    const visor = figureMaterial("#22A35A", { emissive: "#0B3D22", emissiveIntensity: 0.4 });
    placeMesh(head, box(0.56, 0.02, 0.16), visor, [0, 2.1, 0.33], { turn: [0.28, 0, 0] });
    placeMesh(head, box(0.08, 0.02, 0.02), frame, [0, 1.89, 0.3]);
    for (const side of SIDES) {
      const rim = new TorusGeometry(0.13, 0.014, 4, 4).rotateZ(Math.PI / 4);
      placeMesh(head, rim, frame, [side * 0.13, 1.88, 0.3]);
    }
    const clipboard = placeGroup(hand, [0, -0.1, 0.08]);
    clipboard.rotation.x = 1;
    placeMesh(clipboard, box(0.32, 0.42, 0.02), figureMaterial("#92400E"), [0, 0, 0]);
    placeMesh(clipboard, box(0.26, 0.34, 0.03), figureMaterial("#FAFAF9"), [0, -0.01, 0]);
  },

  fomo({ body, head, hand, color }) {
    placeMesh(body, ball(0.36), figureMaterial(color), [0, 1.12, 0]);
    placeMesh(head, ball(0.4), figureMaterial(color), [0, 1.72, 0]);
    for (let degrees = 0; degrees < 360; degrees += 40) {
      const angle = (degrees * Math.PI) / 180;
      if (Math.sin(angle) <= -0.4) continue;
      const [x, y] = [Math.cos(angle) * 0.5, 1.72 + Math.sin(angle) * 0.5];
      placeMesh(head, new ConeGeometry(0.09, 0.36, 8), figureMaterial("#FFB3D6"), [x, y, 0], {
        turn: [0, 0, angle - Math.PI / 2],
      });
    }
    const screen = figureMaterial(INK, { emissive: "#FF7AC0", emissiveIntensity: 0.9 });
    placeMesh(hand, box(0.16, 0.28, 0.025), figureMaterial(INK), [0, -0.14, 0.06]);
    placeMesh(hand, box(0.13, 0.24, 0.01), screen, [0, -0.14, 0.075]);
  },

  doubt({ head, color }) {
    placeMesh(head, ball(0.5), figureMaterial(color, { roughness: 0.8 }), [0, 1.22, 0], {
      scale: [1, 1.28, 0.95],
    });
    placeMesh(head, new ConeGeometry(0.08, 0.22, 8), figureMaterial("#6B6B76"), [0.1, 1.9, 0], {
      turn: [0, 0, -0.5],
    });
  },

  risk({ body, head, color }) {
    const shirt = new MeshStandardMaterial({ map: stripeTexture("#F5F5F5", "#18181B"), roughness: 0.7 });
    const cap = figureMaterial("#18181B");
    placeMesh(body, cylinder(0.5, 0.8, 0.3), shirt, [0, 1.18, 0]);
    placeMesh(head, ball(0.33), figureMaterial(color), [0, 1.86, 0]);
    placeMesh(head, dome(0.3), cap, [0, 2.03, 0], { scale: [1, 0.75, 1] });
    placeMesh(head, cylinder(0.2, 0.02), cap, [0, 2.06, 0.24], { turn: [-0.12, 0, 0] });
    placeMesh(body, new TorusGeometry(0.35, 0.014, 6, 28), figureMaterial("#E5383B"), [0.03, 1.595, 0.16], {
      turn: [Math.PI / 2 + 0.03, 0, 0],
    });
    const silver = figureMaterial("#D4D4D8", { metalness: 0.9, roughness: 0.3 });
    placeMesh(body, cylinder(0.04, 0.16), silver, [0.08, 1.5, 0.51]);
  },
};

function stripeTexture(base: string, stripe: string): Texture {
  return makePokerTexture(
    64,
    64,
    (context, width, height) => {
      fillGround(context, width, height, base);
      context.fillStyle = stripe;
      for (let x = 0; x < width; x += 16) context.fillRect(x, 0, 8, height);
    },
    [3, 1],
  );
}
