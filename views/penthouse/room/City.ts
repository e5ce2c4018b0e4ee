/*
 * Builds the night city around and below the penthouse as one group and animates it from the
 * clock. placeTowers draws the skyline from a fixed seed; the towers and the beacons are both made
 * from that one list, so each beacon sits on its own roof. The windows have no geometry: they are
 * worked out in shader code spliced into the towers' material. After construction, update changes
 * only what the class holds on to: a uniform, the beacons' color and the offsets of the haze
 * textures.
 */
import {
  BoxGeometry,
  Color,
  Group,
  InstancedMesh,
  type IUniform,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  PlaneGeometry,
  SphereGeometry,
  type Texture,
} from "three";
import { matrixOf } from "../../kit/meshes/VertexColorBatch";
import { type Rng, seededRandom } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";

/** `top` is measured from the penthouse's floor. */
type Tower = Record<"x" | "z" | "width" | "depth" | "top" | "turn" | "hue" | "lightness", number>;

const TOWER_COUNT = 340;
const STREET_Y = -140;
/** Nearer than this, no tower rises above the floor and blocks the view. */
const LANDMARK_DISTANCE = 170;
/**
 * The times are in seconds and `dimmed` is the share of the color left between flashes.
 */
const BEACON = { color: new Color(2, 0.18, 0.15), period: 1.6, flash: 0.18, dimmed: 0.08 };
const HAZE_PX = 512;
/** `drift` is in tiles a second. */
const HAZE_LAYERS = [
  { y: -34, color: "#3a1b66", opacity: 0.42, repeat: 3, drift: { u: 0.0016, v: 0.0007 } },
  { y: -78, color: "#5b2a8f", opacity: 0.5, repeat: 2, drift: { u: 0.0027, v: -0.0007 } },
];

/**
 * A facade's coordinates are the tower's own, in metres. Towers are turned a little, so those of the world would
 * change across a facade and cut its windows apart.
 */
const FACADE_VERTEX = /* glsl */ `
  vec3 towerSize = vec3(length(instanceMatrix[0].xyz), length(instanceMatrix[1].xyz), length(instanceMatrix[2].xyz));
  vec3 onTower = instanceMatrix[3].xyz + position * towerSize;
  bool looksAlongX = abs(normal.x) > 0.5;
  facadePoint = vec2(looksAlongX ? onTower.z : onTower.x, onTower.y);
  facadeSeed = floor(0.37 * (looksAlongX ? onTower.x : onTower.z));
  isFacade = 1.0 - step(0.6, abs(normal.y));`;

/**
 * Put into both shaders, since the vertex stage writes these and the fragment stage reads them.
 * The flat ones are not interpolated: a rounding error in the seed would change the hash and make
 * windows flicker within a facade.
 */
const FACADE_VARYINGS = /* glsl */ `
  varying vec2 facadePoint;
  flat varying float facadeSeed;
  flat varying float isFacade;`;

/**
 * Some storeys are busy and some nearly dark, and the streets light the towers from below. The edges of a window are
 * as soft as a pixel is wide, or far towers would glitter as the camera moves.
 */
const WINDOWS_FRAGMENT = /* glsl */ `
  vec2 grid = facadePoint / vec2(1.1, 1.5);
  vec2 pixel = fwidth(grid);
  vec2 pane = clamp((vec2(0.34, 0.28) - abs(fract(grid) - 0.5)) / pixel + 0.5, 0.0, 1.0);
  float hash = fract(sin(dot(floor(grid) + 17.0 * facadeSeed, vec2(127.1, 311.7))) * 43758.5453);
  vec3 lamp = fract(9.0 * hash) >= 0.62 ? vec3(0.45, 0.72, 1.0) : vec3(1.0, 0.62, 0.26);
  float brightness = (0.25 + 1.5 * pow(fract(31.0 * hash), 2.0)) * windowLight;
  float storey = fract(sin(floor(grid.y) * 12.9898 + facadeSeed) * 43758.5453);
  float isLit = step(mix(0.92, 0.5, storey * storey), hash);
  totalEmissiveRadiance += lamp * brightness * isLit * pane.x * pane.y * isFacade;
  totalEmissiveRadiance += vec3(0.2, 0.05, 0.16) * smoothstep(20.0, 140.0, -facadePoint.y) * isFacade;`;

