/*
 * Builds the roulette wheel, the betting table beside it, a marquee of past numbers and the
 * stools. WheelMotion works out where wheel and ball are; each frame the update advances it first
 * and then copies its angles, radius and height onto the groups. When the motion reports a landed
 * number, that number joins the list the marquee paints from and a flash is fired. The marquee is
 * repainted while that flash lasts and then left alone.
 */
import type { Group, Mesh, Texture } from "three";
import { pushCapped } from "../../kit/pushCapped";
import { WHEEL_ORDER } from "../games/roulette/wheel";
import { clubMaterial } from "../materials/clubMaterial";
import { yawToward } from "../plan/floorPoint";
import { HALL_ANCHORS, ROULETTE_SEATS } from "../plan/furniture";
import { LAYOUT_ON_TABLE } from "../plan/measures";
import { LivePaintedTexture } from "../textures/LivePaintedTexture";
import { rouletteLayoutTexture, rouletteWheelTexture } from "../textures/tableTextures";
import { Flash } from "./Flash";
import { chipTray, goldLight, inlay, stool } from "./furnishings";
import { type HallBuilder, lightMaterial, unlit } from "./hallMaterials";
import { drawMarquee } from "./hallScreens";
import { WheelMotion } from "./WheelMotion";

const NUMBERS_KEPT = 20;
const STOOL_COLOR = "#1e3a8a";
const MARQUEE_LOOKS_AT = { x: 3.4, z: 0.5 };
const MARQUEE_LAMPS = ["#EF4444", "#22C55E", "#FFFFFF"];
/** The bowl is set into the table's end. Its rim stops this many radians either side of +x, clear of the zero. */
const RIM_GAP = 0.72;

export class RouletteTable {
  readonly motion = new WheelMotion();
  readonly #lastNumbers: number[] = [];
  readonly #marqueeFlash = new Flash(1.5);
  /**
   * Reads the list and the flash level when it paints, so both must be up to date before the
   * texture is updated.
   */
  readonly #marquee = new LivePaintedTexture(128, 400, 4, (context, width, height) =>
    drawMarquee(context, width, height, this.#lastNumbers, this.#marqueeFlash.level),
  );
  readonly #wheelHead: Group;
  readonly #ballGroup: Group;
  readonly #ball: Mesh;

  constructor(b: HallBuilder, glowTexture: Texture) {
    const { wheel, layout, marquee } = HALL_ANCHORS;
    const bowl = b.at(wheel);
    buildBowl(bowl);
    this.#wheelHead = buildWheelHead(bowl.moving([0, 0.79, 0]));
    // A group of its own beside the wheel head, so that the ball doesn't inherit the wheel's
    // turning.
    const orbit = bowl.moving([0, 0.83, 0]);
    this.#ballGroup = orbit.group;
    this.#ball = orbit.ball(b.mats.neon("#FFFFFF", 0.5), 0.035, [this.motion.ballRadius, 0, 0]);

    buildLayoutTable(b.at(layout), glowTexture);
    this.#buildMarquee(b.at(marquee, yawToward(marquee, MARQUEE_LOOKS_AT)));
    for (const seat of ROULETTE_SEATS) stool(b.at(seat), STOOL_COLOR);
  }

