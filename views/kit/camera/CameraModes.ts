import type { LiveViewCallbacks } from "../liveView";
import { type CameraPose, type CinemaShot, cameraShot } from "./cameraShot";

export interface CameraModesOptions<Subject> {
  /** The controller, on which the shell sets its callbacks later. */
  view: LiveViewCallbacks;
  orbit?: { resetOffsets(): void };
  nameOf: (subject: Subject) => string;
  onFollow?: (subject: Subject | null) => void;
  onTour?: (isOn: boolean) => void;
  /** Changes camera and input. Only for a view that can be walked. */
  onWalk?: (isOn: boolean) => void;
}

const MIN_SHOT_S = 0.1;

/** Who steers a view's camera. Following, touring and walking end one another; a trailer's shot outranks the first two. */
export class CameraModes<Subject> {
  followed: Subject | null = null;
  isTouring = false;
  isWalking = false;
  readonly #options: CameraModesOptions<Subject>;
  #cinema: { shot: CinemaShot; age: number } | null = null;

  constructor(options: CameraModesOptions<Subject>) {
    this.#options = options;
  }

  get isCinema(): boolean {
    return this.#cinema !== null;
  }

  update(dt: number): void {
    if (this.#cinema) this.#cinema.age += dt;
  }

  follow(subject: Subject | null): void {
    const { view, nameOf } = this.#options;
    this.followed = subject;
    this.#options.onFollow?.(subject);
    view.onFocusChange?.(subject === null ? null : nameOf(subject).toLowerCase());
  }

  /** A click on nothing, or on what is followed already, lets go. */
  click(subject: Subject | null): void {
    if (subject !== null) this.setTour(false);
    this.follow(subject === this.followed ? null : subject);
  }

  setTour(isOn: boolean): void {
    if (isOn === this.isTouring) return;
    if (isOn) {
      this.setWalk(false);
      this.follow(null);
    }
    this.isTouring = isOn;
    this.#options.onTour?.(isOn);
    this.#options.view.onTourChange?.(isOn);
  }

  setWalk(isOn: boolean): void {
    if (isOn === this.isWalking) return;
    if (isOn) {
      this.setTour(false);
      this.follow(null);
    }
    this.isWalking = isOn;
    this.#options.onWalk?.(isOn);
    this.#options.view.onWalkChange?.(isOn);
  }

  cine(shot: CinemaShot | null): void {
    this.#cinema = shot && { shot, age: 0 };
    if (shot) this.resetView();
  }

  resetView(): void {
    this.#options.orbit?.resetOffsets();
    this.follow(null);
  }

  /** Where the trailer's shot stands now; `base` while there is none. */
  cinemaPose(base: CameraPose, focus: CameraPose, aspect: number): CameraPose {
    if (!this.#cinema) return base;
    const { shot, age } = this.#cinema;
    return cameraShot(shot.kind, age / Math.max(MIN_SHOT_S, shot.dur), base, focus, shot.seed, aspect);
  }
}
