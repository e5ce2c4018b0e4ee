import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import type { CinemaShot } from "../kit/camera/cameraShot";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewCallbacks, LiveViewController, ViewSnapshot } from "../kit/liveView";
import { SceneClock } from "../kit/SceneClock";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { Stage } from "../kit/stage/Stage";
import { CasinoWorld } from "./CasinoWorld";
import { OverviewCamera } from "./camera/OverviewCamera";
import { FloorActivity } from "./FloorActivity";
import { FloorBubbles } from "./FloorBubbles";
import { CasinoOverlays } from "./overlays/CasinoOverlays";
import { PlayState } from "./PlayState";
import type { PlaySpot } from "./plan/playSpots";
import { RoomHeat } from "./RoomHeat";
import { openSeat, type Seat } from "./seats/seatTable";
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
class CasinoScene implements LiveViewController {
  onFocusChange: LiveViewCallbacks["onFocusChange"];
  onTourChange: LiveViewCallbacks["onTourChange"];
  onWalkChange: LiveViewCallbacks["onWalkChange"];

  readonly #clock = new SceneClock();
  readonly #audio = new CasinoSound();
  readonly #speech = new FloorBubbles();
  readonly #rooms = new RoomHeat();
  readonly #hud = new SessionHud({
    paydayEmoji: "💰",
    brandColors: ["#FDE68A", "#F2C66D", "#F472B6"],
    brandSub: "AGENT HUB · CASINO",
  });
  readonly #play = new PlayState((text, tone) => this.#hud.log(text, tone));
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

  readonly #loop = new FrameLoop(
    "agent-hub",
    (dt) => {
      this.#update(dt);
      this.#stage.draw(this.#overlays.draw);
    },
    () => this.#stage.finishFrame(),
  );

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    const clock = this.#clock;
    const stage = new Stage(canvas, this.#overview.camera, {
      exposure: 1.05,
      bloom: { strength: 0.4, radius: 0.3, threshold: 1.05 },
      hasShadows: true,
      environmentIntensity: 0.3,
      hasPortraitLayout: true,
    });
    const world = new CasinoWorld(stage);
    this.#stage = stage;
    this.#world = world;
    this.#walk = new WalkMode({
      stage,
      clock,
      world,
      sound: this.#audio,
      say: this.#speech.say,
      hud: this.#hud,
      persist: this.#play.persist,
      openSeat: (spot) => this.#openSeat(spot),
    });
    this.#activity = new FloorActivity({
      clock,
      world,
      walk: this.#walk,
      play: this.#play,
      speech: this.#speech,
      rooms: this.#rooms,
      hud: this.#hud,
      sound: this.#audio,
    });
    this.#ambience = new Ambience(this.#audio, this.#walk, this.#speech);
    this.#overlays = new CasinoOverlays({
      stage,
      overview: this.#overview,
      walk: this.#walk,
      hud: this.#hud,
      speech: this.#speech,
      rooms: this.#rooms,
      play: this.#play,
      ambience: this.#ambience,
      activity: this.#activity,
    });
    stage.setInput(this.#overview.attach);
    this.setOutput(canvas, width, height);
  }

  get fps(): number {
    return this.#loop.fps;
  }

  start(): void {
    this.#loop.start();
    this.#audio.start();
  }

  stop(): void {
    this.#loop.stop();
    this.#audio.stop();
  }

  dispose(): void {
    this.#loop.stop();
    // Chips that lie on the roulette's felt come back before the save is written.
    this.#walk.seating.endGame();
    this.#play.persist();
    this.#audio.dispose();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    this.#stage.setOutput(canvas, width, height);
    this.#world.resize();
    this.#overview.fit(this.#stage.aspect);
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#activity.ingest(snapshot);
    this.#hud.ingest(snapshot);
    this.#play.ingest(snapshot);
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
    this.#speech.say("captain", "PAYDAY! 💰💰💰", "gold", { force: true, big: true, life: 3.5 });
    this.#rooms.heat("vault", 3);
    this.#overview.showPayday();
  }

  setTour(isOn: boolean): void {
    this.#overview.modes.setTour(isOn);
  }

  resetView(): void {
    this.#overview.modes.resetView();
  }

  cine(shot: CinemaShot | null): void {
    this.#overview.cine(shot);
  }

  setWalk(isOn: boolean): void {
    this.#overview.modes.setWalk(isOn);
  }

  escape(): boolean {
    return this.#walk.escape();
  }

  soundMuted(): boolean {
    return this.#audio.muted;
  }

  setSoundMuted(isMuted: boolean): void {
    this.#audio.setMuted(isMuted);
  }

  #openSeat(spot: PlaySpot): Seat {
    const host = createSeatHost({
      world: this.#world,
      play: this.#play,
      guests: this.#activity.guests,
      hands: this.#walk.hands,
      hud: this.#hud,
      sound: this.#audio,
      say: this.#speech.say,
    });
    return openSeat(host, spot);
  }

  #switchMode(isWalking: boolean): void {
    const walk = this.#walk;
    if (isWalking) walk.enter();
    else walk.leave();
    this.#world.setWalking(isWalking);
    this.#stage.setCamera(isWalking ? walk.eyes.camera : this.#overview.camera);
    this.#stage.setInput(isWalking ? walk.walker.attach : this.#overview.attach);
  }

  #update(dt: number): void {
    this.#clock.advance(dt);
    this.#world.hall.setTickets(this.#play.save.tickets);
    this.#activity.update(dt);
    this.#world.update(dt, this.#clock.time);
    this.#speech.update(dt);
    this.#rooms.update(dt);
    this.#hud.update(dt);
    this.#updateCamera(dt);
    this.#ambience.update(dt, this.#walk.hands.hotbar.blackAlpha);
  }

  #updateCamera(dt: number): void {
    if (this.#walk.isWalking && this.#walk.update(dt)) return;
    this.setWalk(false);
    this.#overview.update(dt);
    this.#world.lights.follow(this.#overview.target);
  }
}
