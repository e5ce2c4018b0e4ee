/*
 * Turns what the held item does into smoke, sparks, light and bullet holes in the hall's scene.
 * Effects of the item itself start from an ember, muzzle or mouth position that the view converts
 * with the hall camera, so they line up with an item drawn in a separate scene. Wisps and breath
 * are metered by frame time, while sparks and shots are one-off calls. The muzzle light stays in
 * the scene at zero intensity until a shot and has to be faded each frame.
 */
import { type Camera, type Object3D, PointLight, type Ray, Vector3 } from "three";
import type { SmokeParticles } from "../../kit/particles/SmokeParticles";
import type { SparkParticles } from "../../kit/particles/SparkParticles";
import { defaultRng, randomBetween } from "../../kit/random";
import { BulletHoleDecals } from "./BulletHoleDecals";
import type { HeldItemView } from "./HeldItemView";
import type { HotbarState } from "./HotbarState";
import type { SurfaceHit } from "./shotHit";

export interface Particles {
  readonly smoke: SmokeParticles;
  readonly sparks: SparkParticles;
}

const WISP = { size: 0.006, grow: 0.035, life: 1.5, alpha: 0.35, v: [0, 0.16, 0] } as const;
const WISP_EVERY_S = { resting: 0.16, inUse: 0.5 };
const BREATH = { grow: 0.22, alpha: 0.22 };
const POWDER_SMOKE = { size: 0.025, grow: 0.16, alpha: 0.45 };
const DUST = { size: 0.04, grow: 0.12, life: 0.8, alpha: 0.35 };
const EMBER_SPARKS = {
  flick: { color: "#ff7a2a", count: 4, spread: 0.6, lift: 0.6 },
  lit: { color: "#ffd27a", count: 3, spread: 0.25, lift: 0.4 },
};
const MUZZLE_LIGHT = { intensity: 16, decay: 38 };

/**
 * Scratch vectors shared by the methods below and overwritten by the next call, so their
 * coordinates are read out at once.
 */
const point = new Vector3();
const forward = new Vector3();
const jitter = (most: number) => randomBetween(-most, most);

/** The smoke, sparks, light and holes that the held item leaves in the hall. */
export class HandEffects {
  readonly #holes = new BulletHoleDecals();
  readonly #muzzleLight = new PointLight("#ffc77a", 0, 14);
  #wispInS = 0;
  readonly #particles: Particles;
  readonly #view: HeldItemView;
  readonly #camera: Camera;

  constructor(scene: Object3D, particles: Particles, view: HeldItemView, camera: Camera) {
    this.#particles = particles;
    this.#view = view;
    this.#camera = camera;
    scene.add(this.#holes.mesh, this.#muzzleLight);
  }

  fadeMuzzleLight(dt: number): void {
    // The exponential keeps the fade independent of the frame rate: at 60 frames a second one step
    // takes 16 to about 8.5.
    this.#muzzleLight.intensity *= Math.exp(-MUZZLE_LIGHT.decay * dt);
  }

  darken(): void {
    this.#muzzleLight.intensity = 0;
  }

  /** The ember's wisp, and the breath after a drag. */
  smoke(hotbar: HotbarState, dt: number): void {
    this.#wispInS -= dt;
    if (hotbar.shown === "cig" && hotbar.lit && hotbar.lower < 0.5 && this.#wispInS <= 0) {
      // Set afresh rather than added to, so time with the cigarette away builds up no backlog of
      // wisps.
      this.#wispInS = hotbar.using ? WISP_EVERY_S.inUse : WISP_EVERY_S.resting;
      const { x, y, z } = this.#view.emberInHall(this.#camera, point);
      this.#particles.smoke.emit(x, y + 0.004, z, false, WISP);
    }
    if (hotbar.exhale <= 0) return;
    // Two chances per frame that average out to a rate per second: with uniform draws about 60
    // puffs at exhaleK 1 and 47 at 0.5.
    if (defaultRng() < dt * (14 + 26 * hotbar.exhaleK)) this.#breathe();
    if (defaultRng() < dt * 20) this.#breathe();
  }

  sparkAtEmber(kind: keyof typeof EMBER_SPARKS): void {
    const { color, count, spread, lift } = EMBER_SPARKS[kind];
    const { x, y, z } = this.#view.emberInHall(this.#camera, point);
    this.#particles.sparks.burst(x, y, z, color, count, spread, lift);
  }

  shot({ direction }: Ray, hit: SurfaceHit | null): void {
    const { smoke, sparks } = this.#particles;
    // The light's own position is the output vector, so this call also moves the light to the
    // muzzle.
    const muzzle = this.#view.muzzleInHall(this.#camera, this.#muzzleLight.position);
    this.#muzzleLight.intensity = MUZZLE_LIGHT.intensity;
    for (let puff = 0; puff < 3; puff++) {
      smoke.emit(muzzle.x, muzzle.y, muzzle.z, false, {
        ...POWDER_SMOKE,
        life: randomBetween(0.9, 1.3),
        v: [0.5 * direction.x + jitter(0.05), 0.12, 0.5 * direction.z + jitter(0.05)],
      });
    }
    if (!hit) return;
    const { normal } = hit;
    this.#holes.add(hit.point, normal);
    // Copied so that hit.point keeps its value, then lifted 0.05 along the normal so that sparks
    // and dust start clear of the surface.
    const { x, y, z } = point.copy(hit.point).addScaledVector(normal, 0.05);
    sparks.burst(x, y, z, "#FFD27A", 9, 1.2, 1.1);
    for (let puff = 0; puff < 2; puff++)
      smoke.emit(x, y, z, false, { ...DUST, v: [0.3 * normal.x, 0.05, 0.3 * normal.z] });
  }

  #breathe(): void {
    const { x, y, z } = this.#view.mouthInHall(this.#camera, point);
    this.#camera.getWorldDirection(forward).multiplyScalar(randomBetween(0.5, 1));
    this.#particles.smoke.emit(x, y, z, true, {
      ...BREATH,
      size: randomBetween(0.03, 0.055),
      life: randomBetween(1.9, 2.7),
      v: [forward.x + jitter(0.075), forward.y + randomBetween(0.06, 0.14), forward.z + jitter(0.075)],
    });
  }
}
