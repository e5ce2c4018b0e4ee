import { ConeGeometry, CylinderGeometry, DoubleSide, type Material, type Texture } from "three";
import { type Position, type Size, segmentLength, spread } from "../../kit/meshes/MeshBuilder";
import { neonSignTexture } from "../../kit/particles/neonSignTexture";
import type { Segment } from "../../kit/walk/walkSpace";
import { HALL_PALETTE } from "../materials/hallPalette";
import { RAIL_HEIGHT } from "../plan/rooms";
import { type HallBuilder, unlit } from "./hallMaterials";

// Unless it takes a position or a segment, each piece stands at its builder's origin and faces +z.

export const CHIP_COLORS = {
  red: "#DC2626",
  green: "#16A34A",
  black: "#1f1f24",
  blue: "#2563EB",
  white: "#F5F5F4",
} as const;

export const PALE_STONE = "#d8cdb8";

const SHORTEST_RAIL = 0.05;
const BALUSTER_GAP = 0.32;
const CHIP_SIZE = { r: 0.07, h: 0.022 };
const TRAY_STRIPES = 6;
/** Thicker than a card, or the lines would run together. */
const CARD_EDGE = 0.004;
const SIGN_WIDTH_PX = 1024;
const INLAY_WIDTH = 0.025;
const PALM_LEAVES = 7;

export interface SignLook {
  text: string;
  sub?: string;
  color: string;
  width: number;
  height: number;
}

export function warmLamp({ mats }: HallBuilder, intensity = 2.8): Material {
  return mats.get("#fff1c2", { e: "#FFB45E", ei: intensity });
}

/** Dark under its glow, or the sun would lift parts of a long strip over the bloom's threshold, in blotches. */
export function goldLight({ mats }: HallBuilder, intensity: number): Material {
  return mats.get("#8a6a2c", { e: "#F59E0B", ei: intensity });
}

export function rail(b: HallBuilder, segment: Segment): void {
  const length = segmentLength(segment);
  if (length < SHORTEST_RAIL) return;
  const fence = b.along(segment);
  fence.boxAt(b.mats.wood, [length, 0.38, 0.16]);
  fence.box(b.mats.brass, [length, 0.04, 0.2], [0, 0.4, 0]);
  fence.box(b.mats.brass, [length, 0.05, 0.06], [0, RAIL_HEIGHT, 0]);
  for (const x of spread(Math.max(1, Math.round(length / BALUSTER_GAP)) + 1, length)) {
    fence.cylinder(b.mats.brass, { r: 0.018, h: RAIL_HEIGHT - 0.4 }, [x, 0.4, 0]);
  }
}

/** The seat is narrower than the body of an agent who stands on its place, or it would show through the jacket. */
export function stool(b: HallBuilder, seatColor = "#7f1d1d"): void {
  b.cylinder(b.mats.brass, { r: 0.1, foot: 0.18, h: 0.075 });
  b.cylinder(b.mats.brass, { r: 0.028, h: 0.6 });
  b.cylinder(b.mats.brass, { r: 0.16, foot: 0.11, h: 0.03 }, [0, 0.595, 0]);
  b.cylinder(b.mats.get(seatColor), { r: 0.15, foot: 0.168, h: 0.07 }, [0, 0.625, 0]);
}

export function chipStack(b: HallBuilder, color: string, count: number, [x, y, z]: Position): void {
  const { r, h } = CHIP_SIZE;
  b.cylinder(b.mats.get(color), { r, h: h * count }, [x, y, z]);
  b.cylinder(b.mats.get(CHIP_COLORS.white), { r, h: h / 2 }, [x, y + h * count, z]);
  b.disc(b.mats.get(color), 0.7 * r, [x, y + h * (count + 0.6), z]);
}

export function chipTray(b: HallBuilder, [x, y, z]: Position): void {
  b.box(b.mats.brass, [0.6, 0.03, 0.22], [x, y, z]);
  for (const [row, color] of Object.values(CHIP_COLORS).entries()) {
    const place: Position = [x + 0.11 * (row - 2), y + 0.015, z];
    b.mesh(b.mats.get(color), chipRoll(0.04, 0.18), place);
    const stripe = b.mats.get(color === CHIP_COLORS.white ? CHIP_COLORS.blue : CHIP_COLORS.white);
    for (const offset of spread(TRAY_STRIPES, 0.15)) {
      b.mesh(stripe, chipRoll(0.0408, 0.007), [place[0], place[1], z + offset]);
    }
  }
}

function chipRoll(radius: number, length: number): CylinderGeometry {
  return new CylinderGeometry(radius, radius, length, 10).rotateX(Math.PI / 2);
}

/** The edges of the cards in a pack of that size, standing on the position. */
export function cardEdges(b: HallBuilder, [width, height, depth]: Size, [x, base, z]: Position): void {
  const cards = Math.round(height / CARD_EDGE);
  for (let card = 1; card < cards; card++) {
    const y = base + (height * card) / cards;
    b.box(b.mats.get("#8f8571"), [width + 0.002, 0.0015, depth + 0.002], [x, y, z]);
  }
}

/** A small lit placard on a table whose top lies 0.12 below the position. */
export function limitSign(b: HallBuilder, face: Material, [x, y, z]: Position): void {
  b.boxAt(b.mats.brass, [0.1, 0.07, 0.05], [x, y - 0.14, z]);
  b.box(b.mats.brass, [0.2, 0.15, 0.03], [x, y, z]);
  b.box(face, [0.17, 0.12, 0.036], [x, y, z]);
}

