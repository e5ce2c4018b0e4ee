/*
 * Wires the casino together and drives it frame by frame. Snapshots, records and paydays from
 * outside go to the floor's activity, the hud and the play state, and the frame loop then updates
 * the world, the overlays and the camera. The walk, the activity and the overlays are built from
 * one set of parts, so they work on the same stage, clock, sound and play state. The overview and
 * the walk take turns on the stage, each with its own camera and input.
 */
import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import type { CinemaShot } from "../kit/camera/cameraShot";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewController, ViewSnapshot } from "../kit/liveView";
import { SceneClock } from "../kit/SceneClock";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { LiveScene } from "../kit/stage/LiveScene";
import { Stage } from "../kit/stage/Stage";
import { CasinoWorld } from "./CasinoWorld";
import { OverviewCamera } from "./camera/OverviewCamera";
import { FloorActivity } from "./FloorActivity";
import { FloorBubbles } from "./FloorBubbles";
import { CasinoOverlays } from "./overlays/CasinoOverlays";
import { PlayState } from "./PlayState";
import { RoomHeat } from "./RoomHeat";
import { openSeat } from "./seats/seatTable";
import { Ambience } from "./sound/Ambience";
import { CasinoSound } from "./sound/CasinoSound";
import { createSeatHost } from "./walk/createSeatHost";
import { WalkMode } from "./walk/WalkMode";

export function createCasinoScene(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): LiveViewController {
  return new CasinoScene(canvas, width, height);
}

