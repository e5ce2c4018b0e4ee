/*
 * Shorthands for building a three.js scene: shapes are made here, then wrapped in a mesh,
 * positioned relative to a parent and attached to it. Geometry and material are used as given, so
 * one of each can serve several meshes. Angles are in radians.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  CylinderGeometry,
  Group,
  type Material,
  Mesh,
  type Object3D,
  SphereGeometry,
  type Vector3Tuple,
} from "three";

export interface Placement {
  turn?: Vector3Tuple;
  scale?: Vector3Tuple;
  /** True unless given. */
  castShadow?: boolean;
}

/** Lays what faces +z on its back. */
export const FACE_UP: Vector3Tuple = [-Math.PI / 2, 0, 0];
/** Left and right. */
export const SIDES = [-1, 1] as const;

export function placeMesh<Look extends Material>(
  parent: Object3D,
  geometry: BufferGeometry,
  material: Look,
  at: Vector3Tuple,
  { turn, scale, castShadow = true }: Placement = {},
): Mesh<BufferGeometry, Look> {
  const mesh = Object.assign(new Mesh(geometry, material), { castShadow, receiveShadow: true });
  // three makes position, rotation and scale read-only properties, so they are set in place rather
  // than assigned.
  mesh.position.set(...at);
  if (turn) mesh.rotation.set(...turn);
  if (scale) mesh.scale.set(...scale);
  parent.add(mesh);
  return mesh;
}

export function placeGroup(parent: Object3D, at: Vector3Tuple = [0, 0, 0], yaw = 0): Group {
  const group = new Group();
  group.position.set(...at);
  group.rotation.y = yaw;
  parent.add(group);
  return group;
}

export function box(width: number, height: number, depth: number): BoxGeometry {
  return new BoxGeometry(width, height, depth);
}

export function cylinder(radius: number, height: number, bottomRadius = radius): CylinderGeometry {
  // The top radius alone decides the number of sides, so a cone with top 0.1 and bottom 0.5 gets
  // 10.
  return new CylinderGeometry(radius, bottomRadius, height, radius > 0.15 ? 28 : 10);
}

export function ball(radius: number): SphereGeometry {
  return radius > 0.15 ? new SphereGeometry(radius, 28, 20) : new SphereGeometry(radius, 14, 10);
}

/** The upper half of a ball. */
export function dome(radius: number): SphereGeometry {
  // The polar angle runs from the top to the equator, so the underside is open.
  return new SphereGeometry(radius, 20, 8, 0, 2 * Math.PI, 0, Math.PI / 2);
}
