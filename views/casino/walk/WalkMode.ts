import type { SceneClock } from "../../kit/SceneClock";
import type { Stage } from "../../kit/stage/Stage";
import { Walker } from "../../kit/walk/Walker";
import type { CasinoWorld } from "../CasinoWorld";
import { WalkCamera } from "../camera/WalkCamera";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { roomAt } from "../plan/rooms";
import { ScreenPass, WALK_RENDER_HEIGHT } from "./ScreenPass";
import { WalkDoors } from "./WalkDoors";

export interface WalkModeOptions {
  stage: Stage;
  clock: SceneClock;
  world: CasinoWorld;
}

/** The casino in the first person. */
export class WalkMode {
  readonly walker = new Walker(CASINO_WALK_SPACE);
  readonly eyes = new WalkCamera();
  readonly doors = new WalkDoors();
  isWalking = false;

  readonly #options: WalkModeOptions;
  readonly #screenPass = new ScreenPass();

  constructor(options: WalkModeOptions) {
    this.#options = options;
    options.stage.composer.addPass(this.#screenPass);
  }

  enter(): void {
    this.isWalking = true;
    this.walker.reset();
    this.eyes.reset();
    this.#applyLook();
  }

  leave(): void {
    this.isWalking = false;
    this.doors.reset();
    this.walker.drunk = 0;
    this.walker.frozen = false;
    this.#applyLook();
  }

  /** False once the user has walked out. */
  update(dt: number): boolean {
    const { walker, doors, eyes } = this;
    const { stage, clock } = this.#options;
    walker.update(dt);
    if (walker.exited) return false;
    doors.update(walker, dt);
    this.#applyLook();
    eyes.followWalker(walker, dt, stage.aspect);
    this.#screenPass.update(clock.time, walker.drunk);
    return true;
  }

  /** Null where the picture must be crisp, so that screens can be read. */
  get #pixelRows(): number | null {
    if (!this.isWalking) return null;
    return roomAt(this.walker.x, this.walker.z) === "research" ? null : WALK_RENDER_HEIGHT;
  }

  #applyLook(): void {
    const { stage, world } = this.#options;
    const rows = this.#pixelRows;
    const scaleBefore = stage.renderScale;
    stage.setPixelated(rows);
    this.#screenPass.enabled = rows !== null;
    if (stage.renderScale !== scaleBefore) world.resize();
  }
}
