/*
 * Builds the grandstand with its roof, title signs and crowd. Everything is placed from the
 * constants at the top, with `tierTop` giving the floor on which both steps and spectators stand.
 * Static parts go into the scenery batches, while the signs and the spectators' heads are returned
 * as objects of their own, because they need their own materials. The heads double as flashbulbs:
 * their shader decides who flashes from a per-point seed and the uniforms that `RaceCourse`
 * advances.
 */
import {
  Color,
  CylinderGeometry,
  type IUniform,
  Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  type Points,
  ShaderMaterial,
  type Texture,
} from "three";
import { lerp } from "../../kit/math";
import { pointCloud } from "../../kit/particles/pointCloud";
import { seededRandom } from "../../kit/random";
import { XF } from "./courseGeometry";
import { lit, PAINT, type Scenery, squareFalloff } from "./scenery";

const WEST_X = -13;
const LENGTH = 21.5;
const MIDDLE_X = WEST_X + LENGTH / 2;
const FRONT_Z = -10.15;
/**
 * Eight steps of 0.5 by 0.3 put the top tier at y 2.4 and `BACK_Z` at -14.15.
 */
const TIERS = { count: 8, depth: 0.5, rise: 0.3 };
const BACK_Z = FRONT_Z - TIERS.count * TIERS.depth;
const ROOF = { y: 4.8, frontZ: -9.95, bays: 6 };
const SIGN = { width: 9.6, height: 1.2, x: XF + 0.4, y: 5.55, z: -9.71 };

/** It is larger, and its white would bloom. */
const BACK_SIGN = { scale: 1.7, strength: 0.6, lean: 0.6 };

/** Anticlockwise when seen from the front. */
export const TITLE_SIGN_CORNERS = [
  { x: SIGN.x - SIGN.width / 2, y: SIGN.y - SIGN.height / 2, z: SIGN.z },
  { x: SIGN.x + SIGN.width / 2, y: SIGN.y - SIGN.height / 2, z: SIGN.z },
  { x: SIGN.x + SIGN.width / 2, y: SIGN.y + SIGN.height / 2, z: SIGN.z },
  { x: SIGN.x - SIGN.width / 2, y: SIGN.y + SIGN.height / 2, z: SIGN.z },
];

const SEAT_WIDTH = 0.13;
const EMPTY_SHARE = 0.18;
const CROWD_COLORS = [
  "#F87171",
  "#FBBF24",
  "#60A5FA",
  "#F8FAFC",
  "#A78BFA",
  "#34D399",
  "#F472B6",
  "#FB923C",
  "#94A3B8",
];

/**
 * Time is cut into cycles, shifted by `seed` so that the crowd doesn't flash in step. In each
 * cycle a hash draws a chance, and the point flashes during the first 3.5% if the chance reaches
 * 0.82 - 0.5 × `crowdFlash`: about 18% of the points at rest, 68% at full flash. A flashing point
 * turns brighter than white and more than doubles in size. The `max` on depth keeps points near
 * the camera from growing without bound.
 */
const CROWD_VERTEX_SHADER = /* glsl */ `
  uniform float pixelScale;
  uniform float crowdFlash;
  uniform float flashCycles;
  attribute vec3 color;
  attribute float seed;
  varying vec3 tint;
  void main() {
    float cycle = flashCycles + seed * 17.0;
    float chance = fract(sin(floor(cycle) * 12.9898 + seed * 78.233) * 43758.5453);
    float pop = step(fract(cycle), 0.035) * step(0.82 - 0.5 * crowdFlash, chance);
    vec4 seen = modelViewMatrix * vec4(position, 1.0);
    tint = mix(color, vec3(2.0), pop);
    gl_PointSize = mix(2.2, 5.2, pop) * pixelScale * 26.0 / max(1.0, -seen.z);
    gl_Position = projectionMatrix * seen;
  }`;

