/*
 * Builds the betting lounge with its wall of monitors, turning kiosk, betting windows, printer and
 * seats. An odds ping sets off the kiosk's tip in a given color and passes the random generator to
 * the video wall. The printer's flash is public and fired by other code. The update fades both
 * flashes, turns the kiosk's head and drives the video wall, so nothing else needs to update that
 * wall.
 */
import type { Group, MeshStandardMaterial } from "three";
import { spread } from "../../kit/meshes/MeshBuilder";
import type { Rng } from "../../kit/random";
import { FACING } from "../plan/floorPoint";
import { HALL_ANCHORS, SPORTSBOOK_ARMCHAIRS } from "../plan/furniture";
import { ROOM_BY_ID } from "../plan/rooms";
import { screenTexture } from "../textures/surfaceTextures";
import { Flash } from "./Flash";
import { armchair, inlay, sign } from "./furnishings";
import { type HallBuilder, unlit } from "./hallMaterials";
import { VideoWall } from "./VideoWall";

const PURPLE = ROOM_BY_ID.research.accent;
const CHAIR_COLOR = "#4c1d95";
/**
 * The pitch is the width plus 0.08 of frame and a gap of 0.04.
 */
const MONITOR = { width: 1.8, height: 1.0125, pitch: 1.92, perRow: 4, topY: 2.2, bottomY: 1.12 };
/**
 * Four tables, one for each pairing of the two x and two z values.
 */
const SIDE_TABLES = [-10.3, -8.3].flatMap((x) => [-7.57, -5.97].map((z) => ({ x, z })));
const KIOSK_TURN_SPEED = 0.35;

export class Sportsbook {
  readonly videoWall = new VideoWall();
  readonly printerFlash = new Flash(2);
  readonly #ping = new Flash(1.6);
  readonly #kioskHead: Group;
  readonly #kioskTip: MeshStandardMaterial;
  readonly #printerLight: MeshStandardMaterial;

  constructor(b: HallBuilder) {
    const { videoWall, kiosk, windowA, windowB, printer } = HALL_ANCHORS;
    // Both lights are made before the kiosk and the printer, whose builders read them from the
    // fields.
    this.#kioskTip = b.mats.own(PURPLE, PURPLE, 2);
    this.#printerLight = b.mats.own("#2a1f45", PURPLE, 0.6);

    this.#hangMonitors(b.at(videoWall));
    this.#kioskHead = this.#buildKiosk(b.at(kiosk));
    for (const spot of [windowA, windowB]) buildBettingWindow(b.at(spot, FACING.right));
    sign(
      b.at({ x: -13.82, z: -7.7 }, FACING.right, 2.15),
      { text: "BETS", color: "#C084FC", width: 1.4, height: 0.42 },
      0.17,
    );
    this.#buildPrinter(b.at(printer));
    for (const spot of SPORTSBOOK_ARMCHAIRS) armchair(b.at(spot, FACING.back), CHAIR_COLOR);
    for (const spot of SIDE_TABLES) buildSideTable(b.at(spot));
  }

  oddsPing(color: string, random: Rng): void {
    this.#ping.fire();
    // The color stays after the flash has faded, until another ping replaces it.
    this.#kioskTip.emissive.set(color);
    this.videoWall.blip(random);
  }

  update(dt: number, time: number): void {
    this.#kioskHead.rotation.y += KIOSK_TURN_SPEED * dt;
    // At rest the tip blinks from 1.2 up to 1.8 and stays dim for half of each cycle, where the
    // sine is negative. A ping of level 1 adds 6 on top.
    this.#kioskTip.emissiveIntensity = 1.2 + 6 * this.#ping.fade(dt) + 0.6 * Math.max(0, Math.sin(4 * time));
    this.#printerLight.emissiveIntensity = 0.6 + 4 * this.printerFlash.fade(dt);
    this.videoWall.update(dt, time);
  }

