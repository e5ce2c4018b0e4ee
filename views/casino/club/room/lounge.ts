import { SphereGeometry } from "three";
import { clubMaterial } from "../../build/meshTools";
import {
  CLUB_CEILING_HEIGHT,
  CLUB_HUMIDOR,
  CLUB_RINGSIDE_CHAIRS,
  CLUB_SOFAS,
  CLUB_TABLES,
} from "../../plan/clubLayout";
import { FACING } from "../../plan/floorPoint";
import type { ClubMaterials } from "./clubMaterials";
import { humidorTexture } from "./clubTextures";
import type { RoomBuilder } from "./RoomBuilder";
import { CLUB_INTERIOR } from "./walls";

interface SeatShape {
  /** Between the arms. */
  width: number;
  backHeight: number;
  backThickness: number;
}

/** As low as the rats that sit on it. */
const SEAT = { height: 0.35, depth: 0.54, armHeight: 0.52, armWidth: 0.1, legHeight: 0.08 };
const ARMCHAIR: SeatShape = { width: 0.52, backHeight: 0.8, backThickness: 0.12 };
const BOOTH = { backHeight: 0.92, backThickness: 0.16 };
const TAIL_HOLE_HEIGHT = 0.3;
const TABLE_HEIGHT = 0.55;
const PENDANT_HEIGHT = 2.85;
const SCONCE_HEIGHT = 2.1;
const HUMIDOR = { width: 0.95, height: 1.95, depth: 0.55 };

export function buildLounge(room: RoomBuilder, materials: ClubMaterials): void {
  for (const table of CLUB_TABLES) buildTable(room.at(table), materials, 0.4);
  for (const chair of [...CLUB_TABLES.flatMap(({ chairs }) => chairs), ...CLUB_RINGSIDE_CHAIRS])
    buildArmchair(room.at(chair), materials);

  for (const booth of CLUB_SOFAS) {
    buildSeat(room.at(booth), materials, { ...BOOTH, width: booth.length - 2 * SEAT.armWidth });
    buildTable(room.at(booth.front), materials, 0.34);
    if (booth.yaw === FACING.right)
      buildSconce(room.at({ ...booth, x: CLUB_INTERIOR.x0 }, SCONCE_HEIGHT), materials);
  }
  buildHumidor(room.at({ ...CLUB_HUMIDOR, yaw: FACING.right }), materials);
}

function buildArmchair(chair: RoomBuilder, materials: ClubMaterials): void {
  buildSeat(chair, materials, ARMCHAIR);
  // The guests' tails hang out through it.
  const rear = -SEAT.depth / 2 - ARMCHAIR.backThickness;
  chair.box(materials.brass, [0.17, 0.2, 0.02], [0, TAIL_HOLE_HEIGHT, rear]);
  chair.box(materials.lacquer, [0.12, 0.15, 0.03], [0, TAIL_HOLE_HEIGHT, rear]);
}

function buildSeat(seat: RoomBuilder, materials: ClubMaterials, shape: SeatShape): void {
  const { upholstery, cushion, brass } = materials;
  const { width, backHeight, backThickness } = shape;
  const { height, depth, armHeight, armWidth, legHeight } = SEAT;
  const inner = { x0: -width / 2, x1: width / 2, z0: -depth / 2, z1: depth / 2 };
  const back = {
    x0: inner.x0 - armWidth,
    x1: inner.x1 + armWidth,
    z0: inner.z0 - backThickness,
    z1: inner.z0,
  };

  seat.block(upholstery, inner, legHeight, height - 0.09);
  seat.block(cushion, { ...inner, z1: inner.z1 + 0.02 }, height - 0.09, height);
  seat.block(upholstery, back, legHeight, backHeight);
  seat.block(cushion, { ...inner, z1: inner.z0 + 0.04 }, height, backHeight - 0.06);
  seat.block(brass, back, backHeight, backHeight + 0.015);
  for (const x0 of [back.x0, inner.x1]) {
    seat.block(upholstery, { ...inner, x0, x1: x0 + armWidth }, legHeight, armHeight);
    for (const z of [back.z0 + 0.05, inner.z1 - 0.05])
      seat.at({ x: x0 + armWidth / 2, z }).column(brass, [0.018, 0.03], 0, legHeight, 6);
  }
}

/** With its ashtray, its little lamp and the pendant over it. */
function buildTable(
  table: RoomBuilder,
  { darkWood, brass, steel, lamp }: ClubMaterials,
  radius: number,
): void {
  table.column(brass, [0.2, 0.04], 0, 0.05);
  table.column(brass, 0.025, 0, TABLE_HEIGHT - 0.04, 8);
  table.column(darkWood, radius, TABLE_HEIGHT - 0.04, TABLE_HEIGHT, 20);
  table.ring(brass, radius, 0.012, TABLE_HEIGHT - 0.01, 20);
  table.at({ x: 0.16, z: -0.1 }, TABLE_HEIGHT).column(brass, [0.05, 0.065], 0, 0.025, 8);

  const tableLamp = table.at({ x: -0.06, z: 0.06 }, TABLE_HEIGHT);
  tableLamp.column(brass, [0.04, 0.008], 0, 0.13, 8);
  tableLamp.column(lamp, [0.075, 0.04], 0.13, 0.23, 8);

  table.column(steel, 0.01, PENDANT_HEIGHT, CLUB_CEILING_HEIGHT, 5);
  table.column(brass, [0.26, 0.05], PENDANT_HEIGHT - 0.09, PENDANT_HEIGHT + 0.09);
  table.mesh(lamp, new SphereGeometry(0.075, 8, 6), [0, PENDANT_HEIGHT - 0.12, 0]);
}

function buildSconce(sconce: RoomBuilder, { brass, lamp }: ClubMaterials): void {
  sconce.box(brass, [0.12, 0.4, 0.04], [0, -0.04, 0]);
  sconce.box(brass, [0.05, 0.03, 0.14], [0, -0.125, 0.07]);
  sconce.at({ x: 0, z: 0.12 }).column(lamp, [0.05, 0.1], -0.11, 0.11, 8);
}

function buildHumidor(cabinet: RoomBuilder, { wood, brass }: ClubMaterials): void {
  const { width, height, depth } = HUMIDOR;
  const map = humidorTexture();
  const glass = Object.assign(clubMaterial("#ffffff", { map, rough: 0.25, e: "#ffd9a0", ei: 0.6 }), {
    emissiveMap: map,
  });
  cabinet.box(wood, [width, height, depth], [0, height / 2, 0]);
  cabinet.box(brass, [width - 0.12, 1.56, 0.02], [0, 1.08, depth / 2]);
  cabinet.box(glass, [width - 0.18, 1.5, 0.03], [0, 1.08, depth / 2]);
}
