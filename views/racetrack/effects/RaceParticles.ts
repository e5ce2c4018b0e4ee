/*
 * Simulates a fixed pool of particles on the CPU and draws it as one point cloud. A particle and
 * its entries in the four buffers share a slot number, which ties the two together. `emit` fills
 * the next slot, and `burst` calls it with random directions. `update` moves what is alive, writes
 * it to the buffers and marks them for upload, so it has to run each frame for anything to show.
 */
import { AdditiveBlending, type Points, ShaderMaterial, Vector3 } from "three";
import { smoothstep } from "../../kit/math";
import { markForUpload, pointCloud } from "../../kit/particles/pointCloud";
import { defaultRng, type Rng } from "../../kit/random";
import { cachedColor } from "../../kit/stage/cachedColor";
import type { Point } from "../course/courseGeometry";

export interface Emission extends Point {
  vx?: number;
  vy?: number;
  vz?: number;
  color: string;
  size: number;
  /** In seconds. */
  life: number;
  /**
   * The share of velocity lost per second, none if left out. A drag of 2.2 over 0.1 seconds leaves
   * 78%.
   */
  drag?: number;
  /**
   * Above zero, it also makes the particle stop at the ground. Without it, a particle can sink
   * through.
   */
  gravity?: number;
  /** With a home, the particle flies there in an arc, whatever its velocity, drag and gravity. */
  home?: Point;
}

export interface Burst {
  count: number;
  /**
   * The middle of a range: each particle gets 0.4 to 1.2 times this.
   */
  speed: number;
  size: number;
  life: number;
  gravity?: number;
  /** Scales the vertical speed. Above the default, the sphere of directions becomes a fountain. */
  upward?: number;
}

const SPHERE_UPWARD = 0.45;
const BURST_DRAG = 2.2;
/**
 * How far the middle of a flight home rises above the straight line.
 */
const ARC_HEIGHT = 1.6;
const REST_HEIGHT = 0.03;

/**
 * Points shrink with distance, which counts as at least 1: a size of 2.2 seen from 11 units away
 * is 22 pixels at a pixel scale of 1.
 */
const VERTEX_SHADER = /* glsl */ `
  uniform float pixelScale;
  attribute vec3 color;
  attribute float size;
  attribute float alpha;
  varying vec4 tint;
  void main() {
    vec4 seen = modelViewMatrix * vec4(position, 1.0);
    // Coins that pass the camera would blind it.
    tint = vec4(color * 1.6, alpha * smoothstep(2.0, 5.0, -seen.z));
    gl_PointSize = size * pixelScale * 110.0 / max(1.0, -seen.z);
    // A point of size 0 is still drawn as a pixel, so a free slot is moved out of view.
    gl_Position = alpha > 0.0 ? projectionMatrix * seen : vec4(2.0, 2.0, 2.0, 1.0);
  }`;

/**
 * Squaring the falloff gives a small bright core: halfway to the edge, a quarter of the strength
 * is left.
 */
const FRAGMENT_SHADER = /* glsl */ `
  varying vec4 tint;
  void main() {
    float strength = 1.0 - smoothstep(0.0, 0.5, length(gl_PointCoord - 0.5));
    gl_FragColor = vec4(tint.rgb, tint.a * strength * strength);
  }`;

/** A fixed pool of glowing points. When it is full, a new particle replaces the oldest. */
export class RaceParticles {
  readonly points: Points;
  /** How many particles are alive. */
  live = 0;

  readonly #slots: Particle[];
  readonly #buffers: Record<"position" | "color" | "size" | "alpha", Float32Array>;
  /**
   * The material holds this same object, so a new `value` reaches the shader. Replacing the object
   * would cut that link.
   */
  readonly #pixelScale = { value: 1 };
  readonly #rng: Rng;
  #next = 0;

