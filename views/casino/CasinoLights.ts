import { Color, DirectionalLight, Fog, HemisphereLight, type Scene } from "three";
import type { FloorPoint } from "./plan/floorPoint";

const WALK_FOG = { near: 7, far: 30 };
/** Beyond any camera's reach. Taking the fog out of the scene would compile every shader anew. */
const NO_FOG = { near: 1000, far: 2000 };
const SUN_FOLLOW_SHARE = 0.3;

/** The light, the backdrop and the haze of the whole casino. */
export class CasinoLights {
  readonly #sun = new DirectionalLight("#ffd6a8", 1.75);
  readonly #fog = new Fog("#0d0709", NO_FOG.near, NO_FOG.far);

  constructor(scene: Scene) {
    const sun = this.#sun;
    sun.position.set(-9, 24, 13);
    sun.castShadow = true;
    sun.shadow.mapSize.set(2048, 2048);
    Object.assign(sun.shadow, { bias: -0.0004, normalBias: 0.03, radius: 3 });
    Object.assign(sun.shadow.camera, { left: -24, right: 24, bottom: -19, top: 19, near: 1, far: 70 });
    const fill = new DirectionalLight("#a99cff", 0.45);
    fill.position.set(14, 9, 16);
    scene.add(new HemisphereLight("#ffe1b8", "#3a1420", 0.9), sun, sun.target, fill);
    scene.background = new Color("#07040a");
    scene.fog = this.#fog;
  }

  setWalking(isWalking: boolean): void {
    Object.assign(this.#fog, isWalking ? WALK_FOG : NO_FOG);
    if (isWalking) this.#sun.target.position.set(0, 0, 0);
  }

  /** Keeps the shadows where the overview looks. */
  follow({ x, z }: FloorPoint): void {
    this.#sun.target.position.set(SUN_FOLLOW_SHARE * x, 0, SUN_FOLLOW_SHARE * z);
  }
}
