import {
  MathUtils,
  PerspectiveCamera,
  type Quaternion,
  Vector2,
  type Vector2Like,
  Vector3,
  type Vector3Like,
} from "three";
import { damp, lerp, smoothstep } from "../../kit/math";
import type { Walker } from "../../kit/walk/Walker";

/** What a seat wants to be seen from. `fov` is in degrees. */
export interface SeatShot {
  eye: Vector3Like;
  look: Vector3Like;
  fov: number;
}

const SEAT_RATE = 5;
const LEAN_RATE = 3;
/** Shares of the distance to what is looked at. */
const LEAN = { aside: 0.1, up: 0.06 };
const FIRST_LOOK_AHEAD = 1.5;
/** The shape for which the close-ups are framed. */
const SEAT_ASPECT = 16 / 9;
const MAX_SEAT_FOV = 110;
const STAND_UP_S = 0.45;
const CENTRE = { x: 0, y: 0 };

/** The user's eyes: on the walker's head, eased to a seat's close-up, and gliding back from there. */
export class WalkCamera {
  readonly camera = new PerspectiveCamera(68, 16 / 9, 0.05, 260);

  readonly #seat = { eye: new Vector3(), look: new Vector3(), fov: 50 };
  readonly #lean = new Vector2();
  readonly #offset = new Vector3();
  #glide: { position: Vector3; quaternion: Quaternion; fov: number; progress: number } | null = null;

  /** The close-up starts from where the camera stands now. */
  sitDown(): void {
    const { camera } = this;
    const seat = this.#seat;
    seat.eye.copy(camera.position);
    camera.getWorldDirection(seat.look).multiplyScalar(FIRST_LOOK_AHEAD).add(seat.eye);
    seat.fov = camera.fov;
    this.#lean.set(0, 0);
    this.#glide = null;
  }

  standUp(): void {
    const { position, quaternion, fov } = this.camera;
    this.#glide = { position: position.clone(), quaternion: quaternion.clone(), fov, progress: 0 };
  }

  /** A new walk must not begin with the end of the last one's glide. */
  reset(): void {
    this.#glide = null;
  }

  followWalker(walker: Pick<Walker, "apply" | "fov">, dt: number, aspect: number): void {
    const { camera } = this;
    const glide = this.#glide;
    walker.apply(camera);
    camera.fov = walker.fov;
    if (glide) {
      glide.progress += dt / STAND_UP_S;
      const seatShare = 1 - smoothstep(glide.progress);
      camera.position.lerp(glide.position, seatShare);
      camera.quaternion.slerp(glide.quaternion, seatShare);
      camera.fov = lerp(camera.fov, glide.fov, seatShare);
      if (glide.progress >= 1) this.#glide = null;
    }
    this.#finish(aspect);
  }

  /** Leans toward `pointer`, which runs from −1 to 1 and is null until it has been over the picture. */
  followSeat(shot: SeatShot, pointer: Vector2Like | null, dt: number, aspect: number): void {
    const { camera } = this;
    const seat = this.#seat;
    const share = damp(0, 1, SEAT_RATE, dt);
    seat.eye.lerp(shot.eye, share);
    seat.look.lerp(shot.look, share);
    seat.fov = lerp(seat.fov, widenedFov(shot.fov, aspect), share);
    const lean = this.#lean.lerp(pointer ?? CENTRE, damp(0, 1, LEAN_RATE, dt));

    camera.position.copy(seat.eye);
    camera.lookAt(seat.look);
    const offset = this.#offset.set(lean.x * LEAN.aside, lean.y * LEAN.up, 0);
    offset.applyQuaternion(camera.quaternion).multiplyScalar(seat.eye.distanceTo(seat.look));
    camera.lookAt(offset.add(seat.look));
    camera.fov = seat.fov;
    this.#finish(aspect);
  }

  #finish(aspect: number): void {
    this.camera.aspect = aspect;
    this.camera.updateProjectionMatrix();
    this.camera.updateMatrixWorld();
  }
}

/** A narrower picture sees as far to the sides, where the outer chips and screens are. */
function widenedFov(fov: number, aspect: number): number {
  const halfHeight = Math.tan(MathUtils.degToRad(fov / 2)) * Math.max(1, SEAT_ASPECT / aspect);
  return Math.min(MAX_SEAT_FOV, 2 * MathUtils.radToDeg(Math.atan(halfHeight)));
}
