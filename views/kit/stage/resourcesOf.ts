/*
 * Walks an object tree and gathers what has to be disposed by hand into one Set, so a texture
 * shared by two materials is listed once. It only collects: the caller does the disposing.
 */
import { type Material, type Object3D, Texture } from "three";

export interface Disposable {
  dispose(): void;
}

/** Every geometry, material and texture under an object, each once. */
export function resourcesOf(root: Object3D): Set<Disposable> {
  const resources = new Set<Disposable>();
  root.traverse((object) => {
    const { geometry, material } = object as { geometry?: Disposable; material?: Material | Material[] };
    if (geometry) resources.add(geometry);
    for (const part of [material ?? []].flat()) {
      resources.add(part);
      for (const texture of texturesOf(part)) resources.add(texture);
    }
  });
  return resources;
}

function texturesOf(material: Material & { uniforms?: Record<string, { value: unknown }> }): Texture[] {
  // Built-in materials hold textures as direct properties, shader materials inside uniform
  // wrappers, so both places are searched.
  const uniformValues = Object.values(material.uniforms ?? {}).map(({ value }) => value);
  return [...Object.values(material), ...uniformValues].filter((value) => value instanceof Texture);
}
