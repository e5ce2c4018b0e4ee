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

/** A colour for the glow batch. Above a strength of about 1 it blooms. */
export function lit(color: string, strength: number): Color {
  return new Color(color).multiplyScalar(strength);
}

export interface Halo {
  color: string;
  scale: number;
  opacity: number;
  at: Vector3Tuple;
}

export function glowSprite(map: Texture, { color, scale, opacity, at }: Halo): Sprite {
  const sprite = new Sprite(
    new SpriteMaterial({ map, color, opacity, blending: AdditiveBlending, depthWrite: false }),
  );
  sprite.scale.setScalar(scale);
  sprite.position.set(...at);
  return sprite;
}
