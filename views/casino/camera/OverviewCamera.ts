/*
 * Steers an orthographic camera over the casino hall. Gestures, followed rooms, the tour and
 * paydays don't move the camera themselves: they set a goal for target and zoom, and `update`
 * eases towards it each frame. `CameraModes` keeps track of what is followed and calls back into
 * `#aimAt`, which turns a room into a goal. A trailer's shot bypasses the easing by writing goal
 * and current value together. The shared clock has to be advanced outside, and picking a room uses
 * the camera as the last `update` left it.
 */
import { OrthographicCamera, Plane, Raycaster, type Vector2, Vector3 } from "three";
import { clamp } from "#model/values/clamp";
import type { Room } from "../../kit/beats/roomBeat";
import { CameraModes } from "../../kit/camera/CameraModes";
import type { CameraPose, CinemaShot } from "../../kit/camera/cameraShot";
import type { LiveViewCallbacks } from "../../kit/liveView";
import { damp } from "../../kit/math";
import { attachGestures } from "../../kit/stage/attachGestures";
import { ROOM_BY_ID, roomAt } from "../plan/rooms";
import { frameHall, VIEW_PITCH, VIEW_YAW, viewDir } from "./frameHall";
import { pointerToNdc } from "./pointerToNdc";

export interface OverviewOptions {
  view: LiveViewCallbacks;
  clock: { time: number };
  rooms: { lastHot: Room };
  onWalk: (isOn: boolean) => void;
}

/**
 * Doesn't affect the size of anything, as the camera has no perspective; it only has to keep the
 * hall between the near and far planes at 1 and 240.
 */
const DISTANCE = 90;
const EASE_RATE = 3.2;
const ROOM_LOOK_HEIGHT = 0.6;
const TOUR_S = { opening: 3.5, room: 4.5, overview: 6 };
const PAYDAY_FOCUS_S = 4.5;
const PAN_LIMITS = { x0: -20, x1: 20, z0: -18, z1: 15 };
const USER_ZOOM = { min: 0.75, max: 3.8, perWheelPx: 0.0015 };
const CINEMA_YAW_SHARE = 0.4;
const ZOOMS = {
  landscape: { room: 2.2, cinemaHall: 1, cinemaRoom: 2.2 },
  portrait: { room: 1.9, cinemaHall: 1.7, cinemaRoom: 1.9 * 1.35 },
};

/**
 * The ground at y = 0, where clicks are looked up.
 */
const floor = new Plane(new Vector3(0, 1, 0));

/** Looks down on the hall: all of it, a room, the tour, a payday, a trailer's shot, or where the user drags it. */
export class OverviewCamera {
  readonly camera = new OrthographicCamera(-1, 1, 1, -1, 1, 240);
  readonly modes: CameraModes<Room>;
  /** What it looks at, without the sway. */
  readonly target = new Vector3();
  zoom = 1;

  readonly #options: OverviewOptions;
  readonly #targetGoal = new Vector3();
  readonly #look = new Vector3();
  #zoomGoal = 1;
  #aspect = 16 / 9;
  #framing = frameHall(this.#aspect);
  #tour = { secondsLeft: TOUR_S.opening, showsRoom: false };
  #isPressed = false;
  /**
   * A time on the shared clock, or null when no payday is shown.
   */
  #paydayFocusUntil: number | null = null;
  /** Chosen as a trailer's shot begins, or the picture would jump whenever another room got busy. */
  #shotRoom: Room = "desk";

  constructor(options: OverviewOptions) {
    this.#options = options;
    this.modes = new CameraModes<Room>({
      view: options.view,
      nameOf: (room) => ROOM_BY_ID[room].name,
      onFollow: (room) => this.#aimAt(room),
      // Switching the tour starts it from its opening again, and switching it off also lets go of
      // the room it was showing.
      onTour: (isOn) => {
        this.#tour = { secondsLeft: TOUR_S.opening, showsRoom: false };
        if (!isOn) this.modes.follow(null);
      },
      onWalk: (isOn) => {
        this.#paydayFocusUntil = null;
        options.onWalk(isOn);
      },
    });
  }