/** The lit towers, the streets and the haze below the penthouse. */
export class City {
  readonly group = new Group();
  /**
   * The shader holds this very object as its uniform, so update must change `value` and not
   * replace the object.
   */
  readonly #windowLight = { value: 1 };
  readonly #beaconMat = new MeshBasicMaterial();
  readonly #hazes: { map: Texture; drift: { u: number; v: number } }[] = [];

  constructor() {
    const towers = placeTowers();
    this.group.add(
      buildTowers(towers, this.#windowLight),
      buildBeacons(towers, this.#beaconMat),
      buildStreets(),
    );
    // One generator runs on through both layers, so the second haze is no copy of the first.
    const random = seededRandom(99);
    for (const { y, color, opacity, repeat, drift } of HAZE_LAYERS) {
      const map = makePaintedTexture(HAZE_PX, HAZE_PX, (context) => paintHaze(context, random), [
        repeat,
        repeat,
      ]);
      const material = new MeshBasicMaterial({ map, color, opacity, transparent: true, depthWrite: false });
      // Puts the haze ahead of transparent objects with the default order of 0.
      this.group.add(Object.assign(levelPlane(1300, y, material), { renderOrder: -1 }));
      this.#hazes.push({ map, drift });
    }
  }

  update(time: number): void {
    // At 3.3 s the remainder is 0.1, so the beacons flash; at 3.4 s it is 0.2 and they are dim.
    // They share one material and so flash together.
    const isFlashing = time % BEACON.period < BEACON.flash;
    // Copied afresh on each call, because multiplyScalar works in place and would otherwise darken
    // the constant for good.
    this.#beaconMat.color.copy(BEACON.color).multiplyScalar(isFlashing ? 1 : BEACON.dimmed);
    // Swings between 0.94 and 1.06 about once in 90 seconds.
    this.#windowLight.value = 1 + 0.06 * Math.sin(0.07 * time);
    // Set from the time, not added to, so the drift does not depend on the frame rate.
    for (const { map, drift } of this.#hazes) map.offset.set(time * drift.u, time * drift.v);
  }
}

/** The order of the draws makes the skyline. */
export function placeTowers(): Tower[] {
  const random = seededRandom(2026);
  return Array.from({ length: TOWER_COUNT }, () => {
    const angle = random() * 2 * Math.PI;
    // Distances run from 80 to 460. The exponent below 1 pushes towers outwards: a draw of 0.5
    // gives about 322 instead of 270.
    const distance = 80 + 380 * random() ** 0.65;
    const width = 8 + 18 * random();
    const depth = 8 + 18 * random();
    // The second draw is taken only beyond the landmark distance, so towers use up differing
    // numbers of draws. Swapping the two conditions would change the whole skyline after the first
    // near tower.
    const isLandmark = distance > LANDMARK_DISTANCE && random() < 0.12;
    // Landmarks end 4 to 44 above the floor and the others 12 to 120 below it, so `top > 0` is
    // enough to tell them apart later.
    const top = isLandmark ? 4 + 40 * random() : -120 + 108 * random();
    const turn = (random() - 0.5) * 0.3;
    const hue = 0.62 + 0.08 * random();
    const lightness = 0.05 + 0.05 * random();
    return {
      x: Math.cos(angle) * distance,
      z: Math.sin(angle) * distance,
      width,
      depth,
      top,
      turn,
      hue,
      lightness,
    };
  });
}

function buildTowers(towers: readonly Tower[], windowLight: IUniform<number>): InstancedMesh {
  const material = new MeshStandardMaterial({ color: "#0a0d15", roughness: 0.85, metalness: 0.15 });
  // In both replacements `$&` puts the matched include back, so the added code follows three.js's
  // own chunk. If the include's text is not found, replace changes nothing and raises no error.
  material.onBeforeCompile = (shader) => {
    shader.uniforms.windowLight = windowLight;
    shader.vertexShader = `${FACADE_VARYINGS}\n${shader.vertexShader}`.replace(
      "#include <begin_vertex>",
      `$&${FACADE_VERTEX}`,
    );
    // Windows are added to the emissive light and so shine without any lamp. A window is lit where
    // its hash reaches a threshold between 0.92 and 0.5, chosen by storey, so roughly 8 to 50
    // percent of a storey is lit.
    shader.fragmentShader =
      `${FACADE_VARYINGS}\nuniform float windowLight;\n${shader.fragmentShader}`.replace(
        "#include <emissivemap_fragment>",
        `$&${WINDOWS_FRAGMENT}`,
      );
  };
  // The box is moved to stand on its origin, so scaling its height raises the roof and leaves the
  // foot on the street. A top of 20 gives a height of 160, from -140 up to 20.
  const mesh = new InstancedMesh(new BoxGeometry().translate(0, 0.5, 0), material, towers.length);
  for (const [index, { x, z, width, depth, top, turn, hue, lightness }] of towers.entries()) {
    mesh.setMatrixAt(
      index,
      matrixOf({ at: [x, STREET_Y, z], turn: [0, turn, 0], scale: [width, top - STREET_Y, depth] }),
    );
    mesh.setColorAt(index, new Color().setHSL(hue, 0.2, lightness));
  }
  return mesh;
}

function buildBeacons(towers: readonly Tower[], material: MeshBasicMaterial): InstancedMesh {
  const landmarks = towers.filter(({ top }) => top > 0);
  const mesh = new InstancedMesh(new SphereGeometry(0.7, 8, 6), material, landmarks.length);
  // With a radius of 0.7, the sphere floats 0.5 above the roof.
  for (const [index, { x, z, top }] of landmarks.entries())
    mesh.setMatrixAt(index, matrixOf({ at: [x, top + 1.2, z] }));
  return mesh;
}

function buildStreets(): Mesh {
  // A tile covers 1400 / 26, about 54 metres, and holds eight streets each way.
  const map = makePaintedTexture(512, 512, paintStreets, [26, 26]);
  return levelPlane(1400, STREET_Y + 1, new MeshBasicMaterial({ map, color: new Color(0.7, 0.55, 0.85) }));
}

function levelPlane(side: number, y: number, material: MeshBasicMaterial): Mesh {
  // A plane stands upright facing +z; the turn lays it down facing up. Turn and height go into the
  // geometry, so the mesh itself stays at the origin.
  return new Mesh(new PlaneGeometry(side, side).rotateX(-Math.PI / 2).translate(0, y, 0), material);
}

function paintStreets(context: CanvasRenderingContext2D): void {
  context.fillStyle = "#04050a";
  context.fillRect(0, 0, 512, 512);
  // 64 and 16 both divide 512, so streets and lamps keep their spacing across the edge of a tile.
  for (let street = 0; street < 512; street += 64) {
    context.fillStyle = "rgba(255,150,70,0.55)";
    context.fillRect(street, 0, 3, 512);
    context.fillRect(0, street, 512, 3);
    context.fillStyle = "rgba(255,210,150,0.9)";
    for (let lamp = 0; lamp < 512; lamp += 16) {
      context.fillRect(street, lamp, 3, 3);
      context.fillRect(lamp, street, 3, 3);
    }
  }
}

/** Each blob is painted on the neighbouring tiles too, so that the picture repeats without a seam. */
function paintHaze(context: CanvasRenderingContext2D, random: Rng): void {
  // A blob at x 500 with radius 100 runs 88 px past the right edge; its copy at -12 paints those
  // 88 px on the left. One neighbour on each side is enough, as the radius stays below 160.
  const shifts = [-HAZE_PX, 0, HAZE_PX];
  for (let blob = 0; blob < 70; blob++) {
    const [x, y, radius, alpha] = [
      HAZE_PX * random(),
      HAZE_PX * random(),
      40 + 120 * random(),
      0.1 + 0.12 * random(),
    ];
    // Centred on the origin, so one gradient serves all nine copies: the transform moves it along
    // with the rectangle.
    const gradient = context.createRadialGradient(0, 0, 0, 0, 0, radius);
    gradient.addColorStop(0, `rgba(255,255,255,${alpha})`);
    gradient.addColorStop(1, "rgba(255,255,255,0)");
    context.fillStyle = gradient;
    for (const dx of shifts) {
      for (const dy of shifts) {
        context.setTransform(1, 0, 0, 1, x + dx, y + dy);
        context.fillRect(-radius, -radius, 2 * radius, 2 * radius);
      }
    }
  }
}
