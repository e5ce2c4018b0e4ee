import {
  CatmullRomCurve3,
  CircleGeometry,
  CylinderGeometry,
  type Group,
  type Material,
  MeshLambertMaterial,
  TubeGeometry,
  Vector3,
} from "three";
import { paintFelt } from "../paintings/pictures";
import { makePokerTexture } from "../paintings/pokerTexture";
import { box, cylinder, FACE_UP, placeMesh, SIDES } from "../placeMesh";
import { CARD_SHOE, FELT_RX, FELT_RZ, RAIL_RX, RAIL_RZ, RAIL_TUBE, TABLE_HEIGHT } from "./layout";
import { lit, type RoomMaterials } from "./roomMaterials";

const OVAL_SEGMENTS = 96;

/** The legs stand in the room; all else belongs to `top`, which shakes. */
export function buildTable(room: Group, top: Group, materials: RoomMaterials, inlay: Material): void {
  const { wood, darkWood, brass } = materials;
  for (const side of SIDES) {
    placeMesh(room, cylinder(0.3, 0.7, 0.42), darkWood, [side * 1.5, 0.35, 0]);
    placeMesh(room, cylinder(0.5, 0.07, 0.58), brass, [side * 1.5, 0.035, 0]);
  }

  const above = (height: number) => TABLE_HEIGHT + height;
  placeMesh(top, ovalSlab(3.05, 1.72, 0.26), wood, [0, above(-0.17), 0]);
  placeMesh(top, ovalSlab(RAIL_RX, RAIL_RZ, 0.05), lit({ color: "#4a2814", roughness: 0.3 }), [
    0,
    above(-0.02),
    0,
  ]);
  const padding = lit({ color: "#1a1210", roughness: 0.6 });
  placeMesh(top, ovalTube(RAIL_RX, RAIL_RZ, RAIL_TUBE), padding, [0, above(0.07), 0], {
    scale: [1, 0.72, 1],
  });
  // Matte: any sheen under the lamp bleaches the cloth to mint.
  const felt = new MeshLambertMaterial({ map: makePokerTexture(1024, 528, paintFelt), color: "#b4b4b4" });
  placeMesh(top, new CircleGeometry(1, OVAL_SEGMENTS), felt, [0, above(0.006), 0], {
    turn: FACE_UP,
    scale: [FELT_RX, FELT_RZ, 1],
    castShadow: false,
  });
  placeMesh(top, ovalTube(FELT_RX + 0.02, FELT_RZ + 0.02, 0.016), inlay, [0, above(0.012), 0]);

  // The dealer's chip rack, card shoe and discard holder.
  const { x, z } = CARD_SHOE;
  const dullBrass = lit({ color: "#7a6436", metalness: 0.6 });
  placeMesh(top, box(0.92, 0.07, 0.34), darkWood, [0, above(0.03), -1.12]);
  placeMesh(top, box(0.26, 0.15, 0.36), darkWood, [x, above(0.075), z]);
  placeMesh(top, box(0.28, 0.015, 0.38), dullBrass, [x, above(0.157), z]);
  placeMesh(top, box(0.26, 0.06, 0.36), darkWood, [-x, above(0.03), z]);
}

function ovalSlab(halfX: number, halfZ: number, thickness: number): CylinderGeometry {
  return new CylinderGeometry(1, 1, thickness, OVAL_SEGMENTS).scale(halfX, 1, halfZ);
}

function ovalTube(halfX: number, halfZ: number, radius: number): TubeGeometry {
  const points = Array.from({ length: OVAL_SEGMENTS }, (_, index) => {
    const angle = (index / OVAL_SEGMENTS) * 2 * Math.PI;
    return new Vector3(Math.cos(angle) * halfX, 0, Math.sin(angle) * halfZ);
  });
  return new TubeGeometry(new CatmullRomCurve3(points, true), OVAL_SEGMENTS, radius, 14, true);
}