  fit(aspect: number): void {
    this.#aspect = aspect;
    this.#framing = frameHall(aspect);
    // A followed room stays the goal, since its position doesn't depend on the output's shape.
    if (this.modes.followed === null) this.#targetGoal.copy(this.#framing.home);
    // Before the clock starts there is nothing to ease from, so the first picture is already in
    // place.
    if (this.#options.clock.time === 0) this.target.copy(this.#targetGoal);
  }

  cine(shot: CinemaShot | null): void {
    this.#shotRoom = this.#options.rooms.lastHot;
    this.modes.cine(shot);
    if (!shot) this.modes.resetView();
  }

  /** Leaves alone a user who has chosen another room. */
  showPayday(): void {
    const { followed, isTouring } = this.modes;
    // During the tour the followed room was the tour's choice, not the user's, so the payday may
    // replace it.
    if (followed !== null && followed !== "vault" && !isTouring) return;
    this.#paydayFocusUntil = this.#options.clock.time + PAYDAY_FOCUS_S;
  }

  update(dt: number): void {
    const { target, modes } = this;
    modes.update(dt);
    let yaw = VIEW_YAW;
    if (modes.isCinema) {
      yaw += this.#takeCinemaPose();
    } else {
      // Comes before the tour, which waits with its countdown until the payday is over and can go
      // on in that same frame.
      this.#updatePayday();
      if (modes.isTouring && !this.#isPressed && this.#paydayFocusUntil === null) this.#updateTour(dt);
    }
    // Easing from 0 to 1 gives the share of the remaining way to cover in this frame, so one
    // factor serves all three coordinates.
    target.lerp(this.#targetGoal, damp(0, 1, EASE_RATE, dt));
    this.zoom = damp(this.zoom, this.#zoomGoal, EASE_RATE, dt);
    this.#place(yaw);
  }

  readonly attach = (canvas: HTMLElement): (() => void) => {
    // Each drag step is applied to the goal as it was at the press, so dx and dy have to be totals
    // since then; adding them to the moving goal would count them repeatedly.
    const goalAtPress = new Vector3();
    this.#isPressed = false;
    return attachGestures(canvas, {
      onPress: () => {
        this.#isPressed = true;
        goalAtPress.copy(this.#targetGoal);
      },
      onDrag: (dx, dy) => {
        this.#takeOver();
        this.#pan(goalAtPress, dx, dy, canvas.clientHeight || 1);
      },
      onClick: ({ clientX, clientY }) => {
        // Has to come before the click, because ending the tour lets go of the followed room and
        // would undo the choice.
        this.#takeOver();
        this.modes.click(this.pickRoom(pointerToNdc(canvas, clientX, clientY)));
      },
      onWheel: (deltaY) => {
        // Equal turns of the wheel scale by equal factors: 100 px multiply the zoom by e^−0.15,
        // about 0.86, and −100 px undo that, unless a limit was reached.
        const zoom = this.#zoomGoal * Math.exp(-USER_ZOOM.perWheelPx * deltaY);
        this.#zoomGoal = clamp(zoom, USER_ZOOM.min, USER_ZOOM.max);
      },
    });
  };

  pickRoom(ndc: Vector2): Room | null {
    const raycaster = new Raycaster();
    raycaster.setFromCamera(ndc, this.camera);
    const point = raycaster.ray.intersectPlane(floor, new Vector3());
    // Null when the ray misses the ground; otherwise the answer is left to `roomAt`.
    return point && roomAt(point.x, point.z);
  }

  get #zooms() {
    return this.#aspect < 1 ? ZOOMS.portrait : ZOOMS.landscape;
  }

  #aimAt(room: Room | null): void {
    // Whoever looks elsewhere, or back at the hall, has seen enough of the payday.
    if (room !== "vault") this.#paydayFocusUntil = null;
    if (room === null) this.#targetGoal.copy(this.#framing.home);
    else this.#targetGoal.set(ROOM_BY_ID[room].cx, ROOM_LOOK_HEIGHT, ROOM_BY_ID[room].cz);
    this.#zoomGoal = room === null ? 1 : this.#zooms.room;
  }

  /** From the tour and from a payday's close-up. */
  #takeOver(): void {
    this.#isPressed = false;
    this.#paydayFocusUntil = null;
    this.modes.setTour(false);
  }

  /** The floor stays under the pointer. */
  #pan(from: Vector3, dx: number, dy: number, canvasHeight: number): void {
    // For example, a half height of 10 at zoom 2 on 800 px gives 2 × 10 / 2 / 800 = 0.0125 m per
    // pixel, so 100 px are 1.25 m.
    const metresPerPx = (2 * this.#framing.halfH) / this.zoom / canvasHeight;
    const left = dx * metresPerPx;
    // Seen at a slant, the floor looks shorter in depth, so vertical movement has to cover more
    // ground.
    const away = (dy * metresPerPx) / Math.sin(VIEW_PITCH);
    const [sin, cos] = [Math.sin(VIEW_YAW), Math.cos(VIEW_YAW)];
    // The target moves against the drag, which is turned by the view's yaw from screen directions
    // into floor axes.
    this.#targetGoal.x = clamp(from.x - cos * left - sin * away, PAN_LIMITS.x0, PAN_LIMITS.x1);
    this.#targetGoal.z = clamp(from.z + sin * left - cos * away, PAN_LIMITS.z0, PAN_LIMITS.z1);
  }

  /** Returns how far the shot turns the camera. */
  #takeCinemaPose(): number {
    const { home } = this.#framing;
    const { cx, cz } = ROOM_BY_ID[this.#shotRoom];
    const hall = poseAt(home.x, home.y, home.z, this.#zooms.cinemaHall);
    const room = poseAt(cx, ROOM_LOOK_HEIGHT, cz, this.#zooms.cinemaRoom);
    // The zooms allow for a tall output already.
    const { tx, ty, tz, dist, yaw } = this.modes.cinemaPose(hall, room, 16 / 9);
    // Current value and goal are set alike, so the easing that follows in `update` has nothing
    // left to do and the shot is a hard cut.
    this.target.copy(this.#targetGoal.set(tx, ty, tz));
    // Undoes the inverse in `poseAt`; the lower bound of 0.05 keeps the zoom at 20 or less.
    this.zoom = this.#zoomGoal = 1 / Math.max(0.05, dist);
    return CINEMA_YAW_SHARE * yaw;
  }

  #updateTour(dt: number): void {
    const tour = this.#tour;
    tour.secondsLeft -= dt;
    if (tour.secondsLeft > 0) return;
    // From the opening on, rooms for 4.5 s alternate with the hall for 6 s. The busy room is read
    // at the change, so later heat waits for the next turn.
    tour.showsRoom = !tour.showsRoom;
    tour.secondsLeft = tour.showsRoom ? TOUR_S.room : TOUR_S.overview;
    this.modes.follow(tour.showsRoom ? this.#options.rooms.lastHot : null);
  }

  #updatePayday(): void {
    const { modes } = this;
    if (this.#paydayFocusUntil === null) return;
    if (this.#options.clock.time < this.#paydayFocusUntil) {
      // Following the vault is the one aim that keeps the deadline, so the close-up doesn't cancel
      // itself.
      if (modes.followed !== "vault") modes.follow("vault");
      return;
    }
    this.#paydayFocusUntil = null;
    // A running tour keeps the vault in view until its own countdown changes the picture.
    if (!modes.isTouring) modes.follow(null);
  }

  /** With a slow sway, so that the picture never stands quite still. */
  #place(yaw: number): void {
    const { camera } = this;
    const { time } = this.#options.clock;
    const { halfH } = this.#framing;
    // The sway goes into a separate vector; added to the target itself it would pile up from frame
    // to frame.
    const look = this.#look
      .set(0.35 * Math.sin(0.13 * time), 0, 0.25 * Math.cos(0.1 * time))
      .add(this.target);
    // Writes straight into the camera's position, which the chained calls then move out to its
    // distance from the look point.
    viewDir(yaw + 0.035 * Math.sin(0.11 * time), camera.position)
      .multiplyScalar(DISTANCE)
      .add(look);
    camera.lookAt(look);
    camera.top = halfH;
    camera.bottom = -halfH;
    camera.right = halfH * this.#aspect;
    camera.left = -camera.right;
    camera.zoom = this.zoom;
    // three.js doesn't notice changed edges or zoom by itself. With the world matrix updated too,
    // clicks and projections before the next render use this frame's view.
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld();
  }
}

/** Without perspective, distance stands for the inverse of the zoom. */
function poseAt(tx: number, ty: number, tz: number, zoom: number): CameraPose {
  return { tx, ty, tz, yaw: 0, pitch: 0, dist: 1 / zoom, fov: 0 };
}