export function lampPost(b: HallBuilder): void {
  b.boxAt(b.mats.darkWood, [0.18, 1.05, 0.22]);
  b.box(b.mats.brass, [0.22, 0.04, 0.26], [0, 1.06, 0]);
  b.ball(warmLamp(b), 0.09, [0, 1.16, 0]);
}

/** On the wall behind it. */
export function sconce(b: HallBuilder, light: Material, y: number): void {
  b.box(light, [0.16, 0.24, 0.08], [0, y, 0.07]);
  b.box(b.mats.brass, [0.22, 0.04, 0.14], [0, y - 0.14, 0.07]);
}

export function signFace({ text, sub, color, width, height }: SignLook): Material {
  return unlit(
    neonSignTexture(text, color, SIGN_WIDTH_PX, Math.round((SIGN_WIDTH_PX * height) / width), sub),
  );
}

/** `depth` is how far its board reaches back, to meet a wall. */
export function sign(b: HallBuilder, look: SignLook, depth = 0.04): void {
  const { width, height } = look;
  b.box(b.mats.lacquer, [width + 0.1, height + 0.1, depth + 0.04], [0, 0, 0.02 - depth / 2]);
  b.panel(signFace(look), width, height, [0, 0, 0.045]);
}

/** Centred on the builder's origin, which lies in the wall. */
export function wallScreen(
  b: HallBuilder,
  width: number,
  height: number,
  picture: Texture,
  accent: string,
): void {
  b.box(b.mats.lacquer, [width + 0.06, height + 0.06, 0.22], [0, 0, 0.11]);
  b.box(b.mats.brass, [width + 0.18, height + 0.18, 0.08], [0, 0, 0.16]);
  b.panel(unlit(picture), width, height, [0, 0, 0.23]);
  b.box(b.mats.neon(accent, 1.5), [width + 0.18, 0.04, 0.06], [0, -height / 2 - 0.12, 0.18]);
}

export function bankerLamp(b: HallBuilder): void {
  const glass = Object.assign(b.mats.own("#14532d", "#22C55E", 1.6), { side: DoubleSide });
  const shade = new CylinderGeometry(0.065, 0.065, 0.22, 8, 1, true, 0, Math.PI).rotateZ(Math.PI / 2);
  b.cylinder(b.mats.brass, { r: 0.05, foot: 0.07, h: 0.025 });
  b.cylinder(b.mats.brass, { r: 0.01, h: 0.26 });
  b.mesh(glass, shade, [0, 0.25, 0]);
  b.ball(warmLamp(b), 0.03, [0, 0.26, 0]);
}

export function palm(b: HallBuilder): void {
  b.cylinder(b.mats.brass, { r: 0.27, foot: 0.19, h: 0.42 });
  b.disc(b.mats.darkWood, 0.24, [0, 0.425, 0]);
  b.cylinder(b.mats.wood, { r: 0.035, foot: 0.06, h: 1.2 }, [0, 0.38, 0]);
  for (let leaf = 0; leaf < PALM_LEAVES; leaf++) {
    const frond = b.turned((2 * Math.PI * leaf) / PALM_LEAVES, 1.56);
    const rise = leaf % 2 === 0 ? 0.45 : 0.75;
    const green = b.mats.get("#1f7a3d");
    // Two flattened spikes, base to base: one climbs from the trunk, the other droops.
    const bend: Position = [0, 0.3 * Math.sin(rise), 0.3 * Math.cos(rise)];
    frond.mesh(green, leafHalf(0.32), bend).rotation.x = Math.PI - rise;
    frond.mesh(green, leafHalf(0.46), bend).rotation.x = 1.15 - rise;
  }
}

/** Its base lies at the origin and its tip toward +z. */
function leafHalf(length: number): ConeGeometry {
  return new ConeGeometry(0.11, length, 4)
    .translate(0, length / 2, 0)
    .rotateX(Math.PI / 2)
    .scale(1, 0.35, 1);
}

/** A wide one is a sofa. */
export function armchair(b: HallBuilder, color: string = HALL_PALETTE.velvet, width = 0.66): void {
  const cloth = b.mats.get(color);
  const inner = width - 0.22;
  b.boxAt(b.mats.darkWood, [width - 0.06, 0.12, 0.54]);
  b.boxAt(cloth, [inner, 0.3, 0.54], [0, 0.12, 0.05]);
  b.boxAt(cloth, [width, 0.68, 0.14], [0, 0.12, -0.25]);
  for (const side of [-1, 1]) b.boxAt(cloth, [0.1, 0.46, 0.48], [side * (width / 2 - 0.05), 0.12, 0.06]);
  b.box(b.mats.brass, [width + 0.02, 0.035, 0.06], [0, 0.815, -0.27]);
}

/** A brass line round a rectangle, on a face that looks toward +z. */
export function inlay(b: HallBuilder, width: number, height: number, [x, y, z]: Position): void {
  for (const side of [-1, 1]) {
    b.box(b.mats.brass, [width, INLAY_WIDTH, 0.01], [x, y + (side * height) / 2, z]);
    b.box(b.mats.brass, [INLAY_WIDTH, height + INLAY_WIDTH, 0.01], [x + (side * width) / 2, y, z]);
  }
}

/** The top of a small table, without its legs or body. */
export function feltTop(b: HallBuilder, width: number, depth: number, y: number): void {
  b.box(b.mats.wood, [width, 0.06, depth], [0, y - 0.01, 0]);
  b.box(b.mats.felt, [width - 0.08, 0.02, depth - 0.08], [0, y + 0.02, 0]);
}
