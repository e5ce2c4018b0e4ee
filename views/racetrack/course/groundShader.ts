/*
 * Generates the GLSL that paints the ground on a single flat plane, with no textures. The course's
 * measures, the palette, the light pools and the price lanes are written into the source as
 * constants when the module loads, so painted lines agree with the geometry that other code uses.
 * Only the uniforms change afterwards: `time` moves the pond, `flash` lights the finish and `loss`
 * brightens the straw.
 */
import { Color } from "three";
import {
  LH,
  LOSSES_PADDOCK,
  laneOffset,
  PADDOCK_SIZE,
  POND_CENTER,
  POND_RADIUS,
  PRICE_LANES,
  R0,
  TW,
  XF,
} from "./courseGeometry";
import { TOWERS } from "./floodlights";

/**
 * Each pool adds `weight` at its centre and falls off as a Gaussian, to 37% of that at `radius`.
 * The pools are summed, so overlapping ones brighten each other.
 */
const LIGHT_POOLS = [
  ...TOWERS.map(({ aim }) => ({ ...aim, weight: aim.z < 0 ? 0.62 : 0.55, radius: 8 })),
  ...TOWERS.map(({ x, z }) => ({ x, z, weight: 0.35, radius: 4 })),
  { x: -2, z: -8, weight: 0.55, radius: 7 },
  { x: 2, z: 1, weight: 0.25, radius: 9 },
  { ...LOSSES_PADDOCK, weight: 0.3, radius: 4.5 },
];

/**
 * The keys become names of GLSL constants, so they must be valid there and match their uses in the
 * shader.
 */
const PALETTE = {
  NIGHT: "#04060d",
  OUTFIELD: "#222E2E",
  GRASS: "#1F5232",
  GRASS_MOWN: "#28623B",
  GRASS_RIM: "#327243",
  WATER: "#102C4C",
  GLINT: "#8DB8E0",
  LOAM: "#44322A",
  CUSHION: "#574031",
  STRAW: "#8C7440",
  CHALK: "#BFDBFE",
  WIRE: "#FFF3D0",
};

/**
 * Fixed decimals make whole numbers valid floats in GLSL: 7 is written as 7.0000.
 */
const float = (value: number) => value.toFixed(4);
/**
 * The scene's z becomes the second component, so `p.y` in the shader means z, not height.
 */
const vec2 = ({ x, z }: { x: number; z: number }) => `vec2(${float(x)}, ${float(z)})`;
const vec3 = (css: string) => `vec3(${new Color(css).toArray().map(float).join(", ")})`;
const lines = <Row>(rows: Row[], line: (row: Row) => string) => rows.map(line).join("\n");

/**
 * Takes the vertex position as the place on the course without the model matrix, so the mesh
 * itself must stay unmoved and unturned.
 */
const VERTEX_SHADER = /* glsl */ `
  varying vec2 p;
  void main() {
    p = position.xz;
    gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  }`;

/**
 * Everything hangs on `off`, the distance outward from the track's inner edge: negative on the
 * infield, 0 to `TW` on the track. At (-3, -6.8) the straight adds nothing, so `off` is 6.8 - 4.6
 * = 2.2, mid-track. `main` picks a surface by `off` and multiplies it by the light; chalk, edge
 * lines and finish come after that, so the darkness between the pools doesn't dim them. The fade
 * to `NIGHT` comes last and swallows all of it, which hides the plane's border.
 */
