/*
 * Models the club's stage area from the layout constants: round stage, podiums, runway and back
 * stage, then bulbs, curtain and poles. buildStage draws the solid parts itself and hands the same
 * builder to three helpers, which need nothing from each other. Where a part is placed through
 * room.at, its offsets count from that spot on the floor, while the bulbs use the room's own
 * coordinates.
 */
import {
  AdditiveBlending,
  CircleGeometry,
  InstancedMesh,
  Matrix4,
  MeshBasicMaterial,
  PlaneGeometry,
  SphereGeometry,
} from "three";
import { cycled } from "../../../kit/cycled";
import { makeGlowTexture } from "../../../kit/particles/glowTexture";
import { clubMaterial } from "../../materials/clubMaterial";
import {
  CLUB_BACK_STAGE,
  CLUB_CEILING_HEIGHT,
  CLUB_PODIUMS,
  CLUB_POLES,
  CLUB_RUNWAY,
  CLUB_STAGE,
} from "../../plan/clubLayout";
import { FACING, type FloorPoint, polarPoint } from "../../plan/floorPoint";
import type { ClubBuilder } from "./clubMaterials";
import { LightCone } from "./LightCone";
import { CLUB_INTERIOR } from "./walls";

/**
 * The podiums are built to this height too, whatever the layout says of their own.
 */
const TOP = CLUB_STAGE.h;
const DECK_THICKNESS = 0.04;
const TRIM = 0.025;
/**
 * A bulb's centre lies 0.02 outside the edge and its radius is 0.032, so 0.012 of it sinks into
 * the side and no gap shows.
 */
const BULB = { radius: 0.032, y: TOP - 0.16, offEdge: 0.02, spacing: 0.3, runwayFromZ: 21.7 };
const CURTAIN = { width: 8.6, wave: 0.07, foldsPerMetre: 7 };
const POLE_LIGHT_COLORS = ["#e0368f", "#c0367f", "#7d4dff", "#e6a336"];
const DOWNLIGHT_OPACITY = 0.16;

/** The round stage with its runway and back stage, and the two podiums. */
export function buildStage(room: ClubBuilder): void {
  const { brass, lacquer, pulse } = room.mats;
  const deck = clubMaterial("#2e0d33", { rough: 0.9 });
  for (const { x, z, r } of [CLUB_STAGE, ...CLUB_PODIUMS]) {
    const drum = room.at({ x, z });
    drum.cylinder(lacquer, { r, h: TOP - DECK_THICKNESS });
    drum.cylinder(deck, { r, h: DECK_THICKNESS }, [0, TOP - DECK_THICKNESS, 0]);
    drum.ring(brass, r, TRIM, [0, TOP - 0.01, 0]);
    drum.ring(pulse.floorRings, r + 0.06, TRIM, [0, 0.03, 0]);
  }
  for (const area of [CLUB_RUNWAY, CLUB_BACK_STAGE]) {
    room.block(lacquer, area, 0, TOP - DECK_THICKNESS);
    room.block(deck, area, TOP - DECK_THICKNESS, TOP);
  }
  const { x0, x1, z0 } = CLUB_BACK_STAGE;
  // Strips 2 * TRIM = 0.05 wide, centred on the edges. The back stage's front edge comes in two
  // pieces that leave out the runway's width, so no brass crosses the way between them.
  for (const edge of [
    ...[CLUB_RUNWAY.x0, CLUB_RUNWAY.x1].map((x) => ({ ...CLUB_RUNWAY, x0: x - TRIM, x1: x + TRIM })),
    { x0, x1: CLUB_RUNWAY.x0, z0: z0 - TRIM, z1: z0 + TRIM },
    { x0: CLUB_RUNWAY.x1, x1, z0: z0 - TRIM, z1: z0 + TRIM },
  ])
    room.block(brass, edge, TOP - 0.035, TOP + 0.015);

  buildChaseBulbs(room);
  buildCurtain(room);
  buildPoles(room);
}

/** Hangs a lamp under the ceiling, with a cone of light down to the stage. */
export function addDownlight(place: ClubBuilder, radius: number, color: string): LightCone {
  const { steel } = place.mats;
  const shape = { nearRadius: 0.1, farRadius: radius, length: CLUB_CEILING_HEIGHT - TOP };
  const cone = new LightCone(shape, color, DOWNLIGHT_OPACITY);
  cone.mesh.position.y = CLUB_CEILING_HEIGHT;
  place.group.add(cone.mesh);
  place.cylinder(steel, { r: 0.14, h: 0.08 }, [0, CLUB_CEILING_HEIGHT - 0.08, 0]);
  return cone;
}

