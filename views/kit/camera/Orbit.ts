import { type Box3, PerspectiveCamera } from "three";
import { clamp } from "#model/values/clamp";
import { damp, wrapAngle } from "../math";
import { attachGestures } from "../stage/attachGestures";
import type { CameraPose } from "./cameraShot";

/** A pose that the camera heads for, and how quickly: see `damp`. */
export interface OrbitShot extends CameraPose {
  rate: number;
}

/** The rate of a shot that is taken at once. */
export const CUT = Number.POSITIVE_INFINITY;

/** What is added to the eased pose in one frame: radians of sway, and metres of shake. */
interface OrbitWobble {
  yaw: number;
  pitch: number;
  x: number;
  y: number;
}

type Range = readonly [min: number, max: number];

export interface OrbitOptions {
  start: CameraPose;
  near: number;
  far: number;
  /** Of the camera, with the user's offset. */
  pitch: Range;
  userPitch: Range;
  userZoom: Range;
  userYaw?: Range;
  /** The camera never leaves it. */
  bounds?: Box3;
}

const STEADY: OrbitWobble = { yaw: 0, pitch: 0, x: 0, y: 0 };
const YAW_PER_PX = 0.004;
const PITCH_PER_PX = 0.003;
const ZOOM_PER_WHEEL_PX = 0.0012;

/** A camera that eases from shot to shot, turned and zoomed by what the user drags and scrolls. */
export class Orbit {
  readonly camera: PerspectiveCamera;
  readonly #options: OrbitOptions;
  readonly #pose: CameraPose;
  #user = { yaw: 0, pitch: 0, zoom: 1 };

  constructor(options: OrbitOptions) {
    this.#options = options;
    this.#pose = { ...options.start };
    this.camera = new PerspectiveCamera(options.start.fov, 16 / 9, options.near, options.far);
    this.#place(16 / 9);
  }

  move(shot: OrbitShot, dt: number, aspect: number, wobble = STEADY): void {
    const pose = this.#pose;
    const ease = (current: number, goal: number) => damp(current, goal, shot.rate, dt);
    pose.tx = ease(pose.tx, shot.tx);
    pose.ty = ease(pose.ty, shot.ty);
    pose.tz = ease(pose.tz, shot.tz);
    pose.yaw = ease(pose.yaw, pose.yaw + wrapAngle(shot.yaw + this.#user.yaw - pose.yaw));
    pose.pitch = ease(pose.pitch, clamp(shot.pitch + this.#user.pitch, ...this.#options.pitch));
    pose.dist = ease(pose.dist, shot.dist * this.#user.zoom);
    pose.fov = ease(pose.fov, shot.fov);
    this.#place(aspect, wobble);
  }

  /** Forgets what the user has dragged and scrolled. */
  resetOffsets(): void {
    this.#user = { yaw: 0, pitch: 0, zoom: 1 };
  }

  attach(canvas: HTMLElement, onClick: (event: PointerEvent) => void): () => void {
    const { userYaw, userPitch, userZoom } = this.#options;
    let atPress = { ...this.#user };
    return attachGestures(canvas, {
      onClick,
      onPress: () => {
        atPress = { ...this.#user };
      },
      onDrag: (dx, dy) => {
        this.#user.yaw = clamp(atPress.yaw - dx * YAW_PER_PX, userYaw?.[0], userYaw?.[1]);
        this.#user.pitch = clamp(atPress.pitch + dy * PITCH_PER_PX, ...userPitch);
      },
      onWheel: (deltaY) => {
        this.#user.zoom = clamp(this.#user.zoom * Math.exp(deltaY * ZOOM_PER_WHEEL_PX), ...userZoom);
      },
    });
  }

  #place(aspect: number, wobble = STEADY): void {
    const { camera } = this;
    const { tx, ty, tz, dist, fov } = this.#pose;
    const yaw = this.#pose.yaw + wobble.yaw;
    const pitch = this.#pose.pitch + wobble.pitch;
    const reach = Math.cos(pitch) * dist;
    camera.position.set(tx + Math.sin(yaw) * reach, ty + Math.sin(pitch) * dist, tz + Math.cos(yaw) * reach);
    camera.position.x += wobble.x;
    camera.position.y += wobble.y;
    this.#options.bounds?.clampPoint(camera.position, camera.position);
    camera.lookAt(tx, ty, tz);
    camera.fov = fov;
    camera.aspect = aspect;
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld();
  }
}
