import type { Group, Material } from "three";
import { clamp } from "#model/values/clamp";
import { clubMaterial } from "../../materials/clubMaterial";
import { CLUB_DOOR, CLUB_WALL_THICKNESS } from "../../plan/clubLayout";
import { FACING } from "../../plan/floorPoint";
import type { ClubBuilder } from "./clubMaterials";
import { doorLeatherTexture } from "./clubTextures";

const LEAF = { width: 0.83, height: 2.39, thickness: 0.07, swing: 1.55 };
const FRAME = { width: 0.12, depth: CLUB_WALL_THICKNESS + 0.08 };

/** The padded double door, with its frame and the sign that faces the hall. */
export class ClubDoor {
  readonly #west: Group;
  readonly #east: Group;

  constructor(room: ClubBuilder) {
    const { brass, clubSign } = room.mats;
    const { width, height } = CLUB_DOOR;
    const doorway = room.at(CLUB_DOOR);
    const leather = clubMaterial("#ffffff", { map: doorLeatherTexture(), rough: 0.55 });
    this.#west = buildLeaf(doorway, leather, -1);
    this.#east = buildLeaf(doorway, leather, 1);

    // A little into the opening, so that no face lies in the plane of the wall's end.
    const jambX = (width + FRAME.width) / 2 - 0.01;
    for (const side of [-1, 1])
      doorway.box(brass, [FRAME.width, LEAF.height, FRAME.depth], [jambX * side, LEAF.height / 2, 0]);
    doorway.box(brass, [2 * jambX + FRAME.width, FRAME.width, FRAME.depth], [0, height, 0]);
    doorway.box(brass, [width, 0.02, FRAME.depth], [0, 0, 0]);
    doorway
      .at({ x: 0, z: -CLUB_WALL_THICKNESS / 2 - 0.02 }, FACING.back)
      .panel(clubSign, 2.6, 0.81, [0, 3.05, 0]);
  }

  /** From 0, shut, to 1. Both leaves swing into the club. */
  set(open: number): void {
    const angle = clamp(open, 0, 1) * LEAF.swing;
    this.#west.rotation.y = -angle;
    this.#east.rotation.y = angle;
  }
}

/** Its origin is its hinge. */
function buildLeaf(doorway: ClubBuilder, leather: Material, side: number): Group {
  const { brass, steadyPink } = doorway.mats;
  const { width, height, thickness } = LEAF;
  const reach = CLUB_DOOR.width / 2;
  const leaf = doorway.at({ x: reach * side, z: 0 });
  const inward = (distance: number) => -side * distance;
  leaf.box(leather, [width, height, thickness], [inward(width / 2), height / 2, 0]);
  // Closes the gap between the leaves, behind which nothing is drawn while they are shut.
  leaf.box(brass, [reach - width, height, thickness], [inward((reach + width) / 2), height / 2, 0]);
  leaf.box(brass, [0.1, 0.32, thickness + 0.02], [inward(width - 0.14), 1.1, 0]);
  leaf.box(brass, [0.25, 0.25, thickness + 0.01], [inward(width / 2), 1.6, 0]).rotateZ(Math.PI / 4);
  leaf.box(steadyPink, [0.19, 0.19, thickness + 0.02], [inward(width / 2), 1.6, 0]).rotateZ(Math.PI / 4);
  return leaf.group;
}