function buildPoles(room: ClubBuilder): void {
  const { chrome } = room.mats;
  const map = makeGlowTexture();
  for (const [index, point] of CLUB_POLES.entries()) {
    const pole = room.at(point);
    const color = cycled(POLE_LIGHT_COLORS, index);
    pole.cylinder(chrome, { r: 0.03, h: CLUB_CEILING_HEIGHT - TOP }, [0, TOP, 0]);
    pole.cylinder(chrome, { r: 0.06, foot: 0.12, h: 0.05 }, [0, TOP, 0]);
    // Its top is 0.14 − 0.06 = 0.08 under the ceiling, just where the lamp from addDownlight
    // begins.
    pole.cylinder(chrome, { r: 0.12, foot: 0.06, h: 0.06 }, [0, CLUB_CEILING_HEIGHT - 0.14, 0]);
    addDownlight(pole, 0.8, color);
    const glow = new MeshBasicMaterial({
      color,
      map,
      transparent: true,
      opacity: 0.6,
      blending: AdditiveBlending,
      depthWrite: false,
    });
    // A circle geometry faces +z, so the turn lays it flat, facing up. The lift of 0.006 keeps it
    // from flickering against the deck.
    pole.mesh(glow, new CircleGeometry(0.7, 24).rotateX(-Math.PI / 2), [0, TOP + 0.006, 0]);
  }
}

function buildCurtain(room: ClubBuilder): void {
  const { clubSign } = room.mats;
  const { width, wave, foldsPerMetre } = CURTAIN;
  // foldsPerMetre enters the sine as radians, so a full wave is 2π / 7 ≈ 0.9 m wide and gets about
  // ten of the 96 columns. One row is enough, as the depth depends on x alone.
  const cloth = new PlaneGeometry(width, CLUB_CEILING_HEIGHT, 96, 1);
  const vertices = cloth.getAttribute("position");
  for (let vertex = 0; vertex < vertices.count; vertex++)
    vertices.setZ(vertex, wave * Math.sin(foldsPerMetre * vertices.getX(vertex)));

  // Local z points from the wall into the room. The cloth sits at wave + 0.03 = 0.10, so its folds
  // run from 0.03 to 0.17 and stay clear of the wall.
  const wall = room.at({ x: CLUB_STAGE.x, z: CLUB_INTERIOR.z1 }, FACING.back);
  // Wider than the back stage, so it hangs to the floor.
  wall.mesh(clubMaterial("#7a0c22", { rough: 0.85 }), cloth, [0, CLUB_CEILING_HEIGHT / 2, wave + 0.03]);
  // At 0.24, which is 0.07 in front of the foremost fold.
  wall.at({ x: 0, z: 2 * wave + 0.1 }).panel(clubSign, 5.6, 1.75, [0, 4.15, 0]);
}

function buildChaseBulbs(room: ClubBuilder): void {
  const { chase } = room.mats;
  const points = chaseBulbPoints();
  const bulb = new SphereGeometry(BULB.radius, 6, 4);
  // One matrix serves every bulb, since setMatrixAt copies its numbers.
  const matrix = new Matrix4();
  for (const [set, material] of chase.entries()) {
    // Dealt out like cards: with three materials, set 1 gets bulbs 1, 4, 7 and so on. Neighbours
    // then differ in material, and lighting the sets in turn makes the light run.
    const dealt = points.filter((_, index) => index % chase.length === set);
    const bulbs = new InstancedMesh(bulb, material, dealt.length);
    for (const [index, { x, z }] of dealt.entries())
      bulbs.setMatrixAt(index, matrix.setPosition(x, BULB.y, z));
    room.group.add(bulbs);
  }
}

function chaseBulbPoints(): FloorPoint[] {
  const { offEdge, spacing, runwayFromZ } = BULB;
  const { x0, x1, z1 } = CLUB_RUNWAY;
  // Gaps that fit on the arc, plus one bulb to close it: radius 2 over 90° is 3.14 m, so 10 gaps
  // and 11 bulbs.
  const countOn = (radius: number, degrees: number) =>
    Math.round((radius * degrees * Math.PI) / 180 / spacing) + 1;
  const arc = ({ x, z, r }: FloorPoint & { r: number }, count: number, from: number, step: number) =>
    Array.from({ length: count }, (_, index) => polarPoint(x, z, from + step * index, r + offEdge));

  // Half the angle, in degrees, that the runway takes from the rim, with 0.1 m to spare. A half
  // width of 1 on a radius of 3 would give asin(1.1 / 3) ≈ 21.5°.
  const runwayGap = (Math.asin(((x1 - x0) / 2 + 0.1) / CLUB_STAGE.r) * 180) / Math.PI;
  const rimDegrees = 360 - 2 * runwayGap;
  const rimCount = countOn(CLUB_STAGE.r, rimDegrees);
  const runwayCount = Math.round((z1 - runwayFromZ) / spacing);
  // The runway leaves the stage at 90°. Dividing by rimCount − 1 puts the first and last bulbs
  // right at the two ends of the gap.
  return [
    ...arc(CLUB_STAGE, rimCount, 90 + runwayGap, rimDegrees / (rimCount - 1)),
    ...[x0 - offEdge, x1 + offEdge].flatMap((x) =>
      Array.from({ length: runwayCount }, (_, index) => ({ x, z: runwayFromZ + spacing * index })),
    ),
    ...CLUB_PODIUMS.flatMap((podium) => {
      const count = countOn(podium.r, 360);
      // A full circle divides by count itself, or the last bulb would land on the first.
      return arc(podium, count, 0, 360 / count);
    }),
  ];
}
