/*
 * Builds the penthouse view and joins its parts: the office turns snapshots and activity into desk
 * changes and agent calls, and its two callbacks pass these on to the stations, video wall,
 * camera, overlays and HUD. A frame loop advances those parts and then draws them on the stage.
 * The stage has one active camera and one input handler at a time, and both are exchanged together
 * when the camera switches. Construction order matters, since later parts are given earlier ones.
 */
import { LinearToneMapping } from "three";
import { seatLabel } from "#model/agents/seats/seatRecord";
import { makerDomain } from "#model/product/productLinks";
import { activityBus } from "#ui/shell/activity/activityBus";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import { toolCallBeat } from "../kit/beats/toolCallBeat";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewController, ViewSnapshot } from "../kit/liveView";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { LiveScene } from "../kit/stage/LiveScene";
import { Stage } from "../kit/stage/Stage";
import { PenthouseCamera } from "./camera/PenthouseCamera";
import { DeskStations } from "./desks/DeskStations";
import { VideoWall } from "./monitors/VideoWall";
import { PenthouseOverlays } from "./overlays/PenthouseOverlays";
import { PenthouseRoom } from "./room/PenthouseRoom";
import type { AgentDesk } from "./rules/agentDesk";
import { Office, type PenthouseExtra } from "./rules/Office";

const PICK_REACH_PX = 120;
const PAYDAY_CHEER_S = 2.4;

export function createPenthouseScene(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): LiveViewController<PenthouseExtra> {
  return new PenthouseScene(canvas, width, height);
}

