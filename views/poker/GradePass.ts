/*
 * Grades the finished picture in one full-screen pass: it darkens the corners, warms the colours
 * and adds moving grain. The shader reads the previous pass from tDiffuse, the picture's size from
 * setSize and the seconds from `time`, whose value the owner sets before drawing.
 */
import { Vector2 } from "three";
import { ShaderPass } from "three/addons/postprocessing/ShaderPass.js";

const vertexShader = /* glsl */ `
  varying vec2 vUv;
  void main() {
    vUv = uv;
    gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  }`;

const fragmentShader = /* glsl */ `
  uniform sampler2D tDiffuse;
  uniform vec2 resolution;
  uniform float time;
  varying vec2 vUv;

  void main() {
    vec2 offset = vUv - vec2(0.5, 0.46);
    offset.x *= resolution.x / resolution.y * 0.72;
    float vignette = 1.0 - smoothstep(0.22, 0.92, length(offset));
    vec3 color = texture2D(tDiffuse, vUv).rgb * mix(0.4, 1.0, vignette) * vec3(1.06, 0.99, 0.90);
    vec2 pixel = vUv * resolution + fract(time) * 91.0;
    float grain = fract(sin(dot(pixel, vec2(12.9898, 78.233))) * 43758.5453);
    // In linear light, the same grain everywhere would turn the dark walls into snow.
    vec3 strength = 0.016 * min(2.0 * sqrt(max(color, 0.0)), 1.0);
    gl_FragColor = vec4(max(color + (grain - 0.5) * strength, 0.0), 1.0);
  }`;

/** The look of old film: dark corners, a warm tint, and grain. */
export class GradePass extends ShaderPass {
  /** In seconds; moves the grain. */
  readonly time = { value: 0 };
  /**
   * Starts at 1 by 1 because the shader divides by the height.
   */
  readonly #resolution = new Vector2(1, 1);

  constructor() {
    super({ uniforms: { tDiffuse: { value: null } }, vertexShader, fragmentShader });
    // ShaderPass clones the uniforms it is given. These two are added afterwards, so that the
    // shader reads the very objects that `time` and setSize change; passed to super, they would be
    // cut off from them.
    Object.assign(this.uniforms, { time: this.time, resolution: { value: this.#resolution } });
  }

  override setSize(width: number, height: number): void {
    this.#resolution.set(width, height);
  }
}
