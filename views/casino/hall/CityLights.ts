import {
  AdditiveBlending,
  BufferGeometry,
  Float32BufferAttribute,
  type Object3D,
  Points,
  ShaderMaterial,
} from "three";
import { placed } from "../../kit/meshes/meshAt";
import { type Rng, randomBetween } from "../../kit/random";
import type { ItemKit } from "../items/ItemKit";

const LIGHTS = { count: 2000, reach: 95, top: -9, bottom: -53, largeShare: 0.12 };
const HAZE = [
  { x: -30, y: -40, z: -10, color: "#7a2a52", size: 60, opacity: 0.2 },
  { x: 25, y: -45, z: 20, color: "#8a5a1a", size: 55, opacity: 0.16 },
  { x: 5, y: -50, z: -35, color: "#3b1f5e", size: 70, opacity: 0.22 },
];

const VERTEX_SHADER = /* glsl */ `
  attribute float size;
  attribute float tint;
  uniform float uTime;
  uniform float uPx;
  varying float vBrightness;
  varying vec3 vColor;

  void main() {
    vBrightness = 0.35 + 0.25 * sin(uTime * (0.3 + 0.8 * tint) + 40.0 * tint);
    vColor = tint < 0.6 ? vec3(1.0, 0.72, 0.35) : tint < 0.85 ? vec3(1.0, 0.42, 0.62) : vec3(0.45, 0.8, 1.0);
    gl_PointSize = size * uPx;
    gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  }
`;

const FRAGMENT_SHADER = /* glsl */ `
  varying float vBrightness;
  varying vec3 vColor;

  void main() {
    float fromCentre = length(gl_PointCoord - 0.5);
    float disc = 1.0 - 0.8 * smoothstep(0.2, 0.5, fromCentre) - 0.2 * smoothstep(0.0, 0.5, fromCentre);
    gl_FragColor = vec4(vColor, 1.0) * disc * vBrightness;
  }
`;

/** The blurred city far below the hall. */
export class CityLights {
  readonly time = { value: 0 };
  readonly pixelScale = { value: 1 };

  constructor(parent: Object3D, kit: Pick<ItemKit, "glow">, random: Rng) {
    const { count, reach, top, bottom, largeShare } = LIGHTS;
    const between = (min: number, max: number) => randomBetween(min, max, random);
    const attribute = (itemSize: number, draw: () => number | number[]) =>
      new Float32BufferAttribute(Array.from({ length: count }, draw).flat(), itemSize);

    const geometry = new BufferGeometry()
      .setAttribute(
        "position",
        attribute(3, () => [between(-reach, reach), between(bottom, top), between(-reach, reach)]),
      )
      .setAttribute(
        "size",
        attribute(1, () => (random() < largeShare ? between(6, 15) : between(1.5, 4.1))),
      )
      .setAttribute("tint", attribute(1, random));
    const material = new ShaderMaterial({
      uniforms: { uTime: this.time, uPx: this.pixelScale },
      vertexShader: VERTEX_SHADER,
      fragmentShader: FRAGMENT_SHADER,
      blending: AdditiveBlending,
      // The shader has done it; again, it would square the brightness.
      premultipliedAlpha: true,
      transparent: true,
      depthWrite: false,
    });
    parent.add(Object.assign(new Points(geometry, material), { frustumCulled: false }));
    for (const { x, y, z, color, size, opacity } of HAZE)
      parent.add(placed(kit.glow(color, size, opacity), x, y, z));
  }
}
