import {
  AdditiveBlending,
  Color,
  MeshStandardMaterial,
  Sprite,
  SpriteMaterial,
  type Texture,
  type Vector3Tuple,
} from "three";
import type { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";

/** All that stands still is merged into two meshes: one takes the light, the other shines by itself. */
export interface Scenery {
  solid: VertexColorBatch;
  glow: VertexColorBatch;
}

export const PAINT = {
  white: "#E2E8F0",
  steel: "#64748B",
  darkSteel: "#2B3547",
  backing: "#0B0F19",
  hedge: "#1E5A32",
  lamp: "#FFF3D6",
  gold: "#FCD34D",
  red: "#DC2626",
};

export function solidMaterial(): MeshStandardMaterial {
  return new MeshStandardMaterial({
    vertexColors: true,
    roughness: 0.72,
    metalness: 0.08,
    flatShading: true,
  });
}

/** A color for the glow batch. Keep small lights near a strength of 1: the bloom of a few pixels flickers. */
export function lit(color: string, strength: number): Color {
  return new Color(color).multiplyScalar(strength);
}

export interface Halo {
  color: string;
  scale: number;
  opacity: number;
  at: Vector3Tuple;
}

/** Lies over whatever is near it: a surface that cut through it would leave a hard line. */
export function glowSprite(map: Texture, { color, scale, opacity, at }: Halo): Sprite {
  const look = { map, color, opacity, blending: AdditiveBlending, depthWrite: false, depthTest: false };
  const sprite = new Sprite(new SpriteMaterial(look));
  sprite.material.onBeforeCompile = (shader) => {
    squareFalloff(shader);
    fadeNearCamera(shader);
  };
  sprite.scale.setScalar(scale);
  sprite.position.set(...at);
  return sprite;
}

/** In linear light a texture's even fade comes out too strong: a halo gets a rim, glowing letters run together. */
export function squareFalloff(shader: { fragmentShader: string }): void {
  const sample = "#include <map_fragment>";
  shader.fragmentShader = shader.fragmentShader.replace(
    sample,
    `${sample}\ndiffuseColor.a *= sampledDiffuseColor.a;`,
  );
}

/** A halo beside the camera would veil the whole picture. */
function fadeNearCamera(shader: { fragmentShader: string }): void {
  const test = "#include <alphatest_fragment>";
  shader.fragmentShader = shader.fragmentShader.replace(
    test,
    `diffuseColor.a *= smoothstep(2.5, 7.5, 1.0 / gl_FragCoord.w);\n${test}`,
  );
}

/** The ground and the haze are backdrops: they write no depth, and all else is painted over them. */
export const RENDER_ORDER = { ground: -2, haze: -1 };
