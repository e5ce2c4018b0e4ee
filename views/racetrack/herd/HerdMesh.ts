import {
  AdditiveBlending,
  type BufferGeometry,
  Color,
  DynamicDrawUsage,
  Group,
  InstancedBufferAttribute,
  InstancedMesh,
  type Material,
  Matrix4,
  MeshBasicMaterial,
  MeshStandardMaterial,
  PlaneGeometry,
  type Texture,
  Vector3,
} from "three";
import { radialTexture } from "../../kit/particles/glowTexture";
import { cachedColor } from "../../kit/stage/cachedColor";
import { buildCapGeometry, buildHorseBody, buildLegGeometry, buildSilksGeometry } from "./horseGeometry";
import type { RacerPose } from "./racerPose";

/** Where each leg hangs from the body, and how far it lags in the gait. */
const LEG_MOUNTS = [
  { x: -0.27, y: 0.52, z: -0.08, phase: 0 },
  { x: -0.27, y: 0.52, z: 0.08, phase: 0.7 },
  { x: 0.26, y: 0.5, z: 0.08, phase: 2.5 },
  { x: 0.26, y: 0.5, z: -0.08, phase: 3.2 },
];

const MIN_SCALE = 0.001;
const SHADOW_PLACEMENT = new Matrix4().makeScale(1.25, 1, 0.55).setPosition(0.02, 0.015, 0);
const WHITE = new Color();

const base = new Matrix4();
const trunk = new Matrix4();
const piece = new Matrix4();
const size = new Vector3();
const halo = new Color();

/** Draws all horses in six instanced draws. Each frame: `begin`, `add` for each horse, `end`. */
export class HerdMesh {
  readonly group = new Group();
  readonly layers: Record<"body" | "legs" | "silks" | "caps" | "shadows" | "glows", InstancedMesh>;
  readonly #allLayers: InstancedMesh[];
  readonly #capacity: number;

  constructor(glowTexture: Texture, capacity = 48) {
    this.#capacity = capacity;
    const coat = new MeshStandardMaterial({
      vertexColors: true,
      flatShading: true,
      roughness: 0.5,
      metalness: 0.12,
    });
    const groundQuad = new PlaneGeometry().rotateX(-Math.PI / 2);
    const decal = { transparent: true, depthWrite: false };
    const shadow = new MeshBasicMaterial({ ...decal, map: makeShadowBlob(), opacity: 0.85 });
    const glow = new MeshBasicMaterial({ ...decal, map: glowTexture, blending: AdditiveBlending });
    this.layers = {
      body: layerOf(buildHorseBody(), coat, capacity),
      legs: layerOf(buildLegGeometry(), coat, capacity * LEG_MOUNTS.length),
      silks: layerOf(buildSilksGeometry(), emissiveVertexMaterial(0.28), capacity),
      caps: layerOf(buildCapGeometry(), emissiveVertexMaterial(0.35), capacity),
      shadows: layerOf(groundQuad, shadow, capacity),
      glows: layerOf(groundQuad, glow, capacity),
    };
    // Before all that shines, which it would darken.
    this.layers.shadows.renderOrder = -1;
    this.#allLayers = Object.values(this.layers);
    this.group.add(...this.#allLayers);
  }

  begin(): void {
    for (const layer of this.#allLayers) layer.count = 0;
  }

  /** Returns false for a horse that isn't drawn, such as one beyond the capacity. */
  add(pose: RacerPose): boolean {
    const { body, legs, silks, caps, shadows, glows } = this.layers;
    const { phase, stride } = pose;
    if (body.count >= this.#capacity || pose.scale <= MIN_SCALE) return false;
    const coat = cachedColor(pose.coat);
    const cap = cachedColor(pose.cap);

    base.makeRotationY(pose.yaw).scale(size.setScalar(pose.scale)).setPosition(pose.x, pose.y, pose.z);
    trunk.makeRotationZ(0.07 * stride * Math.sin(phase + 1.1));
    trunk.setPosition(0, 0.05 * stride * Math.abs(Math.sin(phase)), 0).premultiply(base);
    append(body, trunk, coat);
    append(silks, trunk, cachedColor(pose.silks));
    append(caps, trunk, cap);

    for (const mount of LEG_MOUNTS) append(legs, placeLeg(pose, mount), coat);

    append(shadows, piece.multiplyMatrices(base, SHADOW_PLACEMENT), WHITE);
    const spread = 0.6 + 0.4 * pose.glow;
    piece.makeScale(1.7 * spread, 1, 0.95 * spread).setPosition(0, 0.02, 0);
    append(glows, piece.premultiply(base), halo.copy(cap).multiplyScalar(0.55 * pose.glow));
    return true;
  }

  end(): void {
    for (const { instanceMatrix, instanceColor } of this.#allLayers) {
      instanceMatrix.needsUpdate = true;
      if (instanceColor) instanceColor.needsUpdate = true;
    }
  }
}

/** Of the horse whose trunk was placed last. */
function placeLeg({ phase, stride }: RacerPose, mount: (typeof LEG_MOUNTS)[number]): Matrix4 {
  piece.makeRotationZ(0.75 * stride * Math.sin(phase + mount.phase) + 0.02 * (1 - stride));
  return piece.setPosition(mount.x, mount.y, mount.z).premultiply(trunk);
}

function append(layer: InstancedMesh, matrix: Matrix4, color: Color): void {
  layer.setMatrixAt(layer.count, matrix);
  // Not `setColorAt`, which boxes the three numbers: 10 kB a frame for a full field.
  const colors = (layer.instanceColor as InstancedBufferAttribute).array;
  colors[layer.count * 3] = color.r;
  colors[layer.count * 3 + 1] = color.g;
  colors[layer.count * 3 + 2] = color.b;
  layer.count += 1;
}

function layerOf(geometry: BufferGeometry | undefined, material: Material, capacity: number): InstancedMesh {
  const layer = new InstancedMesh(geometry, material, capacity);
  // From the start: colors that came with the first horse would have the shader compiled anew.
  layer.instanceColor = new InstancedBufferAttribute(new Float32Array(capacity * 3).fill(1), 3);
  layer.instanceColor.setUsage(DynamicDrawUsage);
  layer.instanceMatrix.setUsage(DynamicDrawUsage);
  layer.count = 0;
  layer.frustumCulled = false;
  return layer;
}

/** Glows a little in the color of each instance. */
function emissiveVertexMaterial(strength: number): MeshStandardMaterial {
  const material = new MeshStandardMaterial({
    vertexColors: true,
    flatShading: true,
    roughness: 0.32,
    metalness: 0.05,
    emissive: WHITE,
    emissiveIntensity: strength,
  });
  material.onBeforeCompile = (shader) => {
    const output = "#include <opaque_fragment>";
    shader.fragmentShader = shader.fragmentShader
      .replace("#include <emissivemap_fragment>", "totalEmissiveRadiance *= vColor.rgb;")
      // A flat face mirrors a light all at once, which the bloom would turn into a white flare.
      .replace(output, `outgoingLight -= max(totalSpecular - 0.12, 0.0);\n${output}`);
  };
  return material;
}

function makeShadowBlob(): Texture {
  return radialTexture({ brightness: 0, centreAlpha: 0.75, knee: 0.55, kneeAlpha: 0.35 });
}
