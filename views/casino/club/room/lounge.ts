/*
 * Furnishes the lounge from the plan: tables, armchairs, sofas with their own tables and sconces,
 * and the humidor. buildLounge makes a builder for each piece at its place and yaw, and the
 * helpers then work in that local frame, with the front towards +z. Armchairs and sofas share
 * buildSeat and differ in the shape they pass to it.
 */
import { clubMaterial } from "../../materials/clubMaterial";
import {
  CLUB_CEILING_HEIGHT,
  CLUB_HUMIDOR,
  CLUB_RINGSIDE_CHAIRS,
  CLUB_SOFAS,
  CLUB_TABLES,
} from "../../plan/clubLayout";
import { FACING } from "../../plan/floorPoint";
import type { ClubBuilder } from "./clubMaterials";
import { humidorTexture } from "./clubTextures";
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
/**
 * Lacks a width, which follows from the length of each sofa in the plan.
 */
const BOOTH = { backHeight: 0.92, backThickness: 0.16 };
const TAIL_HOLE_HEIGHT = 0.3;
const TABLE_HEIGHT = 0.55;
const PENDANT_HEIGHT = 2.85;
const SCONCE_HEIGHT = 2.1;
const HUMIDOR = { width: 0.95, height: 1.95, depth: 0.55 };

export function buildLounge(room: ClubBuilder): void {
  for (const table of CLUB_TABLES) buildTable(room.at(table), 0.4);
  // The chairs listed with the tables and those at the ringside are built alike.
  for (const chair of [...CLUB_TABLES.flatMap(({ chairs }) => chairs), ...CLUB_RINGSIDE_CHAIRS])
    buildArmchair(room.at(chair, chair.yaw));

  for (const booth of CLUB_SOFAS) {
    // The planned length includes both arms: a length of 2 leaves 2 - 2 * 0.1 = 1.8 between them.
    buildSeat(room.at(booth, booth.yaw), { ...BOOTH, width: booth.length - 2 * SEAT.armWidth });
    buildTable(room.at(booth.front), 0.34);
    // Just the sofas that face right get a lamp. Its x has to come after the spread, so that it
    // replaces the sofa's own and puts the lamp on the wall.
    if (booth.yaw === FACING.right)
      buildSconce(room.at({ ...booth, x: CLUB_INTERIOR.x0 }, booth.yaw, SCONCE_HEIGHT));
  }
  buildHumidor(room.at(CLUB_HUMIDOR, FACING.right));
}

function buildArmchair(chair: ClubBuilder): void {
  buildSeat(chair, ARMCHAIR);
  // The guests' tails hang out through it.
  const rear = -SEAT.depth / 2 - ARMCHAIR.backThickness;
  // Both boxes have the same centre. The dark one is smaller but 0.01 thicker, so it stands out
  // from the brass and leaves a rim of it.
  chair.box(chair.mats.brass, [0.17, 0.2, 0.02], [0, TAIL_HOLE_HEIGHT, rear]);
  chair.box(chair.mats.lacquer, [0.12, 0.15, 0.03], [0, TAIL_HOLE_HEIGHT, rear]);
}

function buildSeat(seat: ClubBuilder, shape: SeatShape): void {
  const { upholstery, cushion, brass } = seat.mats;
  const { width, backHeight, backThickness } = shape;
  const { height, depth, armHeight, armWidth, legHeight } = SEAT;
  // The seat between the arms, centred on the origin. The back, arms and cushions are all measured
  // from it.
  const inner = { x0: -width / 2, x1: width / 2, z0: -depth / 2, z1: depth / 2 };
  const back = {
    x0: inner.x0 - armWidth,
    x1: inner.x1 + armWidth,
    z0: inner.z0 - backThickness,
    z1: inner.z0,
  };

  seat.block(upholstery, inner, legHeight, height - 0.09);
  // Juts out 0.02 in front, so that its face does not lie in the plane of the base.
  seat.block(cushion, { ...inner, z1: inner.z1 + 0.02 }, height - 0.09, height);
  seat.block(upholstery, back, legHeight, backHeight);
  seat.block(cushion, { ...inner, z1: inner.z0 + 0.04 }, height, backHeight - 0.06);
  seat.block(brass, back, backHeight, backHeight + 0.015);
  // The lower x of each arm. For an armchair these are -0.36 and 0.26, so the arms touch the seat
  // at -0.26 and 0.26.
  for (const x0 of [back.x0, inner.x1]) {
    seat.block(upholstery, { ...inner, x0, x1: x0 + armWidth }, legHeight, armHeight);
    for (const z of [back.z0 + 0.05, inner.z1 - 0.05])
      seat.at({ x: x0 + armWidth / 2, z }).cylinder(brass, { r: 0.03, foot: 0.018, h: legHeight, sides: 6 });
  }
}

