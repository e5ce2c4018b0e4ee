/*
 * Builds the DJ's riser, the desk on it, and a speaker and a turntable on either side. The places
 * are nested: the desk stands in the DJ's turned frame, and the speakers and turntables in the
 * desk's, so a change to the DJ's place or yaw carries them all along. The riser alone is set in
 * room coordinates.
 */
import type { Group } from "three";
import { clubMaterial } from "../../materials/clubMaterial";
import { CLUB_DJ, CLUB_DJ_RISER } from "../../plan/clubLayout";
import type { ClubBuilder } from "./clubMaterials";
import { speakerTexture } from "./clubTextures";

const DESK = { width: 1.5, height: 0.58, depth: 0.55, ahead: 0.55 };
const SPEAKER = { width: 0.5, height: 1, depth: 0.42, aside: 1.08 };
const EDGE = 0.025;

/** Returns the two platters, to be turned. */
export function buildDjBooth(room: ClubBuilder): Group[] {
  const { brass, chrome, lacquer, steel, darkWood, steadyPink, pulse } = room.mats;
  const { x0, x1, z0, z1, h } = CLUB_DJ_RISER;
  room.block(darkWood, CLUB_DJ_RISER, 0, h);
  room.block(brass, { x0, x1, z0: z0 - EDGE, z1: z0 + EDGE }, h - 0.035, h + 0.015);
  room.block(brass, { x0: x1 - EDGE, x1: x1 + EDGE, z0: z0 - EDGE, z1 }, h - 0.035, h + 0.015);

  const desk = room.at(CLUB_DJ, CLUB_DJ.yaw, h).at({ x: 0, z: DESK.ahead });
  const { width, height, depth } = DESK;
  desk.box(lacquer, [width, height, depth], [0, height / 2, 0]);
  desk.box(pulse.boothFront, [width - 0.2, 0.26, 0.02], [0, height / 2, depth / 2]);
  desk.box(steel, [0.2, 0.05, 0.34], [0, height + 0.025, 0]);

  const cones = clubMaterial("#ffffff", { map: speakerTexture() });
  return [-1, 1].map((side) => {
    // Raised by half its height, because its boxes are centred on its origin. Its foot is then
    // level with the desk's.
    const speaker = desk.at({ x: SPEAKER.aside * side, z: 0 }, 0, SPEAKER.height / 2);
    speaker.box(lacquer, [SPEAKER.width, SPEAKER.height, SPEAKER.depth], [0, 0, 0]);
    speaker.box(cones, [SPEAKER.width - 0.04, SPEAKER.height - 0.04, 0.02], [0, 0, SPEAKER.depth / 2]);

    const turntable = desk.at({ x: 0.38 * side, z: 0 }, 0, height);
    turntable.box(chrome, [0.46, 0.04, 0.44], [0, 0.02, 0]);
    // At 0.04 it rests on the turntable's upper face.
    const platter = turntable.moving([0, 0.04, 0]);
    platter.cylinder(lacquer, { r: 0.19, h: 0.02, sides: 20 });
    // Off the centre, so that the turning can be seen on an otherwise round platter.
    platter.box(steadyPink, [0.11, 0.01, 0.03], [0.11, 0.023, 0]);
    return platter.group;
  });
}