const FRAGMENT_SHADER = /* glsl */ `
  uniform float time;
  uniform float flash;
  uniform float loss;
  varying vec2 p;

  const float LH = ${float(LH)};
  const float R0 = ${float(R0)};
  const float TW = ${float(TW)};
  const float XF = ${float(XF)};
  ${lines(Object.entries(PALETTE), ([name, css]) => `const vec3 ${name} = ${vec3(css)};`)}

  // Edges, lines and waves are averaged over a pixel's footprint, or they would shimmer from afar.
  float below(float value, float edge) {
    return clamp((edge - value) / max(fwidth(value), 1e-5) + 0.5, 0.0, 1.0);
  }

  float line(float value, float centre, float halfWidth) {
    return below(value, centre + halfWidth) - below(value, centre - halfWidth);
  }

  float wave(float angle) {
    return sin(angle) * (1.0 - smoothstep(0.8, 2.4, fwidth(angle)));
  }

  float hash(vec2 cell) {
    return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
  }

  float grain(vec2 at) {
    vec2 cell = floor(at);
    vec2 blend = smoothstep(0.0, 1.0, fract(at));
    float value = mix(
      mix(hash(cell), hash(cell + vec2(1.0, 0.0)), blend.x),
      mix(hash(cell + vec2(0.0, 1.0)), hash(cell + 1.0), blend.x),
      blend.y);
    return (value - 0.5) * (1.0 - smoothstep(0.4, 1.0, length(fwidth(at))));
  }

  float pool(vec2 centre, float radius) {
    vec2 away = (p - centre) / radius;
    return exp(-dot(away, away));
  }

  float light() {
    float sum = 0.22 + 2.2 * flash * pool(vec2(XF, -R0 - TW / 2.0), 4.0);
    ${lines(LIGHT_POOLS, (pool) => `sum += ${float(pool.weight)} * pool(${vec2(pool)}, ${float(pool.radius)});`)}
    return sum;
  }

  vec3 infield(float off, float speckle) {
    vec3 grass = mix(GRASS, GRASS_MOWN, smoothstep(-0.15, 0.15, sin(p.x * 2.4)));
    grass *= 0.85 + 0.4 * smoothstep(-2.0, 0.0, off) + 0.22 * speckle;
    float shore = length((p - ${vec2(POND_CENTER)}) / ${vec2(POND_RADIUS)});
    float ripple = wave(p.y * 17.0 + 1.6 * sin(p.x * 2.1 + time * 0.6) + time * 0.8);
    float glint = smoothstep(0.7, 1.0, ripple) * smoothstep(0.1, 1.0, sin(p.x * 2.7 + p.y * 5.0 - time * 0.5));
    vec3 water = WATER * (0.7 + 0.6 * shore * shore) + 0.3 * GLINT * glint;
    return mix(mix(grass, GRASS_RIM, below(shore, 1.08)), water, below(shore, 1.0));
  }

  vec3 surface(float off, float speckle) {
    float cushion = 1.0 - smoothstep(0.0, 0.5, abs(off / TW - 0.5));
    return mix(LOAM, CUSHION, cushion) * (1.0 + 0.09 * wave(off * 52.0) + 0.04 * wave(off * 11.0) + 0.24 * speckle);
  }

  vec3 outfield(float speckle) {
    vec2 inYard = abs(p - ${vec2(LOSSES_PADDOCK)}) - ${vec2(PADDOCK_SIZE)} / 2.0;
    vec3 straw = STRAW * (1.0 + 0.6 * speckle) * (1.0 + 0.6 * loss);
    return mix(OUTFIELD * (1.0 + 0.2 * speckle), straw, below(max(inYard.x, inYard.y), 0.0));
  }

  float chalk(float off) {
    float beyond = abs(p.x) - LH;
    float along = beyond > 0.0 ? atan(beyond, p.y) * (R0 + 2.0) : p.x;
    float sum = 0.0;
    ${lines(PRICE_LANES, (price) => `sum += ${price === 50 ? "0.5" : "0.26"} * line(off, ${float(laneOffset(price))}, 0.012);`)}
    return sum * (fract(along * 0.9) < 0.35 ? 0.55 : 1.0);
  }

  vec3 withFinish(vec3 color, float off, float onStraight) {
    float square = below(sin(off * ${float(Math.PI / 0.2)}), 0.0);
    float checker = mix(square, 1.0 - square, step(p.x, XF));
    float band = line(p.x, XF, 0.22) - line(p.x, XF, 0.07);
    color = mix(color, vec3(mix(0.015, 0.7, checker)), band * onStraight);
    return color + WIRE * (1.4 + 4.0 * flash) * line(p.x, XF, 0.025) * onStraight;
  }

  void main() {
    float off = length(vec2(max(abs(p.x) - LH, 0.0), p.y)) - R0;
    float speckle = grain(p * 13.0) + 0.5 * grain(p * 1.7);
    float inside = below(off, 0.0);
    float onTrack = below(off, TW) - inside;

    vec3 color = mix(outfield(speckle), infield(off, speckle), inside);
    color = mix(color, surface(off, speckle), onTrack) * light();
    color += CHALK * chalk(off);
    color = mix(color, vec3(0.55), line(off, 0.0, 0.025) + line(off, TW, 0.025));
    color = withFinish(color, off, onTrack * step(p.y, 0.0));

    float remoteness = length((p - vec2(1.0, -1.0)) * vec2(0.8, 1.0));
    gl_FragColor = vec4(mix(color, NIGHT, smoothstep(17.0, 34.0, remoteness)), 1.0);
  }`;

/** Paints the whole ground, lit: grass, pond, track, lanes and finish. Its uniforms are `time`, `flash` and `loss`. */
export function buildGroundShader() {
  // Sources only: the caller supplies the uniforms, and may pass more than the shader reads.
  return { vertexShader: VERTEX_SHADER, fragmentShader: FRAGMENT_SHADER };
}