  #hangMonitors(b: HallBuilder): void {
    const { width, height, pitch, perRow, topY, bottomY } = MONITOR;
    for (const [place, { tex }] of this.videoWall.monitors.entries()) {
      // Centres the row: with four to a row, places 0 to 3 stand at x -2.88, -0.96, 0.96 and 2.88.
      const x = pitch * ((place % perRow) - (perRow - 1) / 2);
      // There are two heights, so there is room for two rows; a ninth monitor would land on the
      // fifth.
      const y = place < perRow ? topY : bottomY;
      b.box(b.mats.lacquer, [width + 0.08, height + 0.08, 0.19], [x, y, 0.1]);
      // The case ends at z 0.195, and the picture hangs 0.01 in front of it.
      b.panel(unlit(tex), width, height, [x, y, 0.205]);
    }
    b.box(b.mats.neon(PURPLE, 1.5), [7.76, 0.05, 0.14], [0, 0.52, 0.12]);
  }

  /** Returns its head. */
  #buildKiosk(b: HallBuilder): Group {
    b.cylinder(b.mats.brass, { r: 0.42, foot: 0.5, h: 0.14 });
    b.cylinder(b.mats.lacquer, { r: 0.2, foot: 0.28, h: 1.35 }, [0, 0.14, 0]);
    b.cylinder(b.mats.brass, { r: 0.28, foot: 0.22, h: 0.16 }, [0, 1.42, 0]);

    // A separate group, so that screens, plates and tip turn while the column stands still.
    const head = b.moving([0, 1.92, 0]);
    const screen = unlit(screenTexture());
    // One screen for each direction in FACING, all showing the same texture and each 0.41 out from
    // the axis.
    for (const yaw of Object.values(FACING)) head.turned(yaw).panel(screen, 0.82, 0.62, [0, 0, 0.41]);
    for (const y of [-0.33, 0.33]) head.box(b.mats.brass, [0.88, 0.04, 0.88], [0, y, 0]);
    head.ball(this.#kioskTip, 0.09, [0, 0.43, 0]);
    return head.group;
  }

  #buildPrinter(b: HallBuilder): void {
    b.boxAt(b.mats.lacquer, [0.52, 0.98, 0.62]);
    b.box(b.mats.brass, [0.56, 0.04, 0.66], [0, 1, 0]);
    // Sticks out 0.02 from the printer's +x side, which is at 0.26.
    b.box(this.#printerLight, [0.03, 0.07, 0.46], [0.265, 0.86, 0]);
  }
}

/** The customer stands in front, the clerk behind. */
function buildBettingWindow(b: HallBuilder): void {
  b.boxAt(b.mats.wood, [1.2, 0.98, 0.56]);
  inlay(b, 0.96, 0.56, [0, 0.48, 0.28]);
  b.box(b.mats.brass, [1.26, 0.04, 0.62], [0, 1, 0]);
  // The bars start inside the brass top and end at 1.56, inside the beam that is centred at 1.58.
  for (const x of spread(6, 1.1)) b.cylinder(b.mats.brass, { r: 0.014, h: 0.56 }, [x, 1, 0.22]);
  b.box(b.mats.brass, [1.2, 0.07, 0.07], [0, 1.58, 0.22]);
  b.box(b.mats.neon(PURPLE, 1.5), [1.1, 0.04, 0.02], [0, 0.9, 0.285]);

  b.boxAt(b.mats.lacquer, [0.05, 0.1, 0.03], [0.3, 1.02, -0.1]);
  b.box(b.mats.lacquer, [0.36, 0.26, 0.03], [0.3, 1.22, -0.1]);
  // The lit face sits on the -z side of its case, so the clerk sees the screen and the customer
  // its back.
  b.box(b.mats.neon(PURPLE, 1.5), [0.32, 0.22, 0.01], [0.3, 1.22, -0.117]);
}

function buildSideTable(b: HallBuilder): void {
  b.cylinder(b.mats.brass, { r: 0.06, foot: 0.12, h: 0.07 });
  // The stem starts at the floor inside the foot and ends at 0.61, where the top begins.
  b.cylinder(b.mats.brass, { r: 0.02, h: 0.61 });
  b.cylinder(b.mats.brass, { r: 0.16, h: 0.025 }, [0, 0.61, 0]);
}
