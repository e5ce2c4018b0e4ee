import { AdditiveBlending, Color, Sprite, SpriteMaterial, type Texture, type Vector3Tuple } from "three";
import type { VertexColorBatch } from "./VertexColorBatch";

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

/** A colour for the glow batch. Keep small lights near a strength of 1: the bloom of a few pixels flickers. */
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
  sprite.material.onBeforeCompile = squareFalloff;
  sprite.scale.setScalar(scale);
  sprite.position.set(...at);
  return sprite;
}

/** Added in linear light, the texture's even fade would show as a disc with a rim. */
function squareFalloff(shader: { fragmentShader: string }): void {
  const sample = "#include <map_fragment>";
  shader.fragmentShader = shader.fragmentShader.replace(
    sample,
    `${sample}\ndiffuseColor.a *= sampledDiffuseColor.a;`,
  );
}

/** The ground and the haze are backdrops: they write no depth, and all else is painted over them. */
export const RENDER_ORDER = { ground: -2, haze: -1 };
