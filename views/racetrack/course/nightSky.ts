/*
 * Makes the backdrop of the course: one point cloud of stars, and a large additive sprite for each
 * haze. The places and seeds of the stars are computed once, and the twinkling then runs in the
 * vertex shader. It follows the `time` and `pixelScale` uniforms, which the caller passes in and
 * has to keep current.
 */
import { AdditiveBlending, type IUniform, type Object3D, ShaderMaterial, type Texture } from "three";
import { lerp } from "../../kit/math";
import { pointCloud } from "../../kit/particles/pointCloud";
import { seededRandom } from "../../kit/random";
import { glowSprite, type Halo, RENDER_ORDER } from "./scenery";

const STAR_COUNT = 700;
const DOME_RADIUS = 120;

const HAZES: Halo[] = [
  { color: "#FDE7B0", scale: 46, opacity: 0.17, at: [-2, 8, -16] },
  { color: "#93C5FD", scale: 60, opacity: 0.05, at: [0, 4, 0] },
];

/**
 * The seed sets a star's pace, phase and size: about one in twenty is large. The wave swings
 * between 0 and 0.7, and stars fade out toward the horizon, gone below a height of 5.
 */
const VERTEX_SHADER = /* glsl */ `
  uniform float time;
  uniform float pixelScale;
  attribute float seed;
  varying float alpha;
  void main() {
    float size = (seed > 0.95 ? 2.6 : 1.4) * pixelScale;
    alpha = (0.35 + 0.35 * sin(time * (0.4 + 1.6 * seed) + 40.0 * seed)) * smoothstep(5.0, 40.0, position.y);
    gl_PointSize = size;
    gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  }`;

const FRAGMENT_SHADER = /* glsl */ `
  varying float alpha;
  void main() {
    gl_FragColor = vec4(0.85, 0.9, 1.0, alpha);
  }`;

/** The stars, and the haze of the floodlights. */
export function buildNightSky(
  glowTexture: Texture,
  uniforms: Record<"time" | "pixelScale", IUniform>,
): Object3D[] {
  // A fixed seed gives the same sky at each build. Places are drawn before the twinkle seeds, so
  // another order of draws would change it.
  const rng = seededRandom(41);
  const position = new Float32Array(STAR_COUNT * 3);
  for (let star = 0; star < STAR_COUNT; star++) {
    const azimuth = rng() * 2 * Math.PI;
    const rise = lerp(0.12, 1, rng());
    // The radius that belongs to `rise` on a unit sphere. The dome is then flattened to 0.6, so
    // its top is at 72 instead of 120.
    const reach = Math.sqrt(1 - rise * rise) * DOME_RADIUS;
    position.set([Math.cos(azimuth) * reach, rise * DOME_RADIUS * 0.6, Math.sin(azimuth) * reach], star * 3);
  }
  const material = new ShaderMaterial({
    uniforms,
    vertexShader: VERTEX_SHADER,
    fragmentShader: FRAGMENT_SHADER,
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
  });
  const stars = pointCloud({ position, seed: Float32Array.from({ length: STAR_COUNT }, rng) }, material);
  return [stars, ...HAZES.map((haze) => buildHaze(glowTexture, haze))];
}

function buildHaze(glowTexture: Texture, haze: Halo): Object3D {
  const sprite = glowSprite(glowTexture, haze);
  // Still additive, but drawn in the opaque pass, where it can go behind the grandstand instead of veiling it.
  sprite.material.transparent = false;
  // With no depth test, only the order keeps the haze behind objects of the default order 0.
  sprite.renderOrder = RENDER_ORDER.haze;
  return sprite;
}