const CROWD_FRAGMENT_SHADER = /* glsl */ `
  varying vec3 tint;
  void main() {
    gl_FragColor = vec4(tint, 1.0 - smoothstep(0.35, 0.55, length(gl_PointCoord - 0.5)));
  }`;

export function addGrandstand(scenery: Scenery): void {
  const { solid, glow } = scenery;
  for (let tier = 0; tier < TIERS.count; tier++) {
    const { y, z } = tierTop(tier);
    // Each tier is a box standing on the ground, not a slab, so no gap opens under the steps.
    solid.box(tier % 2 === 0 ? "#39445C" : "#323C52", [LENGTH, y, TIERS.depth], [MIDDLE_X, y / 2, z]);
    for (const x of [WEST_X - 0.08, WEST_X + LENGTH + 0.08]) {
      solid.box(PAINT.steel, [0.16, y + 0.3, TIERS.depth], [x, (y + 0.3) / 2, z]);
    }
  }
  solid.box(PAINT.darkSteel, [LENGTH + 0.32, ROOF.y, 0.2], [MIDDLE_X, ROOF.y / 2, BACK_Z - 0.1]);
  solid.box("#1E293B", [LENGTH + 0.32, 0.4, 0.08], [MIDDLE_X, 0.2, FRONT_Z + 0.04]);
  glow.box(lit("#60A5FA", 0.9), [LENGTH, 0.08, 0.06], [MIDDLE_X, 0.3, FRONT_Z + 0.1]);
  addRoof(scenery);
}

function addRoof({ solid, glow }: Scenery): void {
  const depth = ROOF.frontZ - BACK_Z + 0.4;
  const middleZ = ROOF.frontZ - depth / 2;
  const bayWidth = LENGTH / ROOF.bays;
  // Half a cylinder, arched upward after the turn. Its radius is 1, so the scale below sets half
  // the bay's width and the arch's height directly; the depth is already in the geometry.
  const vault = new CylinderGeometry(1, 1, depth, 8, 1, false, Math.PI / 2, Math.PI).rotateX(Math.PI / 2);
  solid.box(PAINT.darkSteel, [LENGTH + 0.8, 0.14, depth + 0.1], [MIDDLE_X, ROOF.y, middleZ]);
  glow.box(lit(PAINT.gold, 1.1), [LENGTH + 0.8, 0.09, 0.07], [MIDDLE_X, ROOF.y, ROOF.frontZ + 0.08]);
  for (let bay = 0; bay < ROOF.bays; bay++) {
    const x = WEST_X + (bay + 0.5) * bayWidth;
    solid.add("#2A3858", vault, { at: [x, ROOF.y, middleZ], scale: [bayWidth / 2, 0.5, 1] });
    // The windows of the boxes behind the top tier.
    for (const pane of [-1, 0, 1]) {
      glow.box(lit("#FDD9A0", 0.5), [0.9, 0.6, 0.04], [x + pane * 1.05, 3.6, BACK_Z + 0.02]);
    }
  }
  // One column more than there are bays, to close both ends.
  for (let column = 0; column <= ROOF.bays; column++) {
    const x = WEST_X + column * bayWidth;
    solid.rod(PAINT.steel, { from: [x, 0, BACK_Z + 0.1], to: [x, ROOF.y, BACK_Z + 0.1], radius: 0.09 });
    solid.rod(PAINT.steel, { from: [x, 3.1, BACK_Z + 0.1], to: [x, ROOF.y, middleZ + 1], radius: 0.05 });
    solid.box(PAINT.steel, [0.1, 0.14, depth], [x, ROOF.y + 0.14, middleZ]);
    glow.box(lit(PAINT.gold, 0.5), [0.06, 0.04, depth], [x, ROOF.y + 0.22, middleZ]);
  }
}