  update(dt: number, time: number): void {
    const { motion } = this;
    const landed = motion.update(dt);
    this.#wheelHead.rotation.y = motion.wheelAngle;
    // The minus sign makes the ball run against the wheel when both angles grow.
    this.#ballGroup.rotation.y = -motion.ballAngle;
    // The ball moves out and in along its group's x axis, and the group's rotation carries it
    // round.
    this.#ball.position.set(motion.ballRadius, motion.ballHeight, 0);

    // Compared with null because 0 is a number on the wheel and must count as landed.
    if (landed !== null) {
      pushCapped(this.#lastNumbers, landed, NUMBERS_KEPT);
      this.#marqueeFlash.fire();
    }
    // The picture rests with the flash.
    if (this.#marqueeFlash.level === 0) return;
    const flash = this.#marqueeFlash.fade(dt);
    // Paints at once when a number lands, and once more when the flash reaches 0. Without that
    // last forced paint the marquee could stay partly lit, as later frames return early.
    this.#marquee.update(dt, time, landed !== null || flash === 0);
  }

  #buildMarquee(b: HallBuilder): void {
    b.cylinder(b.mats.brass, { r: 0.14, foot: 0.26, h: 0.1 });
    b.cylinder(b.mats.brass, { r: 0.05, h: 0.6 });
    b.boxAt(b.mats.lacquer, [0.5, 1.6, 0.3], [0, 0.6, 0]);
    // The case is 0.3 deep, so its front is at z 0.15 and the picture floats 0.005 before it.
    b.panel(unlit(this.#marquee.tex), 0.42, 1.36, [0, 1.4, 0.155]);
    b.boxAt(b.mats.brass, [0.56, 0.06, 0.36], [0, 2.2, 0]);
    for (const [place, color] of MARQUEE_LAMPS.entries()) {
      // The three lamps stand at x -0.17, 0 and 0.17; with radius 0.06 they rest on the brass cap,
      // whose top is at 2.26.
      b.ball(b.mats.neon(color, 1.8), 0.06, [0.17 * (place - 1), 2.32, 0]);
    }
  }
}

function buildBowl(b: HallBuilder): void {
  b.cylinder(b.mats.wood, { r: 0.8, foot: 0.7, h: 0.76 });
  b.disc(b.mats.darkWood, 0.76, [0, 0.77, 0]);
  // The arc covers 2 * (π - 0.72), about 4.84 radians, which leaves 1.44 open around +x.
  b.turned(-RIM_GAP).ring(b.mats.darkWood, 0.76, 0.05, [0, 0.78, 0], 2 * (Math.PI - RIM_GAP));
  b.cylinder(b.mats.wood, { r: 0.71, h: 0.028 }, [0, 0.77, 0]);
  b.ring(b.mats.brass, 0.71, 0.012, [0, 0.8, 0]);
}

function buildWheelHead(b: HallBuilder): Group {
  const face = clubMaterial("#FFFFFF", { map: rouletteWheelTexture(), rough: 0.6 });
  b.disc(face, 0.63, [0, 0.01, 0], WHEEL_ORDER.length);
  b.cylinder(b.mats.brass, { r: 0.03, foot: 0.2, h: 0.12, sides: 16 }, [0, 0.01, 0]);
  b.cylinder(b.mats.brass, { r: 0.018, h: 0.28 });
  b.ball(b.mats.brass, 0.03, [0, 0.28, 0]);
  for (let arm = 0; arm < 4; arm++) {
    // Each bar is centred on the spindle and reaches out both ways, so four bars 45 degrees apart
    // give eight spokes.
    b.box(b.mats.brass, [0.3, 0.014, 0.014], [0, 0.24, 0]).rotation.y = (arm * Math.PI) / 4;
  }
  return b.group;
}

function buildLayoutTable(b: HallBuilder, glowTexture: Texture): void {
  const { width, depth, y } = LAYOUT_ON_TABLE;
  b.boxAt(b.mats.wood, [2.5, 0.72, 1.12]);
  b.box(b.mats.darkWood, [2.6, 0.06, 1.22], [0, 0.75, 0]);
  b.boxAt(b.mats.felt, [width, 0.012, depth], [0, 0.78, 0]);
  b.box(b.mats.leather, [2.6, 0.08, 0.12], [0, 0.81, 0.59]);
  inlay(b, 1.7, 0.4, [0.25, 0.4, 0.56]);
  // Whoever sits here sees as much of the front as of the felt.
  b.box(goldLight(b, 1.6), [2.4, 0.014, 0.02], [0, 0.655, 0.57]);
  // Lies 0.007 in front of the body, whose face is at z 0.56, so that the two don't flicker
  // through each other.
  b.panel(lightMaterial({ map: glowTexture, color: "#F2A65A", opacity: 0.5 }), 2.5, 0.7, [0, 0.36, 0.567]);
  chipTray(b, [0, 0.79, -0.57]);
  const felt = clubMaterial("#FFFFFF", { map: rouletteLayoutTexture(), rough: 0.95 });
  // Kept 0.001 under y, so that whatever is placed at y itself lies above the print.
  b.sheet(felt, width, depth, [0, y - 0.001, 0]).castShadow = false;
}
