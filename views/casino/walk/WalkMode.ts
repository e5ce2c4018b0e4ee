import type { SceneClock } from "../../kit/SceneClock";
import type { Stage } from "../../kit/stage/Stage";
import { WALK_KEYS, Walker } from "../../kit/walk/Walker";
import type { CasinoWorld } from "../CasinoWorld";
import { WalkCamera } from "../camera/WalkCamera";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import type { PlaySpot } from "../plan/playSpots";
import { roomAt } from "../plan/rooms";
import type { Seat } from "../seats/seatTable";
import type { CasinoSound } from "../sound/CasinoSound";
import { ScreenPass, SEAT_RENDER_HEIGHT, WALK_RENDER_HEIGHT } from "./ScreenPass";
import { Seating } from "./Seating";
import { WalkDoors } from "./WalkDoors";
import { findTarget, type WalkTarget } from "./walkTargets";

export interface WalkModeOptions {
  stage: Stage;
  clock: SceneClock;
  world: CasinoWorld;
  sound: CasinoSound;
  persist: () => void;
  openSeat?: (spot: PlaySpot) => Seat;
}

/** The casino in the first person. */
export class WalkMode {
  readonly walker = new Walker(CASINO_WALK_SPACE);
  readonly eyes = new WalkCamera();
  readonly doors = new WalkDoors();
  readonly seating: Seating;
  isWalking = false;
  target: WalkTarget<never> | null = null;
  /** The club's audience has begun to clap. */
  onApplause?: () => void;

  readonly #options: WalkModeOptions;
  readonly #screenPass = new ScreenPass();

  constructor(options: WalkModeOptions) {
    this.#options = options;
    const { walker, eyes } = this;
    const seating = new Seating({ ...options, walker, eyes });
    this.seating = seating;
    options.stage.composer.addPass(this.#screenPass);
    walker.onKey = (code, repeat) => this.#handleKey(code, repeat);
    walker.onClick = (x, y) => seating.click(x, y);
    walker.onPointer = (x, y) => seating.point(x, y);
    walker.onWheel = (step) => seating.seat?.game.wheel?.(step);
    walker.onLand = () => options.sound.land();
  }

  /** Seated or talking. */
  get isBusy(): boolean {
    return this.seating.seat !== null;
  }

  /** Ends a game or a talk, and returns whether there was one. */
  escape(): boolean {
    return this.seating.endGame();
  }

  enter(): void {
    this.isWalking = true;
    this.walker.reset();
    this.eyes.reset();
    this.#applyLook();
  }

  leave(): void {
    this.escape();
    this.isWalking = false;
    this.target = null;
    this.doors.reset();
    this.walker.drunk = 0;
    this.walker.frozen = false;
    this.#applyLook();
  }

  /** False once the user has walked out. */
  update(dt: number): boolean {
    const { walker, doors, eyes, seating } = this;
    const { stage, clock } = this.#options;
    walker.update(dt);
    if (walker.exited) return false;
    doors.update(walker, dt);
    this.#updateClub(dt);
    if (seating.seat) seating.seat.game.update(dt);
    else this.target = findTarget(walker, []);
    this.#applyLook();
    if (seating.seat) seating.updateView(dt, clock.time);
    else eyes.followWalker(walker, dt, stage.aspect);
    this.#screenPass.update(clock.time, walker.drunk);
    return true;
  }

  /** Returns whether the key is used up, and so neither moves nor jumps. */
  #handleKey(code: string, repeat: boolean): boolean {
    if (this.isBusy && WALK_KEYS[code]) {
      if (repeat) return true;
      this.escape();
      this.walker.relock();
      return false;
    }
    if (this.seating.seat) {
      this.seating.seat.game.key(code);
      return true;
    }
    if (code === "KeyE") this.#interact();
    return code === "KeyE";
  }

  #interact(): void {
    const { target } = this;
    this.target = null;
    const seat = target?.kind === "play" && this.#options.openSeat?.(target.spot);
    if (seat) this.seating.startGame(seat);
  }

  /** Null where the picture must be crisp, so that screens can be read. */
  get #pixelRows(): number | null {
    if (!this.isWalking) return null;
    if (this.seating.seat) return this.seating.seat.isCrisp ? null : SEAT_RENDER_HEIGHT;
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
