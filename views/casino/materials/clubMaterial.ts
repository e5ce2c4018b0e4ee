import { type ColorRepresentation, MeshStandardMaterial, type Texture } from "three";

export interface MaterialOptions {
  rough?: number;
  metal?: number;
  map?: Texture;
  /** The emissive color. */
  e?: ColorRepresentation;
  /** The emissive intensity. */
  ei?: number;
}

/** Without an emissive color its intensity is 0, which is how `mergeRigParts` knows that it doesn't glow. */
export function clubMaterial(
  color: ColorRepresentation,
  options: MaterialOptions = {},
): MeshStandardMaterial {
  const { rough = 0.7, metal = 0.05, map = null, e, ei = e === undefined ? 0 : 1 } = options;
  return new MeshStandardMaterial({
    color,
    map,
    roughness: rough,
    metalness: metal,
    emissive: e ?? "#000000",
    emissiveIntensity: ei,
    flatShading: true,
  });
}

/** For what the walker holds. */
export function itemMaterial(
  color: ColorRepresentation,
  options: MaterialOptions = {},
): MeshStandardMaterial {
  return clubMaterial(color, { rough: 0.75, metal: 0, ei: 1, ...options });
}
