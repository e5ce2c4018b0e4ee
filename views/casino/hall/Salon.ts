/*
 * Builds the fenced high-limit room with its oval table, bets board, order chute and payout
 * window, and animates their lights. Other code fires the two public flashes; the update fades
 * them once a frame and turns their levels into glow, and into speed for the payout coin. Bets
 * take another path: posting one adds it to a capped list and repaints the board at once, so the
 * board has no part in the update. The rail segments are exported and also used here to build the
 * fence.
 */
import {
  CircleGeometry,
  CylinderGeometry,
  DoubleSide,
  ExtrudeGeometry,
  type Group,
  type Material,
  type MeshStandardMaterial,
  Shape,
  TorusGeometry,
} from "three";
import { segmentLength, spread } from "../../kit/meshes/MeshBuilder";
import { cylinderZ } from "../../kit/meshes/meshAt";
import { pushCapped } from "../../kit/pushCapped";
import type { Segment } from "../../kit/walk/walkSpace";
import { HALL_ANCHORS } from "../plan/furniture";
import { HIGH_LIMIT_DOOR, HIGH_LIMIT_FRONT_Z, ROOM_BY_ID } from "../plan/rooms";
import { LivePaintedTexture } from "../textures/LivePaintedTexture";
import { Flash } from "./Flash";
import { chipTray, feltTop, lampPost, limitSign, rail, sign, wallScreen } from "./furnishings";
import { glassMaterial, type HallBuilder } from "./hallMaterials";
import { type BetLine, drawBets } from "./hallScreens";

/** Overall length and depth. */
type Stadium = readonly [length: number, depth: number];

const { x0, x1, z0, accent: PINK } = ROOM_BY_ID.desk;

/**
 * Two pieces along the front leave the door's width open between them, and one runs down either
 * side. There is no rail along z0.
 */
export const SALON_RAILS: readonly Segment[] = [
  [x0, HIGH_LIMIT_FRONT_Z, HIGH_LIMIT_DOOR.x - HIGH_LIMIT_DOOR.width / 2, HIGH_LIMIT_FRONT_Z],
  [HIGH_LIMIT_DOOR.x + HIGH_LIMIT_DOOR.width / 2, HIGH_LIMIT_FRONT_Z, x1, HIGH_LIMIT_FRONT_Z],
  [x0, z0, x0, HIGH_LIMIT_FRONT_Z],
  [x1, z0, x1, HIGH_LIMIT_FRONT_Z],
];

const SIGN = { text: "HIGH LIMIT", sub: "REAL ORDERS", color: "#F472B6", width: 1.5, height: 0.36 };
/** High enough to walk under. */
const SIGN_Y = 2.05;
const BET_LINES_KEPT = 8;

/** The high-limit room, where real orders leave by the chute and winnings arrive at the payout window. */
export class Salon {
  readonly chuteFlash = new Flash(3);
  readonly payoutFlash = new Flash(1.4);
  readonly #betLines: BetLine[] = [];
  readonly #betsBoard = new LivePaintedTexture(384, 160, 8, (context, width, height) =>
    drawBets(context, width, height, this.#betLines),
  );
  readonly #limitSigns: MeshStandardMaterial[];
  readonly #chuteRing: MeshStandardMaterial;
  readonly #payoutLight: MeshStandardMaterial;
  readonly #payoutCoin: Group;

