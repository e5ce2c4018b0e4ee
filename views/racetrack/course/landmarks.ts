/*
 * Adds the fixed props around the track to two shared batches: `solid` for surfaces that take the
 * light and `glow` for parts that shine by themselves. `addLandmarks` is the entry point, and each
 * helper only appends geometry to the batches it is handed, so nothing is returned and no helper
 * needs another to run first. Places come from the layout constants of the course, heights count
 * up from the ground at y = 0, and north is toward negative z.
 */
import { ConeGeometry, CylinderGeometry, IcosahedronGeometry, TorusGeometry, type Vector3Tuple } from "three";
import { lerp } from "../../kit/math";
import type { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { LOSSES_PADDOCK, PADDOCK_SIZE, TOTE_SIZE, TOTE_SPOT, WINNERS_CIRCLE, XF } from "./courseGeometry";
import { lit, PAINT, type Scenery } from "./scenery";

/**
 * Has a radius of 1, so the scale given at each use is the radius itself: 0.07 makes a bulb 0.14
 * across. It also serves as the bushes under the tote board.
 */
const BULB = new IcosahedronGeometry(1, 0);
const TOTE_BULBS = 26;
const WOOD = "#9A7248";

const TREES = [
  { x: 7, z: -1.6, size: 0.85 },
  { x: 9.6, z: -1.8, size: 1 },
  { x: 11.2, z: 0.8, size: 0.75 },
  { x: 8.4, z: 2.6, size: 0.7 },
  { x: -3.6, z: 2.6, size: 0.8 },
  { x: -10.4, z: 2, size: 0.75 },
  { x: -10.9, z: -0.9, size: 0.9 },
];

/** At the north end of the yard, with its door to the yard. */
const BARN = {
  x: LOSSES_PADDOCK.x,
  z: LOSSES_PADDOCK.z - PADDOCK_SIZE.z / 2 - 1.1,
  width: 3,
  depth: 2.2,
  height: 1.6,
};
/**
 * The barn's centre lies 1.1 beyond the paddock's north edge, and half its depth is 1.1 too, so
 * this wall stands exactly on the fence line. Change one of the two alone and a gap or an overlap
 * appears.
 */
const BARN_FRONT_Z = BARN.z + BARN.depth / 2;
/**
 * The bulb has a radius of 0.09, so at 0.15 its back stays 0.06 off the wall, clear of the door
 * panel, which juts out 0.04.
 */
export const BARN_LAMP: Vector3Tuple = [BARN.x, 1.45, BARN_FRONT_Z + 0.15];

export function addLandmarks(scenery: Scenery): void {
  addFinish(scenery);
  addToteFrame(scenery);
  addWinnersCircle(scenery);
  addBarn(scenery);
  addPaddockFence(scenery.solid);
  addTrees(scenery.solid);
}

function addFinish({ solid, glow }: Scenery): void {
  const postZ = -4.3;
  solid.rod(PAINT.white, { from: [XF, 0, postZ], to: [XF, 2.3, postZ], radius: 0.07, sides: 8 });
  // Slightly thicker than the post, so the red band wraps it instead of sharing its surface.
  solid.rod(PAINT.red, { from: [XF, 1.55, postZ], to: [XF, 1.9, postZ], radius: 0.08, sides: 8 });
  // A rod only 0.06 long is a disc that faces along z. Its lower edge, 2.6 - 0.3, meets the top of
  // the post at 2.3, and the red torus covers its rim; a torus faces along z by default, so it
  // needs no turn.
  glow.rod(lit(PAINT.white, 1), {
    from: [XF, 2.6, postZ - 0.03],
    to: [XF, 2.6, postZ + 0.03],
    radius: 0.3,
    sides: 20,
  });
  solid.add(PAINT.red, new TorusGeometry(0.3, 0.06, 6, 20), { at: [XF, 2.6, postZ] });

  const judgeZ = -9.7;
  solid.rod(PAINT.steel, { from: [XF, 0, judgeZ], to: [XF, 3, judgeZ], radius: 0.06 });
  solid.box(PAINT.white, [0.7, 0.5, 0.55], [XF, 3.25, judgeZ]);
  // Starts inside the box, whose front is at `judgeZ + 0.275`, so no gap shows, and dips by 0.06
  // on its way out. The flattened bulb that follows sits in its far end as a lens.
  solid.rod(PAINT.backing, {
    from: [XF, 3.26, judgeZ + 0.2],
    to: [XF, 3.2, judgeZ + 0.44],
    radius: 0.13,
    sides: 10,
  });
  glow.add(lit("#93C5FD", 2), BULB, { at: [XF, 3.2, judgeZ + 0.43], scale: [0.08, 0.08, 0.04] });
  glow.box(lit(PAINT.gold, 0.9), [0.8, 0.05, 0.65], [XF, 3.53, judgeZ]);
}

function addToteFrame({ solid, glow }: Scenery): void {
  const { x, z } = TOTE_SPOT;
  const { width, height, lift, depth } = TOTE_SIZE;
  // `TOTE_SPOT` marks the front plane, so the middle is half a depth behind it. The housing is
  // 0.06 thinner than `depth`, which keeps its faces 0.03 inside the two planes where the bulbs
  // sit.
  const middleZ = z - depth / 2;
  solid.box("#182033", [width + 0.36, height + 0.44, depth - 0.06], [x, lift + height / 2, middleZ]);
  for (const side of [-1, 1]) {
    solid.box(PAINT.steel, [0.2, lift, 0.16], [x + side * width * 0.34, lift / 2, middleZ]);
  }
  for (let bulb = 0; bulb < TOTE_BULBS; bulb++) {
    // Dividing by one less than the count puts a bulb on both ends: bulb 0 at `-width / 2` and
    // bulb 25 at `width / 2`.
    const bulbX = x + lerp(-width / 2, width / 2, bulb / (TOTE_BULBS - 1));
    // The housing reaches 0.22 past the board above and below, so 0.11 is the middle of that
    // border.
    for (const y of [lift - 0.11, lift + height + 0.11]) {
      for (const bulbZ of [z, z - depth])
        glow.add(lit("#FDE68A", 1.05), BULB, { at: [bulbX, y, bulbZ], scale: [0.07, 0.07, 0.07] });
    }
  }
  solid.box(PAINT.steel, [width + 0.2, 0.12, 0.6], [x, 0.06, z + 0.5]);
  for (let bush = 0; bush < 18; bush++) {
    const at: Vector3Tuple = [x + lerp(-0.48, 0.48, bush / 17) * width, 0.18, z + 0.5];
    // Turning each bush by its index shows other facets of the same ball, so the row doesn't look
    // stamped.
    solid.add(PAINT.hedge, BULB, { at, turn: [bush, bush * 2, 0], scale: [0.28, 0.24, 0.26] });
  }
}

function addWinnersCircle({ solid, glow }: Scenery): void {
  const { x, z } = WINNERS_CIRCLE;
  // Less the tube's 0.15, this leaves an inner edge of 1.7, just where the ground disc ends.
  const hedgeRadius = 1.85;
  solid.add("#8F8468", new CylinderGeometry(1.7, 1.7, 0.04, 48), { at: [x, 0.02, z] });
  solid.add(PAINT.hedge, new TorusGeometry(hedgeRadius, 0.15, 6, 32), {
    at: [x, 0.1, z],
    turn: [Math.PI / 2, 0, 0],
  });
  for (let post = 0; post < 8; post++) {
    // The half step keeps posts off the axes: the first stands at 22.5°, the next at 67.5°.
    const angle = ((post + 0.5) / 8) * 2 * Math.PI;
    const [postX, postZ] = [x + Math.cos(angle) * hedgeRadius, z + Math.sin(angle) * hedgeRadius];
    solid.rod(PAINT.white, { from: [postX, 0, postZ], to: [postX, 0.6, postZ], radius: 0.045 });
    glow.add(lit(PAINT.gold, 1.25), BULB, { at: [postX, 0.66, postZ], scale: [0.1, 0.1, 0.1] });
  }
}

function addBarn({ solid, glow }: Scenery): void {
  const { x, z, width, depth, height } = BARN;
  const wall = "#8A2626";
  const ridge = 0.9;
  solid.box(wall, [width, height, depth], [x, height / 2, z]);
  // A prism of three sides, which is 1.5 high and √3 wide.
  const gable = new CylinderGeometry(1, 1, depth, 3).rotateX(-Math.PI / 2).translate(0, 0.5, 0);
  // The prism's base was moved to y = 0, so it rests on the walls at 1.6. The scale of 0.9 / 1.5 =
  // 0.6 puts its peak at 2.5, and 3 / √3 stretches it to the barn's width.
  solid.add(wall, gable, { at: [x, height, z], scale: [width / Math.sqrt(3), ridge / 1.5, 1] });
  const pitch = Math.atan2(ridge, width / 2);
  for (const side of [-1, 1]) {
    // A slab of roof is centred on its slope, then pushed out by 0.1. With the extra 0.26 of
    // length, the two slabs still meet at the ridge and overhang the walls by about 0.2.
    const at: Vector3Tuple = [x + side * (width / 4 + 0.1), height + ridge / 2, z];
    solid.box("#3F4657", [Math.hypot(ridge, width / 2) + 0.26, 0.08, depth + 0.3], at, [0, 0, -side * pitch]);
    solid.box(PAINT.white, [0.08, height, 0.08], [x + (side * width) / 2, height / 2, BARN_FRONT_Z]);
  }
  solid.box(PAINT.white, [1.26, 1.23, 0.04], [x, 0.615, BARN_FRONT_Z]);
  // Thicker than the white panel behind it, so it stands out in front, and smaller, so 0.08 of
  // white is left as a frame at the sides and the top.
  solid.box("#170B0B", [1.1, 1.15, 0.08], [x, 0.575, BARN_FRONT_Z]);
  glow.add(lit("#EF4444", 4), BULB, { at: BARN_LAMP, scale: [0.09, 0.09, 0.09] });
  glow.box(lit("#EF4444", 1.2), [0.7, 0.18, 0.06], [x, 1.85, BARN_FRONT_Z]);
}

/** Leaves the barn's door free, and an opening toward the track. */
function addPaddockFence(solid: VertexColorBatch): void {
  const { x, z } = LOSSES_PADDOCK;
  const [west, east] = [x - PADDOCK_SIZE.x / 2, x + PADDOCK_SIZE.x / 2];
  const [north, south] = [z - PADDOCK_SIZE.z / 2, z + PADDOCK_SIZE.z / 2];
  // Neither run crosses the north edge, where the barn stands. The west side is left open for 1.6
  // around the middle.
  addFence(solid, [
    [west, north],
    [west, z - 0.8],
  ]);
  addFence(solid, [
    [east, north],
    [east, south],
    [west, south],
    [west, z + 0.8],
  ]);
}

/**
 * Puts a post on each corner and joins it by two rails to the corner before. The run stays open:
 * to close it, a caller would have to repeat the first corner at the end.
 */
function addFence(solid: VertexColorBatch, corners: [x: number, z: number][]): void {
  for (const [index, [toX, toZ]] of corners.entries()) {
    solid.box(WOOD, [0.1, 0.72, 0.1], [toX, 0.36, toZ]);
    const previous = corners[index - 1];
    if (!previous) continue;
    const [fromX, fromZ] = previous;
    for (const y of [0.3, 0.58])
      solid.rod(WOOD, { from: [fromX, y, fromZ], to: [toX, y, toZ], radius: 0.035, sides: 4 });
    // Posts stand about one unit apart: a side of 3.4 gets 3 spans and so 2 posts between its
    // corners. The loop leaves out both ends, which have their corner posts, and a side shorter
    // than 1.5 gets none.
    const spans = Math.round(Math.hypot(toX - fromX, toZ - fromZ));
    for (let post = 1; post < spans; post++) {
      solid.box(
        WOOD,
        [0.08, 0.66, 0.08],
        [lerp(fromX, toX, post / spans), 0.33, lerp(fromZ, toZ, post / spans)],
      );
    }
  }
}

function addTrees(solid: VertexColorBatch): void {
  for (const { x, z, size } of TREES) {
    const scale: Vector3Tuple = [size, size, size];
    solid.rod("#5B3D26", { from: [x, 0, z], to: [x, 0.6 * size, z], radius: 0.1 * size });
    // A cone is placed by its middle, so for size 1 this one spans 0.4 to 1.5 and hides the top of
    // the trunk at 0.6, while the upper one starts at 1.07, inside it. The tree's own coordinates
    // serve as angles, to vary the facets.
    solid.add("#1D5C38", new ConeGeometry(0.66, 1.1, 7), { at: [x, 0.95 * size, z], turn: [0, x, 0], scale });
    solid.add("#287547", new ConeGeometry(0.47, 0.9, 7), { at: [x, 1.52 * size, z], turn: [0, z, 0], scale });
  }
}
