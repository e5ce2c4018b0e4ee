/*
 * Runs the casino as seen by someone walking through it, who is at any moment walking, seated at a
 * game or in a talk. Input arrives through the walker's callbacks and goes to the seat, the talk
 * or the hands, depending on that state. While walking, `update` looks for a `target`, and E turns
 * it into a sitting or a talk. Both freeze the walker and release the pointer until `escape`, or
 * the end of the talk, gives control back.
 */
import type { SessionHud } from "../../kit/hud/SessionHud";
import type { SceneClock } from "../../kit/SceneClock";
import type { Stage } from "../../kit/stage/Stage";
import { WALK_KEYS, Walker } from "../../kit/walk/Walker";
import type { CasinoWorld } from "../CasinoWorld";
import { ndcToPixels, pointerToNdc } from "../camera/pointerToNdc";
import { WalkCamera } from "../camera/WalkCamera";
import type { Say } from "../FloorBubbles";
import { Hands } from "../hands/Hands";
import type { PlayState } from "../PlayState";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { CLUB_STAGE } from "../plan/clubLayout";
import type { PlaySpot } from "../plan/playSpots";
import { roomAt } from "../plan/rooms";
import type { Seat } from "../seats/seatTable";
import type { CasinoSound } from "../sound/CasinoSound";
import { Barks } from "../talk/Barks";
import { Conversation } from "../talk/Conversation";
import { type Talkers, type TalkPartner, talkPartners } from "../talk/talkPartners";
import { ScreenPass, SEAT_RENDER_HEIGHT, WALK_RENDER_HEIGHT } from "./ScreenPass";
import { Seating } from "./Seating";
import { WalkDoors } from "./WalkDoors";
import { findTarget, type WalkTarget } from "./walkTargets";

export interface WalkModeOptions {
  stage: Stage;
  clock: SceneClock;
  world: CasinoWorld;
  sound: CasinoSound;
  say: Say;
  hud: SessionHud;
  play: Pick<PlayState, "persist">;
  openSeat: (spot: PlaySpot) => Seat;
}

const APPLAUSE_S = 2;

/** The casino in the first person. */
export class WalkMode {
  readonly walker = new Walker(CASINO_WALK_SPACE);
  readonly eyes = new WalkCamera();
  readonly doors = new WalkDoors();
  readonly seating: Seating;
  readonly hands: Hands;
  isWalking = false;
  talk: Conversation | null = null;
  /**
   * What E would act on. Refreshed only while walking freely, and cleared as soon as it is used.
   */
  target: WalkTarget<TalkPartner> | null = null;

  readonly #options: WalkModeOptions;
  readonly #barks: Barks;
  readonly #talkers: Talkers;
  readonly #screenPass = new ScreenPass();