/** Each of the user's agents works at a desk of monitors, in a night office over the city. */
class PenthouseScene extends LiveScene implements LiveViewController<PenthouseExtra> {
  /**
   * Fields are initialised from top to bottom: the stations need the office's book, and the camera
   * needs the stations. The callbacks name fields that do not exist yet, so they must not run
   * while the office is being constructed.
   */
  readonly #office = new Office({
    bus: activityBus,
    now: Date.now,
    onChange: () => this.#showChange(),
    onCall: (desk, event) => this.#actOut(desk, event),
  });
  readonly #stations = new DeskStations(this.#office.book);
  readonly #wall = new VideoWall(this.#office);
  /**
   * The switch callback uses `#stage`, which the constructor assigns later; calling it before then
   * would throw.
   */
  readonly #camera = new PenthouseCamera(this, this.#stations, () => this.#switchCamera());
  readonly #hud = new SessionHud({
    paydayEmoji: "🏆",
    pulseDecay: 0.8,
    brandColors: ["#67E8F9", "#22D3EE", "#818CF8"],
    brandSub: `PENTHOUSE · ${makerDomain}`,
  });
  readonly #stage: Stage;
  readonly #room: PenthouseRoom;
  readonly #overlays: PenthouseOverlays;
  /**
   * The sum of the frames' `dt`, so it stands still while no frame runs, unlike the wall clock in
   * `now`.
   */
  #time = 0;

  /**
   * Reads the stage, room and overlays only when a frame runs, which is why it can be defined
   * before the constructor sets them.
   */
  protected readonly loop = new FrameLoop(
    "penthouse",
    (dt) => {
      this.#time += dt;
      const now = Date.now();
      // First, because the room, stations and wall below are given the eye's position of this same
      // frame.
      this.#camera.update(dt, this.#stage.aspect);
      const eye = this.#camera.active.position;
      this.#room.update(this.#time, eye.y, this.#stage.isPortrait);
      this.#stations.update(dt, this.#time, now, eye);
      this.#wall.update(this.#time, now, eye.x);
      this.#hud.update(dt);
      this.#overlays.update(dt);
      this.#stage.draw(() => this.#overlays.draw());
    },
    () => this.#stage.finishFrame(),
  );

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    super();
    // The stage comes first, as the room needs its scene and the overlays need the stage itself.
    const [camera, stations, hud] = [this.#camera, this.#stations, this.#hud];
    const stage = new Stage(canvas, camera.active, {
      exposure: 1,
      // A filmic curve would grey the monitors' colors and drown the dark furniture.
      toneMapping: LinearToneMapping,
      environmentIntensity: 0.1,
      hasPortraitLayout: true,
      bloom: { strength: 0.3, radius: 0.45, threshold: 0.96 },
    });
    this.#stage = stage;
    this.#room = new PenthouseRoom(stage.scene);
    this.#overlays = new PenthouseOverlays({ stage, camera, stations, hud });
    stage.scene.add(stage.own(stations).group, this.#wall.group);
    // The stage was constructed with a camera but no input; this supplies the input. It has to
    // follow the assignment of `#stage`.
    this.#switchCamera();
    this.setOutput(canvas, width, height);
  }

  /**
   * A getter, because `#camera` does not exist yet while `super()` runs.
   */
  protected get modes() {
    return this.#camera.modes;
  }

  dispose(): void {
    // Before the stage goes, so that no further frame draws on a disposed one.
    this.loop.stop();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    const stage = this.#stage;
    stage.setOutput(canvas, width, height);
    // Read back after the stage has taken the new size. A height of 800 at a render scale of 1.5
    // gives the smoke 1200.
    this.#stations.smoke.setViewHeight(stage.height * stage.renderScale);
  }

  ingest(snapshot: ViewSnapshot & PenthouseExtra): void {
    this.#office.ingest(snapshot);
    this.#hud.ingest(snapshot);
  }

  activity(record: StagedRecord, isReplayed: boolean): void {
    this.#office.activity(record, isReplayed);
  }

  payday(event: PaydayEvent): void {
    this.#hud.payday(event);
    // Everyone cheers, whatever the event says; its details go to the HUD alone.
    for (const station of this.#stations.list) {
      station.character.actor.act("cheer", PAYDAY_CHEER_S);
      station.pulse();
    }
  }

  setWalk(isOn: boolean): void {
    this.#camera.modes.setWalk(isOn);
  }

  escape(): boolean {
    return this.#camera.walk.standUp();
  }

  #showChange(): void {
    // The stations are synced before the camera follows, so that it sees the new layout. The name
    // and the wall are refreshed even if the layout stayed the same.
    if (this.#stations.sync()) this.#camera.followLayout();
    this.#camera.followName();
    this.#wall.invalidate();
  }

  #actOut(desk: AgentDesk, event: AgentCallEvent): void {
    const station = this.#stations.get(desk.id);
    // A call from a desk without a station is dropped whole, its HUD log line included.
    if (!station) return;
    const { text, log, tone } = toolCallBeat(event, seatLabel(desk.who));
    station.pulse();
    station.character.actor.react(event);
    this.#overlays.say(desk.id, text, tone);
    this.#hud.log(log, tone);
    this.#camera.noteCall(desk.id);
  }

  #switchCamera(): void {
    const { active, modes, orbit, walk } = this.#camera;
    this.#stage.setCamera(active);
    // `attach` can be handed over bare, since it is an arrow function that keeps its walker. Desk
    // clicks are wired up for the orbit camera only; on foot the walker handles the pointer.
    this.#stage.setInput(
      modes.isWalking ? walk.walker.attach : (canvas) => orbit.attach(canvas, (event) => this.#click(event)),
    );
  }

  #click(event: PointerEvent): void {
    // Five points stand for each desk, from the character's tag down to the desk itself, and each
    // carries its desk along. Three desks thus give 15 probes.
    const probes = this.#stations.list.flatMap(({ desk, character, top, focus, x, z }) =>
      [character.tagPoint, top, focus, { x, y: 0.8, z: z + 0.75 }, { x, y: 0.7, z }].map((point) => ({
        desk,
        point,
      })),
    );
    // A click that picks nothing still reaches the camera, as null.
    this.#camera.click(this.#stage.pick(event, probes, ({ point }) => point, PICK_REACH_PX)?.desk.id ?? null);
  }
}
