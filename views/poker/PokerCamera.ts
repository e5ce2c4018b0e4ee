/*
 * Decides in each update whether the camera walks, plays a trailer's shot or orbits the table, and
 * moves it there. CameraModes holds the choice, Walker the position on foot, and Orbit the camera
 * that they share. For the orbit, the framing comes from the followed member, the phase of the
 * hand, the speaker and the payday. The owner must have brought the table and the members up to
 * date before it calls update, as their state is read on the spot.
 */
import { MathUtils, type PerspectiveCamera, type Vector3Like } from "three";
import { clamp } from "#model/values/clamp";
import { CameraModes } from "../kit/camera/CameraModes";
import type { CameraPose } from "../kit/camera/cameraShot";
import { CUT, Orbit, type OrbitShot } from "../kit/camera/Orbit";
import type { LiveViewCallbacks } from "../kit/liveView";
import type { Rng } from "../kit/random";
import { inView } from "../kit/walk/inView";
import { Walker } from "../kit/walk/Walker";
import type { MemberId, SpeakerId } from "./cast/tableMembers";
import type { PokerTable } from "./hands/PokerTable";
import { POKER_WALK_SPACE } from "./room/layout";

/** What the camera needs to know of the scene. */
export interface CameraSubjects {
  table: Pick<PokerTable, "hand" | "paydayT">;
  world: {
    speaker: SpeakerId | null;
    members: Record<MemberId, { head: Vector3Like }>;
    room: { tableShake: number; setExitNear(nearness: number): void };
  };
}

interface PokerCameraOptions {
  view: LiveViewCallbacks;
  random: Rng;
  nameOf(id: MemberId): string;
  onWalk(isOn: boolean): void;
}

type Framing = Omit<CameraPose, "fov">;

const FRAMINGS = {
  overview: { tx: 0, ty: 1.9, tz: -1, yaw: 0, pitch: 0.4, dist: 15 },
  vote: { tx: 0, ty: 1.1, tz: -0.4, yaw: 0, pitch: 0.62, dist: 10.5 },
  verdict: { tx: 0, ty: 1.45, tz: -1.1, yaw: 0, pitch: 0.34, dist: 7.2 },
  payday: { tx: 0, ty: 1.4, tz: -0.3, dist: 9.5 },
} satisfies Record<string, Partial<Framing>>;

const SPEAKER_DISTANCE = 7.4;
const FOLLOW_DISTANCE = 7.2;
const RATES = { touring: 2.2, calm: 1.6 };
/** Half of what the overview shows of the room, in metres. */
const HALF_PICTURE = { width: 7.8, height: 4 };

/** On foot, through a trailer's shots, on tour, or circling the table as the user drags. */
export class PokerCamera {
  readonly orbit = new Orbit({
    start: { ...FRAMINGS.overview, fov: fieldOfView(16 / 9) },
    near: 0.1,
    far: 80,
    pitch: [0.08, 1],
    userYaw: [-0.75, 0.75],
    userPitch: [-0.3, 0.45],
    userZoom: [0.45, 1.35],
  });
  readonly walker = new Walker(POKER_WALK_SPACE);
  readonly modes: CameraModes<MemberId>;
  /** Fades by itself. */
  shake = 0;
  readonly #random: Rng;

  constructor({ view, random, nameOf, onWalk }: PokerCameraOptions) {
    this.#random = random;
    this.modes = new CameraModes({
      view,
      orbit: this.orbit,
      nameOf,
      onWalk: (isOn) => {
        // Reset before the owner hears of it, so that a new walk doesn't go on from where the last
        // one ended, at the door.
        if (isOn) this.walker.reset();
        onWalk(isOn);
      },
    });
  }

  get camera(): PerspectiveCamera {
    return this.orbit.camera;
  }

  /** From the orbit everything counts as seen; on foot only what is ahead and within `range`. */
  sees(point: Vector3Like, range: number): boolean {
    return !this.modes.isWalking || inView(this.camera, point, range);
  }

