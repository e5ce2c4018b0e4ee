/*
 * Forwards the shared calls of a view to two parts that the subclass supplies: running and frame
 * rate to `loop`, tour, reset and shots to `modes`. The callbacks for focus, tour and walk are
 * only stored here, for the subclass to use.
 */
import type { CameraModes } from "../camera/CameraModes";
import type { CinemaShot } from "../camera/cameraShot";
import type { LiveViewCallbacks } from "../liveView";
import type { FrameLoop } from "./FrameLoop";

/** The members of `LiveViewController` that every view hands on to its frame loop and its camera. */
export abstract class LiveScene implements LiveViewCallbacks {
  onFocusChange: LiveViewCallbacks["onFocusChange"];
  onTourChange: LiveViewCallbacks["onTourChange"];
  onWalkChange: LiveViewCallbacks["onWalkChange"];

  protected abstract readonly loop: FrameLoop;
  protected abstract readonly modes: Pick<CameraModes<unknown>, "setTour" | "resetView" | "cine">;

  /**
   * Kept on the loop alone, which clears it after its single call. There is no getter, so reading
   * it gives undefined.
   */
  set onFirstFrame(callback: LiveViewCallbacks["onFirstFrame"]) {
    this.loop.onFirstFrame = callback;
  }

  get fps(): number {
    return this.loop.fps;
  }

  start(): void {
    this.loop.start();
  }

  stop(): void {
    this.loop.stop();
  }

  setTour(isOn: boolean): void {
    this.modes.setTour(isOn);
  }

  resetView(): void {
    this.modes.resetView();
  }

  cine(shot: CinemaShot | null): void {
    this.modes.cine(shot);
  }
}
