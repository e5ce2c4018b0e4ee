/*
 * Simulates short-lived sparks on the CPU and draws them as one cloud of glowing points. `burst`
 * resets sparks in the pool, and `update` moves them, writes their positions and colors into the
 * buffers and marks these for upload, so a burst shows from the next update on. A spark and its
 * buffer entries share one slot.
 */
import {
  AdditiveBlending,
  type BufferGeometry,
  Color,
  type ColorRepresentation,
  type Points,
  PointsMaterial,
  type Texture,
  Vector3,
} from "three";
import { defaultRng, type Rng } from "../random";
import { markForUpload, pointCloud } from "./pointCloud";

interface Spark {
  position: Vector3;
  velocity: Vector3;
  color: Color;
  /** Seconds left. */
  life: number;
}

const OUT_OF_SIGHT = -999;
const GRAVITY = 6;
const FLOOR_Y = 0.03;
/**
 * Counts updates, not seconds: 60 of them leave 0.985^60 ≈ 0.40 of the color. Under additive
 * blending, darker means fainter.
 */
const DIMMING_PER_FRAME = 0.985;

/** A fixed pool of sparks that fly, fall and skid on the floor. A new spark replaces the oldest. */
export class SparkParticles {
  readonly points: Points<BufferGeometry, PointsMaterial>;

  readonly #sparks: Spark[];
  readonly #buffers: Record<"position" | "color", Float32Array>;
  readonly #rng: Rng;
  #next = 0;

  constructor(glowTexture: Texture, capacity = 360, rng: Rng = defaultRng) {
    this.#rng = rng;
    this.#sparks = Array.from({ length: capacity }, () => ({
      position: new Vector3(),
      velocity: new Vector3(),
      color: new Color(),
      life: 0,
    }));
    this.#buffers = {
      position: new Float32Array(capacity * 3).fill(OUT_OF_SIGHT),
      color: new Float32Array(capacity * 3),
    };
    const material = new PointsMaterial({
      size: 10,
      sizeAttenuation: false,
      map: glowTexture,
      vertexColors: true,
      transparent: true,
      depthWrite: false,
      blending: AdditiveBlending,
    });
    this.points = pointCloud(this.#buffers, material);
  }

  /** `speed` is the sideways and `up` the upward speed of an average spark, in metres a second. */
  burst(
    x: number,
    y: number,
    z: number,
    color: ColorRepresentation,
    count: number,
    speed: number,
    up = 1.5,
  ): void {
    const rng = this.#rng;
    // Parsed once, then copied into each spark, because `update` dims a spark's color in place.
    const tint = new Color(color);
    for (let thrown = 0; thrown < count; thrown++) {
      const spark = this.#sparks[this.#next] as Spark;
      // Wraps around, so a burst larger than the pool overwrites its own first sparks.
      this.#next = (this.#next + 1) % this.#sparks.length;
      const heading = rng() * 2 * Math.PI;
      // With draws from 0 to 1, a `speed` of 2 gives 0.8 to 2.4 sideways, and an `up` of 1.5 gives
      // 0.75 to 2.25.
      const sideways = speed * (0.4 + 0.8 * rng());
      spark.position.set(x, y, z);
      spark.velocity.set(Math.cos(heading) * sideways, up * (0.5 + rng()), Math.sin(heading) * sideways);
      spark.color.copy(tint);
      spark.life = 0.5 + 0.5 * rng();
    }
  }

  update(dt: number): void {
    let hasChanged = false;
    for (let slot = 0; slot < this.#sparks.length; slot++) {
      const spark = this.#sparks[slot] as Spark;
      // A spent spark was already moved out of sight by the update that ended it, so its slot
      // needs no more writing.
      if (spark.life <= 0) continue;
      const { position, velocity, color } = spark;
      spark.life -= dt;
      velocity.y -= GRAVITY * dt;
      position.addScaledVector(velocity, dt);
      // Only the height is held at the floor. The sideways velocity stays, so the spark slides on
      // instead of bouncing.
      position.y = spark.life > 0 ? Math.max(FLOOR_Y, position.y) : OUT_OF_SIGHT;
      position.toArray(this.#buffers.position, slot * 3);
      color.multiplyScalar(DIMMING_PER_FRAME).toArray(this.#buffers.color, slot * 3);
      hasChanged = true;
    }
    if (hasChanged) markForUpload(this.points);
  }

  /** The stage's `uiScale` times its `renderScale`. */
  setPixelScale(scale: number): void {
    // In pixels at any distance, as size attenuation is off: a scale of 2 gives 22.
    this.points.material.size = 11 * scale;
  }
}
