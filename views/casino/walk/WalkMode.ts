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
  /** The club's audience has begun to clap. */
  onApplause?: () => void;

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
    this.#updateClub(dt);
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

  /** While nobody can see into it, the club is neither drawn nor moved. */
  #updateClub(dt: number): void {
    const { club } = this.#options.world;
    club.setDoor(this.doors.clubOpen);
    club.inside.visible = this.doors.seesClub;
    if (club.inside.visible && club.update(dt, this.#options.clock.time)) this.onApplause?.();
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