/** With its ashtray, its little lamp and the pendant over it. */
function buildTable(table: ClubBuilder, radius: number): void {
  const { darkWood, brass, steel, lamp } = table.mats;
  table.cylinder(brass, { r: 0.04, foot: 0.2, h: 0.05 });
  // Ends at 0.51, where the top begins, and the top's 0.04 brings the table to its full height.
  table.cylinder(brass, { r: 0.025, h: TABLE_HEIGHT - 0.04, sides: 8 });
  table.cylinder(darkWood, { r: radius, h: 0.04 }, [0, TABLE_HEIGHT - 0.04, 0]);
  table.ring(brass, radius, 0.012, [0, TABLE_HEIGHT - 0.01, 0]);
  table
    .at({ x: 0.16, z: -0.1 }, 0, TABLE_HEIGHT)
    .cylinder(brass, { r: 0.065, foot: 0.05, h: 0.025, sides: 8 });

  const tableLamp = table.at({ x: -0.06, z: 0.06 }, 0, TABLE_HEIGHT);
  tableLamp.cylinder(brass, { r: 0.008, foot: 0.04, h: 0.13, sides: 8 });
  tableLamp.cylinder(lamp, { r: 0.04, foot: 0.075, h: 0.1, sides: 8 }, [0, 0.13, 0]);

  // The rod hangs from the ceiling down to PENDANT_HEIGHT. The shade spans 2.76 to 2.94 and so
  // hides its lower end.
  table.cylinder(steel, { r: 0.01, h: CLUB_CEILING_HEIGHT - PENDANT_HEIGHT, sides: 5 }, [
    0,
    PENDANT_HEIGHT,
    0,
  ]);
  table.cylinder(brass, { r: 0.05, foot: 0.26, h: 0.18 }, [0, PENDANT_HEIGHT - 0.09, 0]);
  // Centred at 2.73, a little under the shade's rim, so that the bulb shows from below.
  table.ball(lamp, 0.075, [0, PENDANT_HEIGHT - 0.12, 0]);
}

function buildSconce(sconce: ClubBuilder): void {
  const { brass, lamp } = sconce.mats;
  sconce.box(brass, [0.12, 0.4, 0.04], [0, -0.04, 0]);
  // Reaches from the wall to 0.14. Its upper face is at -0.125 + 0.015 = -0.11, which is where the
  // lamp stands.
  sconce.box(brass, [0.05, 0.03, 0.14], [0, -0.125, 0.07]);
  sconce.at({ x: 0, z: 0.12 }).cylinder(lamp, { r: 0.1, foot: 0.05, h: 0.22, sides: 8 }, [0, -0.11, 0]);
}

function buildHumidor(cabinet: ClubBuilder): void {
  const { wood, brass } = cabinet.mats;
  const { width, height, depth } = HUMIDOR;
  const map = humidorTexture();
  // The picture also serves as the emissive map, so the glow follows its colors. Without it the
  // whole pane would shine evenly and wash out the dark gaps.
  const glass = Object.assign(clubMaterial("#ffffff", { map, rough: 0.25, e: "#ffd9a0", ei: 0.6 }), {
    emissiveMap: map,
  });
  cabinet.box(wood, [width, height, depth], [0, height / 2, 0]);
  cabinet.box(brass, [width - 0.12, 1.56, 0.02], [0, 1.08, depth / 2]);
  cabinet.box(glass, [width - 0.18, 1.5, 0.03], [0, 1.08, depth / 2]);
}
