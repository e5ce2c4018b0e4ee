/*
 * Finds where a bullet lands. solidsOf gathers the meshes that can stop it, a raycast picks the
 * nearest, and the struck face's normal is turned into world space. World matrices must be up to
 * date.
 */
import {
  AdditiveBlending,
  InstancedMesh,
  type Material,
  Matrix4,
  Mesh,
  type Object3D,
  type Ray,
  Raycaster,
  type Vector3,
} from "three";
import { FIGURE_NAME } from "../../kit/crew/figureParts";

export interface SurfaceHit {
  point: Vector3;
  /** Towards the shooter's side. */
  normal: Vector3;
  distance: number;
}

export const SHOT_RANGE = 40;

/** The first solid surface on the bullet's way. It passes through people, glass and light. */
export function shotHit(hall: Object3D, { origin, direction }: Ray): SurfaceHit | null {
  // The list is already flat, so the raycast needn't go down into children.
  const [hit] = new Raycaster(origin, direction, 0, SHOT_RANGE).intersectObjects(solidsOf(hall), false);
  if (!hit?.face) return null;
  const { object, instanceId, point, distance } = hit;
  const toWorld = new Matrix4();
  // An instance has its own matrix, which applies before the mesh's.
  if (object instanceof InstancedMesh && instanceId !== undefined) object.getMatrixAt(instanceId, toWorld);
  const normal = hit.face.normal.clone().transformDirection(toWorld.premultiply(object.matrixWorld));
  return { point, distance, normal: normal.dot(direction) > 0 ? normal.negate() : normal };
}

function solidsOf(object: Object3D): Object3D[] {
  // Leaves out everything below a hidden object or a figure as well.
  if (!object.visible || object.name === FIGURE_NAME) return [];
  const solids = object.children.flatMap(solidsOf);
  // The first of several materials speaks for the whole mesh.
  if (object instanceof Mesh && stopsBullets([object.material].flat()[0])) solids.push(object);
  return solids;
}

function stopsBullets({ depthWrite, blending, transparent, opacity }: Material): boolean {
  return depthWrite && blending !== AdditiveBlending && !(transparent && opacity < 0.25);
}