/** A crew stages the bot's work room by room, and the user can walk in and play on play chips. */
class CasinoScene extends LiveScene implements LiveViewController {
  readonly #clock = new SceneClock();
  readonly #sound = new CasinoSound();
  readonly #speech = new FloorBubbles();
  readonly #rooms = new RoomHeat();
  readonly #hud = new SessionHud({
    paydayEmoji: "💰",
    brandColors: ["#FDE68A", "#F2C66D", "#F472B6"],
    brandSub: "AGENT HUB · CASINO",
  });
  readonly #play = new PlayState((text, tone) => this.#hud.log(text, tone));
  /**
   * Field initializers run from top to bottom, before the rest of the constructor, so the clock
   * and the rooms have to be declared above this. `onWalk` must not fire until the constructor has
   * set the stage, the world and the walk, which `#switchMode` uses.
   */
  readonly #overview = new OverviewCamera({
    view: this,
    clock: this.#clock,
    rooms: this.#rooms,
    onWalk: (isOn) => this.#switchMode(isOn),
  });
  readonly #stage: Stage;
  readonly #world: CasinoWorld;
  readonly #walk: WalkMode;
  readonly #activity: FloorActivity;
  readonly #ambience: Ambience;
  readonly #overlays: CasinoOverlays;

  protected readonly loop = new FrameLoop(
    "agent-hub",
    (dt) => {
      // Updating comes first, so the picture shows the state of its own frame.
      this.#update(dt);
      this.#stage.draw(this.#overlays.draw);
    },
    () => this.#stage.finishFrame(),
  );

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    super();
    const stage = new Stage(canvas, this.#overview.camera, {
      exposure: 1.05,
      bloom: { strength: 0.4, radius: 0.3, threshold: 1.05 },
      hasShadows: true,
      environmentIntensity: 0.3,
      hasPortraitLayout: true,
    });
    const [sound, speech, rooms, hud, play] = [this.#sound, this.#speech, this.#rooms, this.#hud, this.#play];
    const world = new CasinoWorld(stage);
    const parts = { stage, world, clock: this.#clock, sound, speech, say: speech.say, rooms, hud, play };
    // The walk and the activity need each other. `openSeat` reads `activity` when a seat is
    // opened, not here; a call before the next statement has finished would throw. The type is
    // spelled out because the initializer mentions `walk` itself.
    const walk: WalkMode = new WalkMode({
      ...parts,
      openSeat: (spot) =>
        openSeat(createSeatHost({ ...parts, guests: activity.guests, hands: walk.hands }), spot),
    });
    const activity = new FloorActivity({ ...parts, walk });
    const ambience = new Ambience(sound, walk, speech);
    this.#stage = stage;
    this.#world = world;
    this.#walk = walk;
    this.#activity = activity;
    this.#ambience = ambience;
    this.#overlays = new CasinoOverlays({ ...parts, overview: this.#overview, walk, activity, ambience });
    stage.setInput(this.#overview.attach);
    // Has to come after the fields are set, as it reaches the stage and the world through them.
    this.setOutput(canvas, width, height);
    // A window that closes disposes nothing.
    window.addEventListener("pagehide", this.#cashOut);
  }

  protected get modes() {
    return this.#overview.modes;
  }

  override start(): void {
    this.loop.start();
    this.#sound.start();
  }

  override stop(): void {
    this.loop.stop();
    this.#sound.stop();
  }

  dispose(): void {
    this.loop.stop();
    // `#cashOut` is one arrow function kept in a field, so this removes the very listener that was
    // added. A window that closes later then doesn't save for a disposed scene.
    window.removeEventListener("pagehide", this.#cashOut);
    this.#cashOut();
    this.#sound.dispose();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    // The stage goes first: the world and the overview read its new size and aspect.
    this.#stage.setOutput(canvas, width, height);
    this.#world.resize();
    this.#overview.fit(this.#stage.aspect);
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#activity.ingest(snapshot);
    this.#hud.ingest(snapshot);
    this.#play.ingest(snapshot);
    // Comes after `#play.ingest`, so the board is read once the play state has taken in this
    // snapshot.
    this.#world.hall.setBoard(this.#play.board);
  }

  marketsWanted(): string[] {
    return this.#play.marketsWanted();
  }

  marketsRead(markets: MarketDetail[]): void {
    this.#play.marketsRead(markets);
  }

  activity(record: StagedRecord, isReplayed: boolean): void {
    this.#activity.director.activity(record, isReplayed);
  }

  scriptLog(name: string | null, lines: string[]): void {
    this.#activity.director.scriptLog(name, lines);
  }

  payday(event: PaydayEvent): void {
    this.#hud.payday(event);
    this.#activity.director.payday();
    this.#rooms.heat("vault", 3);
    this.#overview.showPayday();
  }

  override cine(shot: CinemaShot | null): void {
    this.#overview.cine(shot);
  }

  setWalk(isOn: boolean): void {
    // Asks the overview's modes; the switch itself is the work of `#switchMode`, which the
    // overview gets as `onWalk`.
    this.#overview.modes.setWalk(isOn);
  }

  escape(): boolean {
    return this.#walk.escape();
  }

  soundMuted(): boolean {
    return this.#sound.muted;
  }

  setSoundMuted(isMuted: boolean): void {
    this.#sound.setMuted(isMuted);
  }

  /** Chips that lie on the roulette's felt come back before the save is written. */
  readonly #cashOut = (): void => {
    this.#walk.seating.endGame();
    this.#play.persist();
  };

  #switchMode(isWalking: boolean): void {
    const walk = this.#walk;
    if (isWalking) walk.enter();
    else walk.leave();
    this.#world.setWalking(isWalking);
    // Camera and input change together, or the user would steer a view that isn't drawn.
    this.#stage.setCamera(isWalking ? walk.eyes.camera : this.#overview.camera);
    this.#stage.setInput(isWalking ? walk.walker.attach : this.#overview.attach);
  }

  #update(dt: number): void {
    // The clock moves first, since `#world.update` gets its time.
    this.#clock.advance(dt);
    this.#world.hall.setTickets(this.#play.save.tickets);
    this.#activity.update(dt);
    this.#world.update(dt, this.#clock.time);
    this.#speech.update(dt);
    this.#rooms.update(dt);
    this.#hud.update(dt);
    this.#overlays.update(dt);
    this.#updateCamera(dt);
    this.#ambience.update(dt, this.#walk.hands.hotbar.blackAlpha);
  }

  #updateCamera(dt: number): void {
    // Walking goes on while `walk.update` returns true. When it returns false, the same frame
    // turns walking off and moves the overview. `setWalk(false)` runs in every overview frame, so
    // it has to stay cheap and change nothing when walking is already off. The lights follow the
    // overview alone; during a walk the sun keeps aiming at the origin, where `setWalking` put it.
    if (this.#walk.isWalking && this.#walk.update(dt)) return;
    this.setWalk(false);
    this.#overview.update(dt);
    this.#world.lights.follow(this.#overview.target);
  }
}
