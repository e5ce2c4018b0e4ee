/*
 * Joins the race, its 3D world, camera, overlays and feed into one live view. Snapshots go to the
 * race, the tote board and the feed; the race then reports events to the director, which stages
 * them on the other parts. The frame loop moves all of them by the same time step and draws last.
 * Clicks come in through the stage and choose the racer that the camera follows.
 */
import { makerDomain } from "#model/product/productLinks";
import { activityBeat } from "../kit/beats/activityBeat";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewController, ViewSnapshot } from "../kit/liveView";
import { defaultRng } from "../kit/random";
import { SceneClock } from "../kit/SceneClock";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { LiveScene } from "../kit/stage/LiveScene";
import { Stage } from "../kit/stage/Stage";
import { RaceOverlays } from "./overlays/RaceOverlays";
import { RaceCamera, SADDLE_HEIGHT } from "./RaceCamera";
import { RaceDirector } from "./RaceDirector";
import { RaceWorld } from "./RaceWorld";
import { Race } from "./rules/Race";

const PICK_REACH_PX = 44;

/**
 * Activity of other kinds is ignored by the feed here.
 */
const kindsInFeed = new Set<StagedRecord["ev"]["kind"]>(["manualOrder", "agent", "aiAnalysis"]);

export function createRaceTrackScene(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): LiveViewController {
  return new RaceTrackScene(canvas, width, height);
}

/** The bot's signals walk to a starting gate, and its trades race round an oval until they settle. */
class RaceTrackScene extends LiveScene implements LiveViewController {
  /**
   * Fields are set up in this order because the race needs the clock, and the camera needs both.
   */
  readonly #clock = new SceneClock();
  readonly #race = new Race({
    clock: this.#clock,
    random: defaultRng,
    openedAtMs: Date.now(),
    // The director is looked up when an event comes, because it is made at the end of the
    // constructor. An event raised before then would fail.
    onEvent: (event) => this.#director.show(event),
  });
  readonly #camera = new RaceCamera(this, this.#race, this.#clock);
  readonly #hud = new SessionHud({
    paydayEmoji: "🏆",
    brandColors: ["#FDE68A", "#FBBF24", "#F59E0B"],
    brandSub: `RACE TRACK · ${makerDomain}`,
  });
  readonly #stage: Stage;
  readonly #world: RaceWorld;
  readonly #overlays: RaceOverlays;
  readonly #director: RaceDirector;

  protected readonly loop = new FrameLoop(
    "racetrack",
    (dt) => {
      // The clock goes first, so cues and delayed effects of this frame are timed by its new time.
      this.#clock.advance(dt);
      this.#race.update(dt);
      this.#world.update(dt, this.#clock.time, this.#camera.modes.followed);
      this.#hud.update(dt);
      this.#overlays.update(dt);
      // The camera comes after the race and the world, so it aims at poses that have already
      // moved, and a cue made in this frame takes effect at once.
      this.#camera.update(dt, this.#stage.aspect, this.#world.effects.hasFireworks);
      this.#stage.draw(() => this.#overlays.draw(this.#camera.modes.followed));
    },
    () => this.#stage.finishFrame(),
  );

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    super();
    const [clock, race, camera, hud] = [this.#clock, this.#race, this.#camera, this.#hud];
    const stage = new Stage(canvas, camera.orbit.camera, {
      exposure: 1.05,
      bloom: { strength: 0.62, radius: 0.42, threshold: 0.88 },
    });
    const world = new RaceWorld(stage.scene, race);
    const overlays = new RaceOverlays({ stage, race, hud, world });
    this.#stage = stage;
    this.#world = world;
    this.#overlays = overlays;
    this.#director = new RaceDirector({ clock, world, camera, hud, overlays });
    stage.setInput((target) => camera.orbit.attach(target, (event) => this.#click(event)));
    // Must stay after the fields are set, since setOutput uses both the stage and the world.
    this.setOutput(canvas, width, height);
  }

  protected get modes() {
    return this.#camera.modes;
  }

  dispose(): void {
    // The loop stops first, so that no frame is drawn on a stage that has been disposed of.
    this.loop.stop();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    // The stage takes its new size first, because the world scales its points by the stage's
    // height and render scale.
    this.#stage.setOutput(canvas, width, height);
    this.#world.resize(this.#stage);
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#race.ingest(snapshot);
    this.#world.tote.ingest(snapshot);
    this.#hud.ingest(snapshot);
  }

  activity({ ev }: StagedRecord): void {
    const beat = kindsInFeed.has(ev.kind) ? activityBeat(ev) : null;
    // A beat must also belong to the desk or the research room; others, and kinds without a beat,
    // leave no line.
    if (beat?.room === "desk" || beat?.room === "research") this.#hud.log(beat.log, beat.tone);
  }

  payday(event: PaydayEvent): void {
    this.#director.payday(event);
  }

  #click(event: PointerEvent): void {
    // Racers that the herd had no room for aren't drawn, so they can't be picked either.
    const onTrack = this.#world.shownRacers.filter(({ isOnTrack }) => isOnTrack);
    const racer = this.#stage.pick(
      event,
      onTrack,
      ({ pose }) => ({ ...pose, y: SADDLE_HEIGHT }),
      PICK_REACH_PX,
    );
    // Passed on even when no racer is within reach, so the modes decide what an empty click means.
    this.#camera.modes.click(racer);
  }
}
