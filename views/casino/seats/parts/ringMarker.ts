/*
 * Makes a translucent ring that faces up, its band covering the outer 22% of the radius.
 */
import { type ColorRepresentation, DoubleSide, Mesh, MeshBasicMaterial, RingGeometry } from "three";

/** Lies flat, to mark what is hovered or selected. */
export function ringMarker(
  radius: number,
  color: ColorRepresentation,
): Mesh<RingGeometry, MeshBasicMaterial> {
  // It writes no depth, so it can't hide transparent things drawn after it.
  return new Mesh(
    new RingGeometry(0.78 * radius, radius, 24).rotateX(-Math.PI / 2),
    new MeshBasicMaterial({
      color,
      transparent: true,
      opacity: 0.85,
      depthWrite: false,
      side: DoubleSide,
      forceSinglePass: true,
      toneMapped: false,
    }),
  );
}
