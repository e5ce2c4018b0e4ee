/*
 * Runs one sitting from taking the seat to leaving it. `startGame` freezes the walker and hands
 * the view to the seat's rig, and `endGame` undoes that. In between, pointer moves set `cursor`, a
 * raycast through the camera turns it into `under`, and a click passes the id of that pick to the
 * rig and the game. Without a seat, input has no effect.
 */
import { Raycaster, type Vector2 } from "three";
import type { Stage } from "../../kit/stage/Stage";
import type { Walker } from "../../kit/walk/Walker";
import { pointerToNdc } from "../camera/pointerToNdc";
import type { WalkCamera } from "../camera/WalkCamera";
import type { HallBartender } from "../crew/HallBartender";
import type { PlayState } from "../PlayState";
import { isAtRoundBar, SPOT_PITCH } from "../plan/playSpots";
import type { SeatPick } from "../seats/SeatView";
import type { Seat } from "../seats/seatTable";
import type { CasinoSound } from "../sound/CasinoSound";

export interface SeatingOptions {
  stage: Pick<Stage, "scene" | "context" | "aspect">;
  walker: Walker;
  eyes: WalkCamera;
  sound: Pick<CasinoSound, "click" | "chips">;
  play: Pick<PlayState, "persist">;
  bartender: Pick<HallBartender, "customer">;
}

const BOARD_SPOT = { id: "sbW", pitch: 0.1 };
/**
 * Matches "bet" alone and ids that begin with "chip:" or "bet:". Other ids get the plain click
 * sound only.
 */
const MOVES_CHIPS = /^(chip:|bet:|bet$)/;

/** The user at a table, a machine or a counter. */
export class Seating {
  seat: Seat | null = null;
  /** From −1 to 1. Null until the pointer has moved over the picture at this seat. */
  cursor: Vector2 | null = null;
  /** What the cursor points at. */
  under: SeatPick | null = null;

  readonly #options: SeatingOptions;
  readonly #raycaster = new Raycaster();
  /**
   * The last key freshly pressed during this sitting. Null at the start, so that repeats of a key
   * already held match nothing.
   */
  #lastPressed: string | null = null;

  constructor(options: SeatingOptions) {
    this.#options = options;
  }

  /**
   * Doesn't close an earlier sitting, so `endGame` must have run if there was one.
   */
  startGame(seat: Seat): void {
    const { stage, walker, eyes, bartender } = this.#options;
    const { id, kind, x, z, lx, lz } = seat.spot;
    this.seat = seat;
    this.#lastPressed = null;
    walker.frozen = true;
    walker.unlock();
    walker.x = x;
    walker.z = z;
    // Forward is (−sin yaw, −cos yaw), so the differences run from the looked-at point to the
    // spot. From (0, 2) toward (0, 0) this gives atan2(0, 2) = 0, which faces −z.
    walker.look(Math.atan2(x - lx, z - lz), id === BOARD_SPOT.id ? BOARD_SPOT.pitch : SPOT_PITCH[kind]);
    stage.scene.add(seat.rig.group);
    eyes.sitDown();
    if (isAtRoundBar(seat.spot)) bartender.customer = seat.spot;
  }

  /** Returns whether anyone was seated. */
  endGame(): boolean {
    if (!this.seat) return false;
    const { walker, eyes, bartender, play } = this.#options;
    this.seat.game.close?.();
    this.seat.rig.dispose();
    this.seat = this.cursor = null;
    // Comes after `seat` is cleared, so that the canvas gets its own cursor style back instead of
    // "default".
    this.#showPick(null);
    eyes.standUp();
    walker.frozen = false;
    walker.pitch = 0;
    bartender.customer = null;
    play.persist();
    return true;
  }

  /** Moves the camera and the close-up; the game itself was updated earlier in the frame. */
  updateView(dt: number, time: number): void {
    if (!this.seat) return;
    const { stage, eyes } = this.#options;
    eyes.followSeat(this.seat.rig.view(), this.cursor, dt, stage.aspect);
    this.seat.rig.update(dt, time);
    // Picks again on each update, since the camera can move under a pointer that rests.
    this.#pick();
  }

  /** A key held since before sitting down doesn't play: E, which takes the seat, also bets on even. */
  key(code: string, isRepeat: boolean): void {
    if (!isRepeat) this.#lastPressed = code;
    if (code === this.#lastPressed) this.seat?.game.key(code);
  }

  point(clientX: number, clientY: number): void {
    if (this.seat) this.cursor = pointerToNdc(this.#options.stage.context.canvas, clientX, clientY);
  }

  click(clientX: number, clientY: number): void {
    // Aims afresh, because a click may come without a pointer move before it, and `under` may date
    // from an earlier camera position.
    this.point(clientX, clientY);
    this.#pick();
    if (!this.under) return;
    const { sound } = this.#options;
    sound.click();
    if (MOVES_CHIPS.test(this.under.id)) sound.chips(2);
    this.seat?.rig.clicked?.(this.under.id);
    this.seat?.game.click(this.under.id);
  }

  #pick(): void {
    if (!this.seat || !this.cursor) return;
    const { rig } = this.seat;
    this.#raycaster.setFromCamera(this.cursor, this.#options.eyes.camera);
    this.#showPick(rig.pick(this.#raycaster));
    rig.hover(this.under?.id ?? null);
  }

  #showPick(pick: SeatPick | null): void {
    this.under = pick;
    const { style } = this.#options.stage.context.canvas;
    style.cursor = pick ? "pointer" : this.seat ? "default" : "";
  }
}
