/*
 * Builds meshes and sets their place in one expression: `placed` returns the very object it was
 * given, so `meshAt` can pass its new mesh straight on.
 */
import { type BufferGeometry, CylinderGeometry, type Material, Mesh, type Object3D } from "three";

export function placed<Placed extends Object3D>(object: Placed, x: number, y: number, z: number): Placed {
  object.position.set(x, y, z);
  return object;
}

export function meshAt<Shape extends BufferGeometry, Surface extends Material | Material[]>(
  geometry: Shape,
  material: Surface,
  x = 0,
  y = 0,
  z = 0,
): Mesh<Shape, Surface> {
  return placed(new Mesh(geometry, material), x, y, z);
}

/** Lies along z, with `farRadius` at its −z end. */
export function cylinderZ(
  farRadius: number,
  nearRadius: number,
  length: number,
  segments = 6,
): CylinderGeometry {
  // The turn takes the cylinder's top from +y to +z, so the top radius is the near one.
  return new CylinderGeometry(nearRadius, farRadius, length, segments).rotateX(Math.PI / 2);
}
