import { PerspectiveCamera, type Vector3 } from "three";
import { clamp } from "#model/values/clamp";
import { lerp, smoothstep } from "../../kit/math";
import { WALK_KEYS, Walker } from "../../kit/walk/Walker";
import { CHAIR_OFFSET, DESK_DEPTH, DESK_WIDTH } from "../layout";
import { penthouseWalkSpace } from "../room/penthouseWalkSpace";
import type { AgentDesk } from "../rules/agentDesk";
import { type DeskBounds, type DeskPlace, nearestDesk } from "../rules/deskPlaces";
import { eyeOf } from "./shots";

/** A station, as far as the cameras know it. */
export interface SeenStation extends DeskPlace {
  desk: Pick<AgentDesk, "id" | "who">;
  focus: Vector3;
}

export interface SeenStations {
  list: readonly SeenStation[];
  bounds: DeskBounds;
  get(id: string | null): SeenStation | undefined;
}

const LEAN = { tx: 0, ty: 0, tz: 0, yaw: 0.35, pitch: 0.42, dist: 2.3, fov: 46 };
/** Brings the status monitor, at the desk's right end, into the picture. */
const LEAN_AIM_RIGHT = 0.3;
const LEAN_S = 0.55;
/** From a desk's centre to where one stands behind its chair. */
const BEHIND_CHAIR = CHAIR_OFFSET + 0.7;

/** The office on foot. E leans in over a sitter's shoulder, to read the monitors. */
export class OfficeWalk {
  readonly walker = new Walker(penthouseWalkSpace([]));
  readonly camera = new PerspectiveCamera(this.walker.fov, 16 / 9, 0.05, 1500);
  readonly #stations: SeenStations;
  readonly #leanPose = new PerspectiveCamera();
  /** Stays after standing up, for the way back. */
  #leanDeskId: string | null = null;
  /** 0 is standing, 1 leaning in. */
  #lean = 0;

  constructor(stations: SeenStations) {
    this.#stations = stations;
    this.walker.onKey = (code, isRepeat) => this.#handleKey(code, isRepeat);
  }

  get isLeaning(): boolean {
    return this.walker.frozen;
  }

  /** The desk that fills the picture. */
  get closeUpId(): string | null {
    return this.#lean > 0.5 ? this.#leanDeskId : null;
  }

  get nearStation(): SeenStation | null {
    return nearestDesk(this.#stations.list, this.walker.x, this.walker.z);
  }

  /** At the elevator, standing. */
  reset(): void {
    this.walker.reset();
    this.walker.frozen = false;
    this.#lean = 0;
  }

  /** Desks move when one comes or goes. The walker stays with the one leaned in at, and is never shut inside another. */
  followLayout(): void {
    const { walker } = this;
    const { list } = this.#stations;
    walker.space = penthouseWalkSpace(list);
    const leanedAt = this.#stations.get(this.#leanDeskId);
    if (!leanedAt) this.standUp();
    const desk = this.isLeaning
      ? leanedAt
      : list.find(
          ({ x, z }) => Math.abs(walker.x - x) <= DESK_WIDTH / 2 && Math.abs(walker.z - z) <= DESK_DEPTH / 2,
        );
    if (!desk) return;
    walker.x = desk.x;
    walker.z = desk.z + BEHIND_CHAIR;
  }

  /** False when not leaning in. */
  standUp(): boolean {
    if (!this.isLeaning) return false;
    this.walker.frozen = false;
    this.walker.relock();
    return true;
  }

  update(dt: number, aspect: number): void {
    const { walker, camera } = this;
    walker.update(dt);
    walker.apply(camera);
    camera.fov = walker.fov;
    camera.aspect = aspect;
    this.#lean = clamp(this.#lean + (this.isLeaning ? dt : -dt) / LEAN_S, 0, 1);
    const station = this.#lean > 0 && this.#stations.get(this.#leanDeskId);
    if (station) this.#leanTowards(station.focus, smoothstep(this.#lean));
    camera.updateProjectionMatrix();
  }

  #leanTowards(focus: Vector3, share: number): void {
    const { camera } = this;
    const pose = this.#leanPose;
    eyeOf(LEAN, pose.position).add(focus);
    pose.lookAt(focus.x + LEAN_AIM_RIGHT, focus.y, focus.z);
    camera.position.lerp(pose.position, share);
    camera.quaternion.slerp(pose.quaternion, share);
    camera.fov = lerp(camera.fov, LEAN.fov, share);
    camera.updateMatrixWorld();
  }

  /** True uses the key up. The first press of a step is passed on, so that the step starts at once. */
  #handleKey(code: string, isRepeat: boolean): boolean {
    if (!this.isLeaning) return code === "KeyE" && !isRepeat && this.#leanIn();
    if (code !== "KeyE" && !WALK_KEYS[code]) return false;
    if (!isRepeat) this.standUp();
    return isRepeat || code === "KeyE";
  }

  #leanIn(): boolean {
    const station = this.nearStation;
    if (!station) return false;
    this.#leanDeskId = station.desk.id;
    this.walker.frozen = true;
    return true;
  }
}