  constructor(options: WalkModeOptions) {
    this.#options = options;
    const { walker, eyes, doors } = this;
    const { world, clock, say } = options;
    const { club, bartender } = world;
    const crowd = {
      crew: world.crew.members,
      pitBoss: world.crew.pitBoss,
      bartender,
      club,
      hall: world.hall,
    };
    const seating = new Seating({ ...options, walker, eyes, bartender });
    this.seating = seating;
    this.hands = new Hands({ ...options, walker, doors, crowd, particles: world, camera: eyes.camera });
    this.#barks = new Barks(crowd, clock, say);
    this.#talkers = crowd;
    options.stage.composer.addPass(this.#screenPass);
    walker.onKey = (code, repeat) => this.#handleKey(code, repeat);
    walker.onKeyUp = (code) => code === "KeyF" && this.hands.use(false);
    // A release gets through even when busy, so that something begun before sitting down can still
    // be let go.
    walker.onUse = (isDown) => this.hands.use(isDown && !this.isBusy);
    // With neither a talk nor a seat, the click falls through to `seating`, which ignores it
    // because nothing is under the cursor.
    walker.onClick = (x, y) => (this.talk ? this.#clickTalk(this.talk, x, y) : seating.click(x, y));
    walker.onPointer = (x, y) => seating.point(x, y);
    walker.onWheel = (step) => seating.seat?.game.wheel?.(step);
    walker.onLand = () => options.sound.land();
  }

  /** Seated or talking. */
  get isBusy(): boolean {
    return this.seating.seat !== null || this.talk !== null;
  }

  /** Ends a game or a talk, and returns whether there was one. */
  escape(): boolean {
    return this.seating.endGame() || this.#endTalk();
  }

  enter(): void {
    this.isWalking = true;
    this.walker.reset();
    this.eyes.reset();
    this.hands.setWalking(true);
    this.#applyLook();
  }

  leave(): void {
    // Goes first, so that a running game is closed and persisted, or a talk ended, before the rest
    // is reset.
    this.escape();
    this.isWalking = false;
    this.target = null;
    this.doors.reset();
    this.hands.setWalking(false);
    this.walker.drunk = 0;
    this.walker.frozen = false;
    // Needs `isWalking` to be false already: `#pixelRows` is then null, which turns off the
    // pixelated look and the screen pass.
    this.#applyLook();
  }

  /** False once the user has walked out. */
  update(dt: number): boolean {
    const { walker, doors, eyes, seating } = this;
    const { stage, clock, world } = this.#options;
    walker.update(dt);
    // Stops before the doors, the game or the picture are touched. The caller has to act on the
    // false; nothing here calls `leave`.
    if (walker.exited) return false;
    // The doors come first, because the club's visibility and the choice of talk partners below
    // both read their new state.
    doors.update(walker, dt);
    world.shell.setDoor(doors.exitOpen);
    this.#updateClub(dt);
    if (seating.seat) seating.seat.game.update(dt);
    else if (this.talk) this.talk.update(dt);
    else this.#lookAround();
    // Comes after the game's or the talk's update and before the camera reads `stage.aspect`.
    this.#applyLook();
    if (seating.seat) seating.updateView(dt, clock.time);
    else if (this.talk) eyes.followSeat(this.talk.shot, null, dt, stage.aspect);
    else eyes.followWalker(walker, dt, stage.aspect);
    this.hands.update(dt, this.isBusy);
    this.#screenPass.update(clock.time, walker.drunk);
    return true;
  }

  /** Returns whether the key is used up, and so neither moves nor jumps. */
  #handleKey(code: string, repeat: boolean): boolean {
    // A walking key gets the user up and, by returning false, also starts the walk. Its repeats
    // are swallowed, so holding W while sitting down doesn't end the game at once.
    if (this.isBusy && WALK_KEYS[code]) {
      if (repeat) return true;
      this.escape();
      this.walker.relock();
      return false;
    }
    if (this.seating.seat) {
      this.seating.key(code, repeat);
      return true;
    }
    if (this.talk) {
      if (!repeat) this.talk.key(code);
      // The key may have been the one that finished the talk, so this is checked right away rather
      // than on the next frame.
      if (this.talk.isOver) this.#endTalk();
      return true;
    }
    // The hands are asked before E is handled, so a key they use up never starts a game or a talk.
    if (this.hands.key(code, repeat)) return true;
    if (code === "KeyE" && !repeat) this.#interact();
    // E counts as used even when it repeats or finds no target.
    return code === "KeyE";
  }

  #interact(): void {
    const { target } = this;
    // Cleared before the seat opens, since `#lookAround` doesn't run while busy and would leave
    // the old target standing.
    this.target = null;
    if (target?.kind === "play") this.seating.startGame(this.#options.openSeat(target.spot));
    else if (target) this.#startTalk(target.person);
  }

  #lookAround(): void {
    const { walker, hands } = this;
    // Nothing can be targeted during a blackout. Otherwise `seesClub` is passed along, so the
    // choice of partners can depend on whether the club is in view.
    this.target = hands.isBlackedOut
      ? null
      : findTarget(walker, talkPartners(this.#talkers, walker, this.doors.seesClub));
    this.#barks.overhear(walker, hands.hotbar.buzz);
  }

  #startTalk(partner: TalkPartner): void {
    this.talk = new Conversation(partner, this.walker, this.eyes.camera.position);
    this.eyes.sitDown();
    this.walker.frozen = true;
    this.walker.unlock();
  }

  #clickTalk(talk: Conversation, clientX: number, clientY: number): void {
    const { context, width, height } = this.#options.stage;
    // Goes from the window's coordinates through the −1 to 1 range to the stage's pixels, because
    // the canvas may be shown at another size than the stage's width and height.
    talk.click(...ndcToPixels(pointerToNdc(context.canvas, clientX, clientY), width, height));
    if (talk.isOver) this.#endTalk();
  }

  #endTalk(): boolean {
    // The false lets `escape` report that there was nothing to end.
    if (!this.talk) return false;
    this.talk.end();
    this.talk = null;
    this.eyes.standUp();
    this.walker.frozen = false;
    return true;
  }

  /** Null where the picture must be crisp, so that screens can be read. */
  get #pixelRows(): number | null {
    if (!this.isWalking) return null;
    // A seat decides before the room does. Unless it is crisp, it gets 480 × 1.9 = 912 rows
    // instead of the 480 for walking.
    if (this.seating.seat) return this.seating.seat.isCrisp ? null : SEAT_RENDER_HEIGHT;
    return roomAt(this.walker.x, this.walker.z) === "research" ? null : WALK_RENDER_HEIGHT;
  }

  /** While nobody can see into it, the club is neither drawn nor moved. */
  #updateClub(dt: number): void {
    const { world, clock, sound } = this.#options;
    const { club } = world;
    club.setDoor(this.doors.clubOpen);
    club.inside.visible = this.doors.seesClub;
    this.#barks.guardStage(this.walker);
    // The order of the two tests matters: a hidden club is never updated. When `update` returns
    // true, the applause and the cheering follow. `guardStage` above runs in either case.
    if (!club.inside.visible || !club.update(dt, clock.time)) return;
    sound.applause(APPLAUSE_S, CLUB_STAGE);
    this.#barks.cheer();
  }

  #applyLook(): void {
    const { stage, world } = this.#options;
    const rows = this.#pixelRows;
    const scaleBefore = stage.renderScale;
    stage.setPixelated(rows);
    this.#screenPass.enabled = rows !== null;
    // This method runs on every frame, so the world is resized only when the scale has really
    // changed.
    if (stage.renderScale !== scaleBefore) world.resize();
  }
}
