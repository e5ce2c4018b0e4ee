/*
 * Builds the parts that enclose the hall: upper walls, coffered ceiling, salon glazing,
 * chandeliers and the exit. One mesh builder is passed through the build steps, which add to it in
 * hall coordinates or in a local frame placed within the hall. The result is merged once all is in
 * place, and what stays adjustable afterwards is the group's visibility and the two door leaves,
 * which setDoor slides. Repeated small parts, the ceiling lamps and the glass drops, are collected
 * as matrices and drawn as instances.
 */
import {
  AdditiveBlending,
  type CanvasTexture,
  CylinderGeometry,
  type Group,
  Matrix4,
  MeshBasicMaterial,
  OctahedronGeometry,
  Sprite,
  SpriteMaterial,
  type Texture,
} from "three";
import { clamp } from "#model/values/clamp";
import { centreText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { MeshBuilder, segmentLength, spread } from "../../kit/meshes/MeshBuilder";
import { placed } from "../../kit/meshes/meshAt";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import type { Segment } from "../../kit/walk/walkSpace";
import { HALL_PALETTE } from "../materials/hallPalette";
import { CLUB_DOOR } from "../plan/clubLayout";
import { FACING } from "../plan/floorPoint";
import { DOOR_BEAM_HEIGHT, SHELL_WALL_THICKNESS } from "../plan/measures";
import {
  HALL_BOUNDS,
  HALL_CEILING_HEIGHT,
  HIGH_LIMIT_DOOR,
  HIGH_LIMIT_FRONT_Z,
  RAIL_HEIGHT,
  ROOM_WALL_HEIGHT,
} from "../plan/rooms";
import { goldLight, sconce, warmLamp } from "./furnishings";
import { ENTRANCE, HALL_DEPTH, HALL_WIDTH, southWalls, WALL_COLOR, WALL_X, WALL_Z } from "./hallFrame";
import { glassMaterial, type HallBuilder, makeHallStyle, unlit } from "./hallMaterials";
import { SALON_RAILS } from "./Salon";

export interface HallShell {
  /** Hidden at first. */
  group: Group;
  /** 0 is shut and 1 open. */
  setDoor(open: number): void;
}

const [BURGUNDY, PANEL] = ["#3b1020", "#3a2014"];
const PANEL_HEIGHT = 0.95;
const CLUB_OPENING_HEIGHT = 2.5;
const SCONCES = { southX: [-12, -8, -4, 4, 8, 12], eastZ: [-8, -4, 0, 4, 8], y: 2.1 };
/**
 * The side of a ceiling square. The hall's width and depth must be multiples of it, as their
 * quotients serve as counts of columns and rows.
 */
const COFFER = 2;
const GLASS_FOOT = 1.05;
const MULLION_GAP = 1.6;

const CHANDELIER_Y = HALL_CEILING_HEIGHT - 0.9;
/**
 * `r` is the radius of the widest ring; the upper rings and the halo scale with it.
 */
const CHANDELIERS = [
  { x: -2.85, z: -0.2, r: 0.95 },
  { x: 3.2, z: -0.2, r: 0.95 },
  { x: -9.5, z: -7, r: 0.85 },
  { x: 0.5, z: -7.2, r: 0.7 },
  { x: 9.4, z: -7.6, r: 0.6 },
  { x: -10.5, z: 6.8, r: 0.85 },
  { x: 10.3, z: 6.6, r: 0.85 },
  { x: -11.3, z: 0, r: 0.6 },
  { x: 10.6, z: -1.2, r: 0.6 },
];
/**
 * `share` is the part of the chandelier's radius, the two heights are measured from its centre,
 * and `turn` is in radians. With a radius of 0.95 the rings measure 0.95, 0.589 and 0.285. The
 * differing turns keep the drops of one tier from lining up with those of the next.
 */
const TIERS = [
  { share: 1, ringY: 0, dropY: -0.12, turn: 0 },
  { share: 0.62, ringY: 0.18, dropY: 0.05, turn: 0.2 },
  { share: 0.3, ringY: 0.34, dropY: 0.22, turn: 0.1 },
];
const DROPS_PER_TIER = 18;

const LEAF_WIDTH = ENTRANCE.width / 2;
/**
 * A little less than a whole leaf, so that a strip of each stays in view when the door is open.
 */
const LEAF_TRAVEL = 0.95 * LEAF_WIDTH;

/** What closes the hall round a walker: full walls, the ceiling with its lights, and the sliding exit. */
export function buildHallShell(glowTexture: Texture): HallShell {
  const b = new MeshBuilder(makeHallStyle()).shadowless();
  buildWalls(b);
  buildCeiling(b);
  glazeSalon(b);
  hangChandeliers(b, glowTexture);
  const leaves = buildExit(b.at({ x: ENTRANCE.faceX, z: 0 }, FACING.right));
  // Merging has to wait until everything is built. The leaves are made as moving parts, as setDoor
  // still shifts them afterwards.
  b.merge();
  b.group.visible = false;

  function setDoor(open: number): void {
    // Shut, a leaf's centre is half a leaf from the middle, so the two meet there. Fully open it
    // is 0.5 + 0.95 = 1.45 leaf widths away, which leaves the inner edge at 0.95. Values outside 0
    // to 1 are clamped, so a leaf can't cross the middle or slide too far.
    const fromCentre = LEAF_WIDTH / 2 + LEAF_TRAVEL * clamp(open, 0, 1);
    for (const { group, side } of leaves) group.position.x = side * fromCentre;
  }
  // Both leaves are created at x 0, one inside the other, and need this first call to take their
  // shut places.
  setDoor(0);
  return { group: b.group, setDoor };
}

function buildWalls(b: HallBuilder): void {
  const thickness = SHELL_WALL_THICKNESS;
  // Walls run along their centre lines, so the ends go half a thickness further to close the
  // corners.
  const [outerX, outerZ] = [WALL_X + thickness / 2, WALL_Z + thickness / 2];
  // Whatever the base, the wall ends at the ceiling, because its height is what remains above the
  // base.
  function upperWall(segment: Segment, base: number, material = b.mats.get(BURGUNDY)): void {
    b.wall(material, segment, { base, height: HALL_CEILING_HEIGHT - base, thickness });
  }

  // These two walls begin at ROOM_WALL_HEIGHT, while the south and east walls below are built up
  // from the floor in panel, rail and upper wall.
  upperWall([-outerX, -WALL_Z, outerX, -WALL_Z], ROOM_WALL_HEIGHT);
  upperWall([-WALL_X, -outerZ, -WALL_X, outerZ], ROOM_WALL_HEIGHT);
  // The sun reaches neither of these walls from within, and would only glint on the rail's upper edge.
  const shaded = b.mats.get(BURGUNDY, { e: BURGUNDY, ei: 0.6 });
  const railing = b.mats.get("#1f1408", { e: HALL_PALETTE.brass, ei: 0.3, rough: 1 });
  const east: Segment = [WALL_X, -outerZ, WALL_X, outerZ];
  for (const segment of [...southWalls(thickness / 2), east]) {
    b.wall(b.mats.get(PANEL, { e: PANEL, ei: 0.3 }), segment, { height: PANEL_HEIGHT, thickness });
    // The rail starts 5 mm below the panel's top so that no gap shows, and its extra thickness
    // lets it stand out 3 cm on either side.
    b.wall(railing, segment, { base: PANEL_HEIGHT - 0.005, height: 0.05, thickness: thickness + 0.06 });
    upperWall(segment, PANEL_HEIGHT, shaded);
  }
  const { x, width } = CLUB_DOOR;
  // Over the club door there is wall from 2.5 upwards only, which leaves the opening free to walk
  // through.
  upperWall([x - width / 2, WALL_Z, x + width / 2, WALL_Z], CLUB_OPENING_HEIGHT, shaded);

  const sconces = [
    ...SCONCES.southX.map((x) => b.at({ x, z: HALL_BOUNDS.z1 }, FACING.back)),
    ...SCONCES.eastZ.map((z) => b.at({ x: HALL_BOUNDS.x1, z }, FACING.left)),
  ];
  for (const place of sconces) sconce(place, warmLamp(b, 2.6), SCONCES.y);
  for (const side of [-1, 1]) {
    b.box(goldLight(b, 1.6), [HALL_WIDTH, 0.05, 0.05], [0, 4.08, side * (HALL_BOUNDS.z1 - 0.05)]);
    b.box(goldLight(b, 1.6), [0.05, 0.05, HALL_DEPTH], [side * (HALL_BOUNDS.x1 - 0.05), 4.08, 0]);
  }
}

function buildCeiling(b: HallBuilder): void {
  const plaster = b.mats.get("#140b0d", { e: "#0c0506", ei: 1 });
  b.boxAt(plaster, [HALL_WIDTH + 0.4, 0.02, HALL_DEPTH + 0.4], [0, HALL_CEILING_HEIGHT + 0.01, 0]);

  const [columns, rows] = [HALL_WIDTH / COFFER, HALL_DEPTH / COFFER];
  // Positions a coffer apart and centred on the hall. For a width of 12 there would be six
  // columns: five beams at -4, -2, 0, 2 and 4, and lamps between them at -5, -3, -1, 1, 3 and 5.
  const coffers = (count: number) => spread(count, COFFER * (count - 1));
  const [beam, beamY] = [b.mats.get("#3d2b14"), HALL_CEILING_HEIGHT - 0.05];
  for (const x of coffers(columns - 1)) b.box(beam, [0.06, 0.1, HALL_DEPTH], [x, beamY, 0]);
  for (const z of coffers(rows - 1)) b.box(beam, [HALL_WIDTH, 0.1, 0.06], [0, beamY, z]);

  const lamps = coffers(columns).flatMap((x) =>
    coffers(rows).map((z) => new Matrix4().makeTranslation(x, HALL_CEILING_HEIGHT - 0.01, z)),
  );
  b.instances(b.mats.own("#fff4d6", "#FFD58A", 2.2), new CylinderGeometry(0.07, 0.07, 0.02, 10), lamps);
}

function glazeSalon(b: HallBuilder): void {
  const glass = glassMaterial("#e8e4f0", 0.08);
  // The glass stands on GLASS_FOOT and reaches up to the beam; the panel is placed by its centre,
  // hence the half height below.
  const height = DOOR_BEAM_HEIGHT - GLASS_FOOT;
  for (const segment of SALON_RAILS) {
    const [pane, length] = [b.along(segment), segmentLength(segment)];
    pane.panel(glass, length, height, [0, GLASS_FOOT + height / 2, 0]);
    pane.box(b.mats.get(WALL_COLOR), [length, 0.16, 0.12], [0, DOOR_BEAM_HEIGHT, 0]);
    // Rounding up keeps the gaps at or below MULLION_GAP, and the extra one puts a post at both
    // ends. A length of 4 gives 3 gaps and 4 posts, about 1.33 apart.
    for (const x of spread(Math.ceil(length / MULLION_GAP) + 1, length)) {
      // Down to the handrail, which carries them.
      pane.boxAt(b.mats.brass, [0.05, DOOR_BEAM_HEIGHT - RAIL_HEIGHT, 0.07], [x, RAIL_HEIGHT, 0]);
    }
  }
  const gate = b.at({ x: HIGH_LIMIT_DOOR.x, z: HIGH_LIMIT_FRONT_Z });
  gate.box(b.mats.get(WALL_COLOR), [1.7, 0.16, 0.12], [0, DOOR_BEAM_HEIGHT, 0]);
  gate.box(goldLight(b, 1.6), [1.3, 0.04, 0.06], [0, DOOR_BEAM_HEIGHT - 0.1, 0]);
}

function hangChandeliers(b: HallBuilder, map: Texture): void {
  // One material serves all halos. It adds its light to what is behind and writes no depth, so a
  // halo doesn't cut out things drawn after it.
  const haze = new SpriteMaterial({
    map,
    color: "#FFC56E",
    opacity: 0.18,
    blending: AdditiveBlending,
    depthWrite: false,
  });
  // Gathered over all chandeliers for a single instanced mesh: 9 chandeliers × 3 tiers × 18 drops
  // make 486.
  const drops: Matrix4[] = [];
  for (const { x, z, r } of CHANDELIERS) {
    const lamp = b.at({ x, z }, 0, CHANDELIER_Y);
    // The rod spans the distance from the chandelier's centre to the ceiling.
    lamp.cylinder(b.mats.brass, { r: 0.015, h: HALL_CEILING_HEIGHT - CHANDELIER_Y });
    lamp.ball(b.mats.get("#fff4d6", { e: "#FFC56E", ei: 1.6 }), 0.13, [0, -0.06, 0]);
    const halo = placed(new Sprite(haze), 0, -0.05, 0);
    halo.scale.setScalar(2.6 * r);
    lamp.group.add(halo);

    for (const { share, ringY, dropY, turn } of TIERS) {
      const radius = share * r;
      lamp.ring(b.mats.brass, radius, 0.02, [0, ringY, 0]);
      // Two crossed bars as long as the ring is wide join it to the middle.
      lamp.box(b.mats.brass, [2 * radius, 0.012, 0.012], [0, ringY, 0]);
      lamp.box(b.mats.brass, [0.012, 0.012, 2 * radius], [0, ringY, 0]);
      for (let drop = 0; drop < DROPS_PER_TIER; drop++) {
        const angle = turn + (2 * Math.PI * drop) / DROPS_PER_TIER;
        // The instances hang on the hall's builder and not on `lamp`, so the chandelier's own
        // position has to be added here.
        drops.push(
          new Matrix4().makeTranslation(
            x + radius * Math.cos(angle),
            CHANDELIER_Y + dropY,
            z + radius * Math.sin(angle),
          ),
        );
      }
    }
  }
  b.instances(b.mats.own("#fff7e6", "#FFD58A", 0.7), new OctahedronGeometry(0.05).scale(1, 1.8, 1), drops);
}

/** Returns the leaves, which slide into the wall. */
function buildExit(b: HallBuilder): { group: Group; side: number }[] {
  const { width, height } = ENTRANCE;
  // An unlit dark pane behind the leaves, at -0.14 against their -0.06, stands for the darkness
  // outside when they part.
  b.panel(new MeshBasicMaterial({ color: "#07040a" }), width, height, [0, height / 2, -0.14]);
  b.box(b.mats.brass, [width + 0.28, 0.15, 0.16], [0, 2.275, 0]);
  b.box(b.mats.lacquer, [0.79, 0.275, 0.16], [-1.4, 1.9, 0.06]);
  b.panel(unlit(makeExitSignTexture()), 0.75, 0.235, [-1.4, 1.9, 0.15]);

  return [-1, 1].map((side) => {
    b.boxAt(b.mats.brass, [0.15, height, 0.16], [side * 0.815, 0, 0]);
    const leaf = b.moving([0, 0, -0.06]);
    // The edge that meets the other leaf: for the leaf at side 1 it is the negative half width.
    // Handle and light strip are placed from it, which mirrors them without a second set of
    // numbers.
    const innerEdge = (-side * LEAF_WIDTH) / 2;
    leaf.boxAt(b.mats.get("#4a2a18"), [LEAF_WIDTH, height, 0.06]);
    leaf.box(b.mats.brass, [0.035, 0.4, 0.05], [innerEdge + side * 0.11, 1.1, 0.055]);
    leaf.box(
      b.mats.get("#14532d", { e: "#4ADE80", ei: 1.8 }),
      [0.02, 1.9, 0.02],
      [innerEdge + side * 0.02, 1.1, 0.03],
    );
    return { group: leaf.group, side };
  });
}

function makeExitSignTexture(): CanvasTexture {
  // 512 by 160 is close to the shape of the 0.75 by 0.235 panel that shows it, so the letters
  // aren't stretched.
  return makePaintedTexture(512, 160, (context, width, height) => {
    Object.assign(context, { fillStyle: "#04140a", strokeStyle: "#4ADE80", lineWidth: 10 });
    context.fillRect(0, 0, width, height);
    context.strokeRect(8, 8, width - 16, height - 16);
    Object.assign(context, { fillStyle: "#86EFAC", font: fontSpec(800, 92, FONT_DISPLAY) });
    centreText(context);
    context.fillText("EXIT ▸", width / 2, 86);
  });
}
