import { Vector2 } from "three";
import { ShaderPass } from "three/addons/postprocessing/ShaderPass.js";

/** The rows of the picture while walking. */
export const WALK_RENDER_HEIGHT = 480;
/** Cards and chips must stay readable. */
export const SEAT_RENDER_HEIGHT = WALK_RENDER_HEIGHT * 1.9;

/** 32 levels a channel through a 4×4 ordered dither; after drinks also a double image and a dark rim. */
const PS2_DITHER_SHADER = {
  uniforms: {
    tDiffuse: { value: null },
    resolution: { value: new Vector2(640, 480) },
    drunk: { value: 0 },
    time: { value: 0 },
  },
  vertexShader: /* glsl */ `
    varying vec2 vUv;
    void main() {
      vUv = uv;
      gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
    }`,
  fragmentShader: /* glsl */ `
    uniform sampler2D tDiffuse;
    uniform vec2 resolution;
    uniform float drunk;
    uniform float time;
    varying vec2 vUv;

    const float STEPS = 31.0;

    float bayer2(vec2 cell) {
      cell = mod(floor(cell), 2.0);
      return fract(0.5 * cell.x + 0.75 * cell.y * cell.y);
    }

    void main() {
      vec3 color = texture2D(tDiffuse, vUv).rgb;
      if (drunk > 0.001) {
        vec2 drift = drunk * vec2(0.011 * sin(1.3 * time), 0.006 * cos(0.9 * time));
        color = mix(color, texture2D(tDiffuse, vUv + drift).rgb, 0.45 * min(1.0, drunk * 1.6));
        color *= 1.0 - smoothstep(0.3, 0.75, distance(vUv, vec2(0.5))) * 0.5 * drunk;
      }
      vec2 pixel = vUv * resolution;
      float threshold = bayer2(pixel / 2.0) * 0.25 + bayer2(pixel);
      gl_FragColor = vec4(clamp(floor(color * STEPS + threshold) / STEPS, 0.0, 1.0), 1.0);
    }`,
};

/** Walk mode's low-fidelity look. The last pass, since it works on the colors as they are shown. */
export class ScreenPass extends ShaderPass {
  declare uniforms: typeof PS2_DITHER_SHADER.uniforms;

  constructor() {
    super(PS2_DITHER_SHADER);
    this.enabled = false;
  }

  override setSize(width: number, height: number): void {
    this.uniforms.resolution.value.set(width, height);
  }

  /** `drunk` runs from 0 to 1. */
  update(time: number, drunk: number): void {
    this.uniforms.time.value = time;
    this.uniforms.drunk.value = drunk;
  }
}
