import { Color, DirectionalLight, HemisphereLight, type Scene } from "three";
import type { Stage } from "../kit/stage/Stage";
import { RaceCourse } from "./course/RaceCourse";
import { RaceEffects } from "./effects/RaceEffects";
import { HerdMesh } from "./herd/HerdMesh";
import { paintTitleSign } from "./overlays/paintTitleSign";
import { ToteBoard } from "./overlays/ToteBoard";
import type { Race } from "./rules/Race";
import type { Racer } from "./rules/Racer";

const STALL_UNLOAD_PER_S = 2;

/** Everything that stands in the 3D scene. It shows a race and decides nothing. */
export class RaceWorld {
  readonly course = new RaceCourse(paintTitleSign());
  readonly effects = new RaceEffects(this.course);
  readonly tote = new ToteBoard();
  /** Those that the herd has room for in this frame. Only they get a label, and can be picked. */
  readonly shownRacers: Racer[] = [];
  readonly #herd = new HerdMesh(this.course.glowTex);
  readonly #race: Race;
  #shownCount = 0;

  constructor(scene: Scene, race: Race) {
    this.#race = race;
    lightNightMeet(scene);
    scene.add(this.course.group, this.tote.mesh, this.#herd.group, this.effects.group);
  }

  /** Points are sized in pixels, so they must grow with the picture. */
  resize({ height, renderScale }: Stage): void {
    this.effects.setPixelScale(Math.max(0.6, height / 720) * renderScale);
    this.course.setPixelScale(Math.max(0.75, height / 720) * renderScale);
  }

  update(dt: number, time: number, followed: Racer | null): void {
    this.#loadStalls(dt);
    this.#showHorses(dt, followed);
    this.effects.update(dt);
    this.course.update(dt, time);
    this.tote.update(dt, this.#race);
  }

  #loadStalls(dt: number): void {
    const { stalls } = this.course;
    for (const stall of stalls) stall.load = Math.max(0, stall.load - STALL_UNLOAD_PER_S * dt);
    for (const runner of this.#race.runners) {
      const stall = stalls[runner.stall];
      if (stall) stall.load = Math.max(stall.load, runner.stallLoad);
    }
  }

  #showHorses(dt: number, followed: Racer | null): void {
    if (followed) followed.pose.glow = 1;
    this.#herd.begin();
    for (const runner of this.#race.runners) this.#herd.add(runner.pose);
    const { racers, lastBreak } = this.#race;
    // In a field larger than the herd, those that a camera may be on come first.
    const isFeatured = (racer: Racer) => racer === followed || racer === lastBreak || racer.state !== "race";
    this.#shownCount = 0;
    for (const racer of racers) if (isFeatured(racer)) this.#showRacer(racer, dt);
    for (const racer of racers) if (!isFeatured(racer)) this.#showRacer(racer, dt);
    // Cut only now: an emptied list would be allocated anew in every frame.
    this.shownRacers.length = this.#shownCount;
    this.#herd.end();
  }

  #showRacer(racer: Racer, dt: number): void {
    if (!this.#herd.add(racer.pose)) return;
    this.shownRacers[this.#shownCount++] = racer;
    if (racer.state !== "break") this.course.gate.makeWayFor(racer);
    this.effects.kickUpDust(racer, racer.state === "sprint", dt);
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
