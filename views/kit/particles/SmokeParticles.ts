/*
 * Simulates smoke on the CPU and draws it as one cloud of points. `emit` only resets a puff in the
 * pool; `update` then advances the live ones, copies their state into the buffers and marks these
 * for upload, so a new puff shows from the next update on. A puff's index is also its slot in the
 * buffers and the phase of its wobble.
 */
import { Color, type Points, ShaderMaterial, Vector3, type Vector3Tuple } from "three";
import { defaultRng, type Rng } from "../random";
import { markForUpload, pointCloud } from "./pointCloud";

export interface PuffOptions {
  /** Replaces the random velocity. In metres a second. */
  v?: Readonly<Vector3Tuple>;
  /** The diameter, in metres. */
  size?: number;
  /** Metres of size added a second. */
  grow?: number;
  /** In seconds. */
  life?: number;
  /** The peak opacity. */
  alpha?: number;
}

/**
 * Default lives last at most about 2.4 s, so up to some 640 / 2.4 ≈ 266 puffs a second can fade
 * out before their slots are reused.
 */
const CAPACITY = 640;
/** Speeds in metres a second. To `rise` and `life`, up to their spread is added at random. */
const SMALL_PUFF = { drift: 0.04, rise: 0.26, riseSpread: 0.12, life: 1.6, lifeSpread: 0.8, size: 0.05 };
const BIG_PUFF = { drift: 0.12, rise: 0.35, riseSpread: 0, life: 2.4, lifeSpread: 0, size: 0.12 };
const PEAK_ALPHA = 0.42;
const GROWTH = 0.12;

/**
 * Turns a diameter in metres into pixels. With a projection scale of 2, a half height of 360 and a
 * depth of 3, a puff of 0.1 m measures 0.1 × 2 × 360 / 3 = 24 pixels.
 */
const VERTEX_SHADER = /* glsl */ `
  uniform float halfHeight;
  attribute float size;
  attribute float alpha;
  varying float opacity;
  void main() {
    vec4 clip = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
    opacity = alpha;
    gl_PointSize = size * projectionMatrix[1][1] * halfHeight / clip.w;
    // A dead puff stays where it was; moved out of view, it costs no pixels.
    gl_Position = alpha > 0.0 ? clip : vec4(2.0, 2.0, 2.0, 1.0);
  }`;

/**
 * The fade reaches 0 at half the point's width, which makes its square look round.
 */
const FRAGMENT_SHADER = /* glsl */ `
  uniform vec3 color;
  varying float opacity;
  void main() {
    float alpha = opacity * (1.0 - smoothstep(0.1, 0.5, length(gl_PointCoord - 0.5)));
    if (alpha < 0.001) discard;
    gl_FragColor = vec4(color, alpha);
  }`;

/** A fixed pool of soft puffs that rise, grow and fade. A new puff replaces the oldest, alive or not. */
export class SmokeParticles {
  readonly points: Points;

  readonly #puffs = Array.from({ length: CAPACITY }, () => new Puff());
  readonly #buffers = {
    position: new Float32Array(CAPACITY * 3).fill(-999),
    size: new Float32Array(CAPACITY),
    alpha: new Float32Array(CAPACITY),
  };
  /**
   * The material holds this same object as its uniform, so a new `value` reaches the shader
   * without touching the material.
   */
  readonly #halfHeight = { value: 360 };
  readonly #rng: Rng;
  #next = 0;

  constructor(rng: Rng = defaultRng) {
    this.#rng = rng;
    // Without depth writes, overlapping puffs blend instead of cutting pieces out of each other.
    const material = new ShaderMaterial({
      uniforms: { halfHeight: this.#halfHeight, color: { value: new Color("#c9c2ba") } },
      vertexShader: VERTEX_SHADER,
      fragmentShader: FRAGMENT_SHADER,
      transparent: true,
      depthWrite: false,
    });
    this.points = pointCloud(this.#buffers, material);
    this.points.renderOrder = 2;
  }

  emit(x: number, y: number, z: number, big = false, options?: PuffOptions): void {
    const puff = this.#puffs[this.#next] as Puff;
    this.#next = (this.#next + 1) % CAPACITY;
    const kind = big ? BIG_PUFF : SMALL_PUFF;
    const heading = this.#rng() * 2 * Math.PI;
    const rise = kind.rise + kind.riseSpread * this.#rng();
    puff.position.set(x, y, z);
    puff.velocity.set(Math.cos(heading) * kind.drift, rise, Math.sin(heading) * kind.drift);
    if (options?.v) puff.velocity.fromArray(options.v);
    puff.age = 0;
    // Draws a random number only when no life is given, so that option shifts the later results of
    // a seeded generator.
    puff.life = options?.life ?? kind.life + kind.lifeSpread * this.#rng();
    puff.size = options?.size ?? kind.size;
    puff.growth = options?.grow ?? GROWTH;
    puff.peakAlpha = options?.alpha ?? PEAK_ALPHA;
  }

  update(dt: number): void {
    const { position, size, alpha } = this.#buffers;
    let hasChanged = false;
    for (let slot = 0; slot < CAPACITY; slot++) {
      const puff = this.#puffs[slot] as Puff;
      // Both conditions matter: a puff that has just run out still needs one more pass to write
      // its alpha of 0, and a new one may still have 0 in the buffer.
      if (puff.age >= puff.life && alpha[slot] === 0) continue;
      puff.advance(dt, slot);
      puff.position.toArray(position, slot * 3);
      size[slot] = puff.size;
      alpha[slot] = puff.alpha;
      hasChanged = true;
    }
    if (hasChanged) markForUpload(this.points);
  }

  /** Of the 3D picture, in pixels: the stage's height times its `renderScale`. */
  setViewHeight(height: number): void {
    this.#halfHeight.value = height / 2;
  }
}

class Puff {
  readonly position = new Vector3();
  readonly velocity = new Vector3();
  /**
   * Older than its life, so an unused puff is skipped until `emit` resets it.
   */
  age = 99;
  life = 1;
  size = 0;
  alpha = 0;
  growth = GROWTH;
  peakAlpha = PEAK_ALPHA;

  advance(dt: number, wobblePhase: number): void {
    const { position, velocity } = this;
    this.age += dt;
    // The share of the life used up, held at 1 so that the opacity ends at exactly 0 and never
    // turns negative.
    const spent = this.age < this.life ? this.age / this.life : 1;
    const drag = Math.exp(-1.6 * dt);
    velocity.x = (velocity.x + Math.sin(3 * this.age + wobblePhase) * 0.02 * dt) * drag;
    velocity.z *= drag;
    position.x += velocity.x * dt;
    // The climb slows to half its speed by the end of the life; drag acts on x and z only.
    position.y += velocity.y * dt * (1 - 0.5 * spent);
    position.z += velocity.z * dt;
    this.size += this.growth * dt;
    // Fades in over the first sixth of the life, then out. With a `peakAlpha` of 0.42 it reaches
    // 0.42 × 5/6 = 0.35 there, and 0.21 at half the life.
    this.alpha = Math.min(1, 6 * spent) * (1 - spent) * this.peakAlpha;
  }
}
