import { Color, DirectionalLight, HemisphereLight, type Scene } from "three";
import { activityBeat } from "../kit/beats/activityBeat";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import { CameraModes } from "../kit/camera/CameraModes";
import type { CinemaShot } from "../kit/camera/cameraShot";
import { Orbit } from "../kit/camera/Orbit";
import { makerDomain } from "../kit/hud/drawSessionHud";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewCallbacks, LiveViewController, ViewSnapshot } from "../kit/liveView";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { Stage } from "../kit/stage/Stage";

const OVERVIEW = { tx: 2.6, ty: 0, tz: -1.5, yaw: 0, pitch: 0.86, dist: 33, fov: 38 };

export function createRaceTrackScene(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): LiveViewController {
  return new RaceTrackScene(canvas, width, height);
}

class RaceTrackScene implements LiveViewController {
  onFocusChange: LiveViewCallbacks["onFocusChange"];
  onTourChange: LiveViewCallbacks["onTourChange"];

  readonly #stage: Stage;
  readonly #orbit = new Orbit({
    start: OVERVIEW,
    near: 0.1,
    far: 400,
    pitch: [0.12, 1.4],
    userPitch: [-0.6, 0.45],
    userZoom: [0.4, 1.5],
  });
  readonly #modes = new CameraModes<{ label: string }>({
    view: this,
    orbit: this.#orbit,
    nameOf: ({ label }) => label,
  });
  readonly #hud = new SessionHud({
    paydayEmoji: "🏆",
    brandColors: ["#FDE68A", "#FBBF24", "#F59E0B"],
    brandSub: `RACE TRACK · ${makerDomain}`,
  });
  readonly #loop = new FrameLoop("racetrack", (dt) => {
    this.#hud.update(dt);
    this.#modes.update(dt);
    this.#orbit.move({ ...OVERVIEW, pitch: 0.8, rate: 1.4 }, dt, this.#stage.aspect);
    this.#stage.draw();
    this.#hud.draw(this.#stage);
  });

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    this.#stage = new Stage(canvas, this.#orbit.camera, {
      exposure: 1.05,
      bloom: { strength: 0.62, radius: 0.42, threshold: 0.88 },
    });
    lightNightMeet(this.#stage.scene);
    this.#stage.setInput((target) => this.#orbit.attach(target, () => this.#modes.click(null)));
    this.setOutput(canvas, width, height);
  }

  get fps(): number {
    return this.#loop.fps;
  }

  start(): void {
    this.#loop.start();
  }

  stop(): void {
    this.#loop.stop();
  }

  dispose(): void {
    this.#loop.stop();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    this.#stage.setOutput(canvas, width, height);
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#hud.ingest(snapshot);
  }

  activity({ ev }: StagedRecord): void {
    const beat = activityBeat(ev);
    if (beat?.room === "desk" || beat?.room === "research") this.#hud.log(beat.log, beat.tone);
  }

  payday(event: PaydayEvent): void {
    this.#hud.payday(event);
  }

  setTour(isOn: boolean): void {
    this.#modes.setTour(isOn);
  }

  resetView(): void {
    this.#modes.resetView();
  }

  cine(shot: CinemaShot | null): void {
    this.#modes.cine(shot);
  }
}

function lightNightMeet(scene: Scene): void {
  const key = new DirectionalLight("#FFF0D6", 2.1);
  key.position.set(-8, 16, 12);
  const fill = new DirectionalLight("#A9C4FF", 0.9);
  fill.position.set(12, 10, -14);
  scene.background = new Color("#04060d");
  scene.add(new HemisphereLight("#8EA2D8", "#20160E", 0.75), key, fill);
}