  constructor(capacity = 3000, rng: Rng = defaultRng) {
    this.#rng = rng;
    this.#slots = Array.from({ length: capacity }, () => new Particle());
    this.#buffers = {
      position: new Float32Array(capacity * 3),
      color: new Float32Array(capacity * 3),
      size: new Float32Array(capacity),
      alpha: new Float32Array(capacity),
    };
    const material = new ShaderMaterial({
      uniforms: { pixelScale: this.#pixelScale },
      vertexShader: VERTEX_SHADER,
      fragmentShader: FRAGMENT_SHADER,
      blending: AdditiveBlending,
      transparent: true,
      depthWrite: false,
    });
    this.points = pointCloud(this.#buffers, material);
  }

  /** Keeps no reference to the emission, so a caller may reuse it. */
  emit(emission: Emission): void {
    const slot = this.#next;
    const particle = this.#slots[slot] as Particle;
    // The slots are used in a circle, without a search for a free one. The capacity must be at
    // least 1.
    this.#next = (slot + 1) % this.#slots.length;
    // Has to come before `launch`, which renews the life. Taking the slot of a living particle
    // leaves the count as it was.
    if (particle.lifeLeft <= 0) this.live += 1;
    particle.launch(emission);
    // The color stays the same for a whole life, so `#write` leaves it out.
    cachedColor(emission.color).toArray(this.#buffers.color, slot * 3);
    this.#write(particle, slot);
  }

  burst({ x, y, z }: Point, color: string, burst: Burst): void {
    const { count, speed, size, life, gravity = 0, upward = SPHERE_UPWARD } = burst;
    const rng = this.#rng;
    const emission = { x, y, z, vx: 0, vy: 0, vz: 0, color, size, life, drag: BURST_DRAG, gravity };
    for (let emitted = 0; emitted < count; emitted++) {
      const azimuth = rng() * 2 * Math.PI;
      // An even draw of the height, with an even azimuth, spreads directions evenly over a sphere;
      // drawing an angle instead would crowd the poles.
      const rise = rng() * 2 - 1;
      const velocity = speed * (0.4 + 0.8 * rng());
      const spread = Math.sqrt(1 - rise * rise) * velocity;
      emission.vx = Math.cos(azimuth) * spread;
      // For a fountain, the lower half of the sphere is folded up. Otherwise the sphere is only
      // flattened.
      emission.vy = (upward > SPHERE_UPWARD ? Math.abs(rise) : rise) * velocity * upward;
      emission.vz = Math.sin(azimuth) * spread;
      emission.size = size * (0.6 + 0.7 * rng());
      emission.life = life * (0.6 + 0.6 * rng());
      this.emit(emission);
    }
  }

  update(dt: number): void {
    // The update in which the last particle died has already written its alpha of 0, so there is
    // nothing left to upload.
    if (this.live === 0) return;
    this.live = 0;
    for (let slot = 0; slot < this.#slots.length; slot++) {
      const particle = this.#slots[slot] as Particle;
      if (particle.lifeLeft <= 0) continue;
      particle.advance(dt);
      // Written even if this step ended its life: the alpha of 0 is what takes the point off the
      // screen.
      this.#write(particle, slot);
      if (particle.lifeLeft > 0) this.live += 1;
    }
    markForUpload(this.points);
  }

  setPixelScale(scale: number): void {
    this.#pixelScale.value = scale;
  }

  #write(particle: Particle, slot: number): void {
    particle.position.toArray(this.#buffers.position, slot * 3);
    this.#buffers.size[slot] = particle.size;
    this.#buffers.alpha[slot] = particle.alpha;
  }
}

class Particle {
  readonly position = new Vector3();
  size = 0;
  alpha = 0;
  lifeLeft = 0;

  readonly #velocity = new Vector3();
  readonly #start = new Vector3();
  readonly #home = new Vector3();
  #isHoming = false;
  #baseSize = 0;
  #life = 0;
  #drag = 0;
  #gravity = 0;

  /**
   * Sets everything anew, as the slot may hold an earlier particle. An old home may stay behind,
   * but `#isHoming` keeps it unused. The life must be above zero, since `update` passes over a
   * particle with none left.
   */
  launch(emission: Emission): void {
    this.position.copy(this.#start.set(emission.x, emission.y, emission.z));
    this.#velocity.set(emission.vx ?? 0, emission.vy ?? 0, emission.vz ?? 0);
    this.#isHoming = emission.home !== undefined;
    if (emission.home) this.#home.copy(emission.home);
    this.size = this.#baseSize = emission.size;
    this.lifeLeft = this.#life = emission.life;
    this.alpha = 1;
    this.#drag = emission.drag ?? 0;
    this.#gravity = emission.gravity ?? 0;
  }

  advance(dt: number): void {
    // Stops at exactly 0, which the test below relies on, and keeps the fractions of life from
    // going negative.
    this.lifeLeft = Math.max(0, this.lifeLeft - dt);
    if (this.#isHoming) this.#flyHome();
    else this.#fall(dt);
    if (this.lifeLeft === 0) this.size = 0;
  }

  #flyHome(): void {
    // The place is computed from the share of life left, not added up step by step, so the flight
    // ends exactly at home at any frame rate. The sine is 0 at both ends and lifts the path most
    // halfway.
    const left = this.lifeLeft / this.#life;
    const eased = smoothstep(1 - left);
    this.position.lerpVectors(this.#start, this.#home, eased);
    this.position.y += ARC_HEIGHT * Math.sin(Math.PI * eased);
    // Stays at full strength until the last sixth of the flight.
    this.alpha = Math.min(1, 6 * left);
  }

  #fall(dt: number): void {
    const { position } = this;
    const velocity = this.#velocity;
    // Without the floor of 0, a long frame would turn the velocity around: at a drag of 2.2, any
    // step above 0.45 seconds.
    velocity.multiplyScalar(Math.max(0, 1 - this.#drag * dt));
    velocity.y -= this.#gravity * dt;
    position.addScaledVector(velocity, dt);
    // Later steps pull a resting particle down again and end here each time, so it lies still
    // until its life runs out.
    if (this.#gravity > 0 && position.y < REST_HEIGHT) {
      position.y = REST_HEIGHT;
      velocity.set(0, 0, 0);
    }
    this.alpha = this.lifeLeft / this.#life;
    // Shrinks to half the size as it fades; `advance` then sets 0 at the end.
    this.size = this.#baseSize * (0.5 + 0.5 * this.alpha);
  }
}