  update(dt: number, time: number, aspect: number, subjects: CameraSubjects): void {
    const { modes, walker } = this;
    const { room } = subjects.world;
    // Raises a weaker shake to 0.25 but leaves a stronger one alone.
    if (room.tableShake > 0.8) this.shake = Math.max(this.shake, 0.25);
    // Loses 1.5 a second, whatever the frame rate: a shake of 0.6 is gone after 0.4 seconds.
    this.shake = Math.max(0, this.shake - 1.5 * dt);
    modes.update(dt);
    if (modes.isWalking) {
      walker.update(dt);
      if (walker.exited) modes.setWalk(false);
    }

    // Asked again, not joined to the block above: when the walker has just left by the door, this
    // same frame must already go to the orbit.
    if (modes.isWalking) {
      // Reaches 0 at 2.6 from the exit and 1 at 0.8; farther off it is negative, nearer it is
      // above 1.
      room.setExitNear((2.6 - walker.exitDist) / 1.8);
      this.#walk(aspect);
    } else if (modes.isCinema) {
      this.orbit.move(this.#cinemaShot(subjects, aspect), dt, aspect);
    } else {
      const rate = modes.isTouring ? RATES.touring : RATES.calm;
      // The sway and the jolts go in apart from the shot, so they don't become part of the framing
      // itself.
      this.orbit.move({ ...this.#framing(subjects), fov: fieldOfView(aspect), rate }, dt, aspect, {
        yaw: 0.025 * Math.sin(0.17 * time),
        pitch: 0.01 * Math.sin(0.23 * time),
        x: this.#jolt(0.15),
        y: this.#jolt(0.15),
      });
    }
  }

  #walk(aspect: number): void {
    const { camera, walker } = this;
    walker.apply(camera);
    camera.position.y += this.#jolt(0.06);
    camera.fov = walker.fov;
    camera.aspect = aspect;
    // three.js takes up a changed `fov` or `aspect` only when the projection matrix is rebuilt.
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld();
  }

  #jolt(metres: number): number {
    // Swings to both sides of zero by half of the product: a shake of 0.6 and 0.15 metres give at
    // most 0.045 either way.
    return (this.#random() - 0.5) * this.shake * metres;
  }

  #cinemaShot({ world }: CameraSubjects, aspect: number): OrbitShot {
    const fov = fieldOfView(aspect);
    const focus = speakerFraming(world) ?? FRAMINGS.verdict;
    // CUT takes the place of the easing rates that the other shots use. Without a member who
    // speaks, the trailer looks at the verdict framing.
    return { ...this.modes.cinemaPose({ ...FRAMINGS.overview, fov }, { ...focus, fov }, aspect), rate: CUT };
  }

  /**
   * The followed member comes before everything, even a payday. Next comes the payday, then the
   * hand, and the overview is what remains between hands and in the phases "present" and "out".
   */
  #framing({ table: { hand, paydayT }, world }: CameraSubjects): Framing {
    const { followed, isTouring } = this.modes;
    if (followed) return closeUp(world.members[followed].head, FOLLOW_DISTANCE);
    let framing: Framing = FRAMINGS.overview;
    if (hand && hand.phase !== "present" && hand.phase !== "out") {
      // False without the tour and null while the dealer or nobody speaks; both fall through to
      // the slow approach below, which takes 7 seconds to come 2 metres closer.
      const toured = isTouring && (hand.phase === "argue" ? speakerFraming(world) : FRAMINGS[hand.phase]);
      // Without the tour, the camera only creeps closer as the hand goes on.
      framing = toured || { ...framing, dist: framing.dist - 2 * Math.min(1, hand.t / 7) };
    }
    // The payday framing has no yaw or pitch, so the camera keeps those of the framing it
    // replaces.
    return paydayT > 0 ? { ...framing, ...FRAMINGS.payday } : framing;
  }
}

/** In degrees. */
function fieldOfView(aspect: number): number {
  // Up to an aspect of 1.95 the height of 4 decides; on wider pictures the width of 7.8 does,
  // which narrows the vertical angle.
  const halfHeight = Math.min(HALF_PICTURE.width / aspect, HALF_PICTURE.height);
  return clamp(MathUtils.radToDeg(2 * Math.atan(halfHeight / FRAMINGS.overview.dist)), 24, 52);
}

function speakerFraming({ speaker, members }: CameraSubjects["world"]): Framing | null {
  // The dealer has no entry among the members, so there is no head to aim at.
  return speaker && speaker !== "dealer" ? closeUp(members[speaker].head, SPEAKER_DISTANCE) : null;
}

function closeUp({ x, y, z }: Vector3Like, dist: number): Framing {
  // Turns by half the angle to the seat: x = 3 gives a yaw of about 0.23. The limit of 0.35 is
  // reached at about x = 5.
  return { tx: x, ty: y, tz: z, yaw: clamp(Math.atan2(x, 6) * 0.5, -0.35, 0.35), pitch: 0.3, dist };
}
