import {
  type BufferGeometry,
  type ColorRepresentation,
  CylinderGeometry,
  DoubleSide,
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  type Object3D,
  RingGeometry,
  type Texture,
} from "three";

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

export function placed<Placed extends Object3D>(object: Placed, x: number, y: number, z: number): Placed {
  object.position.set(x, y, z);
  return object;
}

export function meshAt<Shape extends BufferGeometry, Surface extends Material | Material[]>(
  geometry: Shape,
  material: Surface,
  x: number,
  y: number,
  z: number,
): Mesh<Shape, Surface> {
  return placed(new Mesh(geometry, material), x, y, z);
}

/** Lies along z, with `farRadius` at its −z end. */
export function cylinderZ(
  farRadius: number,
  nearRadius: number,
  length: number,
  segments = 6,
): CylinderGeometry {
  return new CylinderGeometry(nearRadius, farRadius, length, segments).rotateX(Math.PI / 2);
}

/** Lies flat, to mark what is hovered or selected. */
export function ringMarker(
  radius: number,
  color: ColorRepresentation,
): Mesh<RingGeometry, MeshBasicMaterial> {
  return new Mesh(
    new RingGeometry(0.78 * radius, radius, 24).rotateX(-Math.PI / 2),
    new MeshBasicMaterial({
      color,
      transparent: true,
      opacity: 0.85,
      depthWrite: false,
      side: DoubleSide,
      forceSinglePass: true,
      toneMapped: false,
    }),
  );
}