  /** The limit signs of the other tables flash with its own when an order leaves. */
  constructor(b: HallBuilder, otherLimitSigns: readonly MeshStandardMaterial[]) {
    const { table, tableA, tableB, betsBoard, betChute, payout, rail: rack } = HALL_ANCHORS;
    const limitFace = b.mats.own("#1a0610", PINK, 1.2);
    // The room's own face comes last, and a sign's place in this list sets its pulse in update.
    this.#limitSigns = [...otherLimitSigns, limitFace];
    this.#chuteRing = b.mats.own(PINK, PINK, 1.2);
    this.#payoutLight = b.mats.own("#3b2a08", "#FBBF24", 0.5);

    buildFence(b);
    buildTable(b.at(table));
    for (const { x } of [tableA, tableB]) {
      // Just x follows the anchors here; height and depth are fixed hall coordinates that have to
      // be changed along with the tables.
      chipTray(b, [x, 0.81, -7.62]);
      limitSign(b, limitFace, [x + 0.55, 0.92, -7.7]);
    }
    wallScreen(b.at(betsBoard, 0, 1.75), 2.4, 1, this.#betsBoard.tex, PINK);
    buildChute(b.at(betChute), this.#chuteRing);
    this.#payoutCoin = buildPayoutWindow(b.at(payout), this.#payoutLight);
    buildOrderRack(b.at(rack));
  }

  postBet(line: BetLine): void {
    pushCapped(this.#betLines, line, BET_LINES_KEPT);
    // Nothing else repaints the board, so the paint is forced here.
    this.#betsBoard.update(0, 0, true);
  }

  update(dt: number, time: number): void {
    // Fading moves the flash on, so it is done once and the level is reused for the ring and all
    // signs.
    const chute = this.chuteFlash.fade(dt);
    const payout = this.payoutFlash.fade(dt);
    this.#chuteRing.emissiveIntensity = 1.2 + 5 * chute;
    for (const [place, face] of this.#limitSigns.entries()) {
      // Each sign pulses at its own rate, 2 radians a second for the first, 3 for the next, so
      // they drift apart. The chute's flash lifts them together.
      face.emissiveIntensity = 1 + 0.2 * Math.sin(time * (2 + place)) + 1.2 * chute;
    }
    // At level 1 this flickers between 1.3 and 4.5. The bracket stays at 0.2 or more, so a flash
    // doesn't dim the light below its resting 0.5.
    this.#payoutLight.emissiveIntensity = 0.5 + 4 * payout * (0.6 + 0.4 * Math.sin(20 * time));
    // Added up frame by frame because the speed varies, from 0.5 radians a second at rest to 9.5
    // at level 1. An angle worked out from the time would jump.
    this.#payoutCoin.rotation.y += (0.5 + 9 * payout) * dt;
  }
}

function buildFence(b: HallBuilder): void {
  const glass = glassMaterial("#f6e7c8", 0.16);
  for (const segment of SALON_RAILS) {
    rail(b, segment);
    // The pane is centred at 0.84 and so spans 0.64 to 1.04 above the floor.
    b.along(segment).panel(glass, segmentLength(segment), 0.4, [0, 0.84, 0]);
  }
  const gate = b.at({ x: HIGH_LIMIT_DOOR.x, z: HIGH_LIMIT_FRONT_Z });
  for (const x of [-0.8, 0.8]) {
    lampPost(gate.at({ x, z: 0 }));
    gate.cylinder(b.mats.brass, { r: 0.018, h: SIGN_Y - 1 }, [x, 1.24, 0]);
  }
  sign(gate.turned(0, SIGN_Y), SIGN);
}

function buildTable(b: HallBuilder): void {
  const goldLine = b.mats.get("#E8C170", { e: "#B8862B", ei: 0.4 });
  b.mesh(b.mats.wood, stadium(0.7, [3.1, 0.85]));
  b.mesh(b.mats.darkWood, stadium(0.08, [3.6, 1.3]), [0, 0.7, 0]);
  b.mesh(b.mats.get("#6b1028", { rough: 0.95 }), stadium(0.02, [3.38, 1.08]), [0, 0.78, 0]);
  // The hole is smaller by 0.22 in both length and depth, which gives a rim 0.11 wide all round.
  // The felt, 3.38 by 1.08, fits inside it with 0.01 to spare.
  b.mesh(b.mats.leather, stadium(0.1, [3.62, 1.32], [3.4, 1.1]), [0, 0.76, 0]);
  b.mesh(goldLine, stadium(0.004, [3, 0.7], [2.94, 0.64]), [0, 0.8, 0]);
}

/** A slab with half-round ends, standing on y 0. */
function stadium(height: number, outer: Stadium, hole?: Stadium): ExtrudeGeometry {
  const shape = stadiumOutline(outer);
  if (hole) shape.holes.push(stadiumOutline(hole));
  // Extrusion runs along +z, and the quarter turn points it up, so the slab rises from y 0 to its
  // height.
  return new ExtrudeGeometry(shape, { depth: height, bevelEnabled: false, curveSegments: 8 }).rotateX(
    -Math.PI / 2,
  );
}

/**
 * The length includes both ends and must not be less than the depth. For 3.1 by 0.85 the radius is
 * 0.425 and the arcs are centred at x ±1.125, so the tips reach ±1.55. The path joins the two arcs
 * with the straight sides by itself.
 */
function stadiumOutline([length, depth]: Stadium): Shape {
  const [radius, centre] = [depth / 2, (length - depth) / 2];
  return new Shape()
    .absarc(centre, 0, radius, -Math.PI / 2, Math.PI / 2)
    .absarc(-centre, 0, radius, Math.PI / 2, 1.5 * Math.PI);
}

function buildChute(b: HallBuilder, ringLight: Material): void {
  const tube = new CylinderGeometry(0.42, 0.42, 0.75, 20, 1, true).rotateX(Math.PI / 2);
  // The tube is open and its inside shows, hence the double-sided clone; changing the shared brass
  // would affect other parts. It lies along z from 0.075 to 0.825.
  b.mesh(Object.assign(b.mats.brass.clone(), { side: DoubleSide }), tube, [0, 0.95, 0.45]);
  // Closes the tube near its back, so that one looks into a dark end and not at the wall.
  b.mesh(b.mats.lacquer, new CircleGeometry(0.42, 20), [0, 0.95, 0.12]);
  for (const z of [0.82, 0.42]) b.mesh(ringLight, new TorusGeometry(0.43, 0.035, 6, 20), [0, 0.95, z]);
  b.boxAt(b.mats.wood, [1, 0.53, 0.6], [0, 0, 0.5]);
}

/** Returns the coin. */
function buildPayoutWindow(b: HallBuilder, light: Material): Group {
  b.boxAt(b.mats.darkWood, [1.5, 1.7, 0.24], [0, 0, 0.12]);
  b.box(light, [1.1, 1.2, 0.02], [0, 1, 0.25]);
  for (const x of spread(5, 0.9)) b.cylinder(b.mats.brass, { r: 0.018, h: 1.26 }, [x, 0.37, 0.29]);
  b.box(b.mats.brass, [1.2, 0.06, 0.08], [0, 1.63, 0.28]);
  b.boxAt(b.mats.wood, [1.44, 0.34, 0.6], [0, 0, 0.54]);
  b.box(b.mats.brass, [1.6, 0.04, 0.72], [0, 0.36, 0.6]);

  const coin = b.moving([0, 1.95, 0.31]);
  const gold = b.mats.get("#FBBF24", { e: "#F59E0B", ei: 0.5, metal: 0.7, rough: 0.3 });
  coin.mesh(gold, cylinderZ(0.24, 0.24, 0.04, 20));
  coin.mesh(gold, new TorusGeometry(0.22, 0.03, 5, 20));
  return coin.group;
}

function buildOrderRack(b: HallBuilder): void {
  feltTop(b, 0.6, 1.1, 0.77);
  for (const x of [-0.25, 0.25]) {
    for (const z of [-0.5, 0.5]) b.cylinder(b.mats.brass, { r: 0.022, h: 0.74 }, [x, 0, z]);
  }
}
