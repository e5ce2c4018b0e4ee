import { SmokeParticles } from "../kit/particles/SmokeParticles";
import type { Stage } from "../kit/stage/Stage";
import { CasinoLights } from "./CasinoLights";

/** All that stands in the 3D scene. */
export class CasinoWorld {
  readonly lights: CasinoLights;
  readonly smoke = new SmokeParticles();
  readonly #stage: Stage;

  constructor(stage: Stage) {
    this.#stage = stage;
    this.lights = new CasinoLights(stage.scene);
    stage.scene.add(this.smoke.points);
  }

  /** After any change of the 3D picture's size. */
  resize(): void {
    const { height, renderScale } = this.#stage;
    this.smoke.setViewHeight(height * renderScale);
  }

  setWalking(isWalking: boolean): void {
    this.lights.setWalking(isWalking);
  }

  update(dt: number): void {
    this.smoke.update(dt);
  }
}
