/*
 * Builds the oval poker table from stretched circles: a wooden body, a polished rim, a padded
 * rail, the felt with its metal inlay, and the dealer's boxes. Heights are given relative to
 * TABLE_HEIGHT through one small helper, and the half-axes come from the shared layout. The
 * inlay's material is passed in, which lets the caller animate its glow later.
 */
import {
  CatmullRomCurve3,
  CylinderGeometry,
  type Material,
  MeshLambertMaterial,
  TubeGeometry,
  Vector3,
} from "three";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { paintFelt } from "../paintings/pictures";
import { CARD_SHOE, FELT_RX, FELT_RZ, RAIL_RX, RAIL_RZ, RAIL_TUBE, TABLE_HEIGHT } from "./layout";
import { lit, type PokerBuilder } from "./roomMaterials";

const OVAL_SEGMENTS = 96;

/** The legs stand in the room; all else belongs to `top`, which shakes. */
export function buildTable(room: PokerBuilder, top: PokerBuilder, inlay: Material): void {
  const { wood, darkWood, brass } = room.mats;
  for (const side of [-1, 1]) {
    room.cylinder(darkWood, { r: 0.3, foot: 0.42, h: 0.7 }, [side * 1.5, 0, 0]);
    room.cylinder(brass, { r: 0.5, foot: 0.58, h: 0.07 }, [side * 1.5, 0, 0]);
  }

  const above = (height: number) => TABLE_HEIGHT + height;
  top.mesh(wood, ovalSlab(3.05, 1.72, 0.26), [0, above(-0.17), 0]);
  // The upper face ends at 0.955, a millimetre under the felt at 0.956, so the two don't flicker
  // through each other.
  top.mesh(lit({ color: "#4a2814", roughness: 0.3 }), ovalSlab(RAIL_RX, RAIL_RZ, 0.05), [0, above(-0.02), 0]);
  const padding = lit({ color: "#1a1210", roughness: 0.6 });
  // Flattens the round tube to 72 percent of its height, about its own middle.
  top.mesh(padding, ovalTube(RAIL_RX, RAIL_RZ, RAIL_TUBE), [0, above(0.07), 0]).scale.set(1, 0.72, 1);
  // Matte: any sheen under the lamp bleaches the cloth to mint.
  const felt = new MeshLambertMaterial({ map: makePaintedTexture(1024, 528, paintFelt), color: "#b4b4b4" });
  // A unit disc, so that the scale below is directly the felt's half-axes.
  const surface = top.shadowless().disc(felt, 1, [0, above(0.006), 0], OVAL_SEGMENTS);
  surface.scale.set(FELT_RX, 1, FELT_RZ);
  top.mesh(inlay, ovalTube(FELT_RX + 0.02, FELT_RZ + 0.02, 0.016), [0, above(0.012), 0]);

  // The dealer's chip rack, card shoe and discard holder.
  const { x, z } = CARD_SHOE;
  const dullBrass = lit({ color: "#7a6436", metalness: 0.6 });
  top.box(darkWood, [0.92, 0.07, 0.34], [0, above(0.03), -1.12]);
  top.box(darkWood, [0.26, 0.15, 0.36], [x, above(0.075), z]);
  top.box(dullBrass, [0.28, 0.015, 0.38], [x, above(0.157), z]);
  top.box(darkWood, [0.26, 0.06, 0.36], [-x, above(0.03), z]);
}

function ovalSlab(halfX: number, halfZ: number, thickness: number): CylinderGeometry {
  return new CylinderGeometry(1, 1, thickness, OVAL_SEGMENTS).scale(halfX, 1, halfZ);
}

function ovalTube(halfX: number, halfZ: number, radius: number): TubeGeometry {
  // The points stop one step short of the full turn because the curve is closed; repeating the
  // first would put two control points in one place.
  const points = Array.from({ length: OVAL_SEGMENTS }, (_, index) => {
    const angle = (index / OVAL_SEGMENTS) * 2 * Math.PI;
    return new Vector3(Math.cos(angle) * halfX, 0, Math.sin(angle) * halfZ);
  });
  return new TubeGeometry(new CatmullRomCurve3(points, true), OVAL_SEGMENTS, radius, 14, true);
}
