import { CrewKit } from "../kit/crew/CrewKit";
import { SmokeParticles } from "../kit/particles/SmokeParticles";
import type { Stage } from "../kit/stage/Stage";
import { CasinoLights } from "./CasinoLights";
import { ClubRoom } from "./club/ClubRoom";

/** All that stands in the 3D scene. */
export class CasinoWorld {
  readonly lights: CasinoLights;
  readonly smoke = new SmokeParticles();
  readonly crewKit = new CrewKit();
  readonly club = new ClubRoom(this.crewKit);
  readonly #stage: Stage;

  constructor(stage: Stage) {
    this.#stage = stage;
    this.lights = new CasinoLights(stage.scene);
    stage.scene.add(this.smoke.points, this.club.group);
  }

  /** After any change of the 3D picture's size. */
  resize(): void {
    const { height, renderScale } = this.#stage;
    this.smoke.setViewHeight(height * renderScale);
  }

  setWalking(isWalking: boolean): void {
    this.lights.setWalking(isWalking);
    this.club.group.visible = isWalking;
  }

  update(dt: number): void {
    this.smoke.update(dt);
  }
}