/** One over the roof's edge, and one that leans toward the back, where nobody in front sees it. */
export function buildTitleSigns({ solid }: Scenery, map: Texture): Mesh[] {
  const { width, height, x, y, z } = SIGN;
  // The board's front lies at z - 0.04, just behind the sign's face, so the two don't flicker
  // against each other.
  solid.box(PAINT.backing, [width + 0.3, height + 0.2, 0.2], [x, y, z - 0.14]);
  const face = new PlaneGeometry(width, height);
  // Cloned before the front sign's `translate`, which moves `face` itself; this one is placed
  // through its mesh instead.
  const back = new Mesh(face.clone(), signMaterial(map, BACK_SIGN.strength));
  back.position.set(MIDDLE_X, ROOF.y + 1.3, (ROOF.frontZ + BACK_Z) / 2);
  // In the order YXZ the sign leans first and is then turned round, so it faces back and upward.
  // In the default order it would face downward.
  back.rotation.set(-BACK_SIGN.lean, Math.PI, 0, "YXZ");
  back.scale.setScalar(BACK_SIGN.scale);
  return [new Mesh(face.translate(x, y, z), signMaterial(map, 1)), back];
}

function signMaterial(map: Texture, strength: number): MeshBasicMaterial {
  const color = new Color().setScalar(strength);
  const material = new MeshBasicMaterial({ map, color, transparent: true, depthWrite: false });
  material.onBeforeCompile = squareFalloff;
  return material;
}

/** One point for each spectator, which is both head and flashbulb. The bodies go into the scenery. */
export function buildCrowd(
  { solid }: Scenery,
  uniforms: Record<"pixelScale" | "crowdFlash" | "flashCycles", IUniform>,
): Points {
  // All draws come from one generator in sequence, so an extra `rng()` call in the loop changes
  // every spectator after it.
  const rng = seededRandom(7);
  // One unit high with its foot at 0, so the y scale is the body's height and the feet stay on the
  // tier.
  const body = new CylinderGeometry(0.045, 0.06, 1, 4).translate(0, 0.5, 0).toNonIndexed();
  const [positions, colors, seeds]: [number[], number[], number[]] = [[], [], []];
  for (let tier = 0; tier < TIERS.count; tier++) {
    const floor = tierTop(tier);
    // 165 seats to a tier, of which some 135 are taken.
    for (let x = WEST_X + SEAT_WIDTH; x < WEST_X + LENGTH; x += SEAT_WIDTH) {
      if (rng() < EMPTY_SHARE) continue;
      const color = new Color(CROWD_COLORS[Math.floor(rng() * CROWD_COLORS.length)]);
      // Dimmed to between 35% and 60%, which leaves the flashes plenty of contrast.
      color.multiplyScalar(lerp(0.35, 0.6, rng()));
      const height = lerp(0.14, 0.22, rng());
      const z = floor.z + lerp(-0.12, 0.12, rng());
      solid.add(color, body, { at: [x, floor.y, z], scale: [1, height, 1] });
      // The three arrays must grow together, by 3, 3 and 1 numbers for each spectator, or colors
      // and seeds would slip to other heads.
      positions.push(x, floor.y + height + 0.045, z);
      colors.push(color.r, color.g, color.b);
      seeds.push(rng());
    }
  }
  const material = new ShaderMaterial({
    uniforms,
    vertexShader: CROWD_VERTEX_SHADER,
    fragmentShader: CROWD_FRAGMENT_SHADER,
    transparent: true,
    depthWrite: false,
  });
  const [position, color, seed] = [
    new Float32Array(positions),
    new Float32Array(colors),
    new Float32Array(seeds),
  ];
  return pointCloud({ position, color, seed }, material);
}

/**
 * The height of a tier's floor and the z of its middle: tier 0 gives 0.3 and -10.4, tier 7 gives
 * 2.4 and -13.9.
 */
function tierTop(tier: number) {
  return { y: (tier + 1) * TIERS.rise, z: FRONT_Z - (tier + 0.5) * TIERS.depth };
}
