import { clamp } from "#model/values/clamp";

/** A stall never makes a scene jump. */
const MAX_STEP_S = 0.05;
const FPS_WINDOW_S = 0.5;

/** Calls `step` with the seconds since the last frame, at each frame of the display. */
export class FrameLoop {
  /** 0 until it has been measured. */
  fps = 0;
  /** Called once. */
  onFirstFrame?: () => void;
  readonly #name: string;
  readonly #step: (dt: number) => void;
  readonly #finishFrame: () => boolean;
  #request: number | null = null;
  #lastMs = 0;
  #frames = 0;
  #seconds = 0;
  #hasFailed = false;
  #hasStepped = false;

  /** Frames of the display pass unused until `finishFrame`, the stage's, says that the last step is on screen. */
  constructor(name: string, step: (dt: number) => void, finishFrame: () => boolean) {
    this.#name = name;
    this.#finishFrame = finishFrame;
    this.#step = step;
  }

  start(): void {
    if (this.#request !== null) return;
    this.#lastMs = performance.now();
    this.#request = requestAnimationFrame(this.#frame);
  }

  stop(): void {
    if (this.#request !== null) cancelAnimationFrame(this.#request);
    this.#request = null;
  }

  readonly #frame = () => {
    this.#request = requestAnimationFrame(this.#frame);
    try {
      if (!this.#finishFrame()) return;
      if (this.#hasStepped) {
        this.onFirstFrame?.();
        this.onFirstFrame = undefined;
      }
      const nowMs = performance.now();
      const elapsed = (nowMs - this.#lastMs) / 1000;
      this.#lastMs = nowMs;
      this.#countFrame(elapsed);
      this.#step(clamp(elapsed, 0, MAX_STEP_S));
      this.#hasStepped = true;
    } catch (error) {
      if (!this.#hasFailed) console.error(`[${this.#name}] frame failed`, error);
      this.#hasFailed = true;
    }
  };

  /** By the real time: counted in capped steps, the rate would never read below 20. */
  #countFrame(elapsed: number): void {
    this.#frames += 1;
    this.#seconds += elapsed;
    if (this.#seconds < FPS_WINDOW_S) return;
    this.fps = Math.round(this.#frames / this.#seconds);
    this.#frames = 0;
    this.#seconds = 0;
  }
}
