/*
 * Furnishes the lounge from the floor plan: throne, lectern, dock discs, sofas with their tables,
 * a rope, and the hall's palms. The entry function takes positions and yaws from the plan and
 * hands a local frame to the builder of each piece, so the numbers inside a piece are offsets from
 * its own spot on the floor.
 */
import { QuadraticBezierCurve3, TubeGeometry, Vector3 } from "three";
import { FLOOR_GRAPH, LOUNGE_DOCKS } from "../plan/floorGraph";
import { FACING } from "../plan/floorPoint";
import { HALL_ANCHORS, HALL_PALMS, LOUNGE_SOFAS } from "../plan/furniture";
import { armchair, bankerLamp, goldLight, palm } from "./furnishings";
import type { HallBuilder } from "./hallMaterials";

const SOFA_COLOR = "#3b1f5e";
/**
 * `x` and `z` place the whole barrier. The rest is read by buildRope, with `y` the height of the
 * rope's ends.
 */
const ROPE = { x: 7.7, z: 3.95, length: 1.4, y: 0.82, sag: 0.3 };

/** The pit boss's throne and the agents' docks; also the palms of the whole hall. */
export function buildLounge(b: HallBuilder): void {
  buildPodium(b.at(HALL_ANCHORS.podium, FACING.left));
  buildLectern(b.at(HALL_ANCHORS.lectern));
  // The discs take their places from the walking graph, so they stay under the docks when a node
  // is moved.
  for (const { x, z } of FLOOR_GRAPH.nodes.filter(({ id }) => LOUNGE_DOCKS.includes(id))) {
    b.disc(b.mats.lacquer, 0.32, [x, 0.045, z]);
    b.ring(goldLight(b, 1.3), 0.32, 0.02, [x, 0.045, z]);
  }
  for (const sofa of LOUNGE_SOFAS) buildSofa(b.at(sofa, sofa.yaw));
  buildRope(b.at(ROPE));
  for (const spot of HALL_PALMS) palm(b.at(spot));
}

function buildPodium(b: HallBuilder): void {
  const velvet = b.mats.velvet;
  b.cylinder(b.mats.brass, { r: 0.9, h: 0.06 });
  // Raised 3 mm above the top of the brass plinth, as two faces at one height would flicker.
  b.disc(b.mats.get("#7f1d1d"), 0.82, [0, 0.063, 0]);
  b.boxAt(velvet, [0.72, 0.5, 0.72], [0, 0.06, -0.14]);
  b.boxAt(velvet, [0.76, 1.25, 0.14], [0, 0.06, -0.46]);
  b.boxAt(b.mats.brass, [0.84, 0.07, 0.18], [0, 1.31, -0.46]);
  for (const x of [-0.38, 0.38]) {
    b.boxAt(b.mats.brass, [0.07, 0.05, 0.6], [x, 0.72, -0.12]);
    b.cylinder(b.mats.brass, { r: 0.025, h: 0.68 }, [x, 0.06, 0.15]);
    b.ball(b.mats.brass, 0.06, [x, 1.42, -0.46]);
  }
}

function buildLectern(b: HallBuilder): void {
  b.boxAt(b.mats.wood, [0.55, 0.95, 1.4]);
  b.box(b.mats.brass, [0.42, 0.04, 1.44], [-0.08, 1, 0]).rotation.z = 0.2;
  // This ledge ends at 0.95 + 0.1 = 1.05, the height at which the lamp is set down.
  b.boxAt(b.mats.wood, [0.17, 0.1, 1.4], [0.19, 0.95, 0]);
  bankerLamp(b.at({ x: 0.19, z: 0.4 }, FACING.left, 1.05));
}

function buildSofa(b: HallBuilder): void {
  armchair(b, SOFA_COLOR, 1.6);
  b.boxAt(b.mats.darkWood, [0.8, 0.04, 0.42], [0, 0.36, 0.85]);
  b.boxAt(b.mats.brass, [0.84, 0.025, 0.46], [0, 0.345, 0.85]);
  for (const x of [-0.35, 0.35]) {
    for (const z of [0.69, 1.01]) b.cylinder(b.mats.brass, { r: 0.018, h: 0.35 }, [x, 0, z]);
  }
}

function buildRope(b: HallBuilder): void {
  const { length, y, sag } = ROPE;
  for (const x of [-length / 2, length / 2]) {
    b.cylinder(b.mats.brass, { r: 0.06, foot: 0.15, h: 0.09 }, [x, 0, 0]);
    b.cylinder(b.mats.brass, { r: 0.025, h: 0.9 }, [x, 0, 0]);
    b.ball(b.mats.brass, 0.055, [x, 0.93, 0]);
  }
  // A quadratic curve passes halfway between its chord and its middle control point, so the rope
  // dips by half of `sag`: its lowest point is 0.82 − 0.15 = 0.67.
  const droop = new QuadraticBezierCurve3(
    new Vector3(-length / 2, y),
    new Vector3(0, y - sag),
    new Vector3(length / 2, y),
  );
  b.mesh(b.mats.get("#7f1d1d"), new TubeGeometry(droop, 10, 0.028, 6));
}
