import { type Camera, Vector3, type Vector3Like } from "three";

/** A label nearer than this would fly across the picture. */
const MIN_AHEAD = 0.3;

const offset = new Vector3();
const forward = new Vector3();

/** Whether a point lies ahead of a first-person camera, and no farther from it than `distance`. */
export function inView(camera: Camera, point: Vector3Like, distance: number): boolean {
  offset.subVectors(point, camera.getWorldPosition(offset));
  return offset.length() <= distance && offset.dot(camera.getWorldDirection(forward)) > MIN_AHEAD;
}
