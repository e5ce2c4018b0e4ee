import { BufferAttribute, BufferGeometry, DynamicDrawUsage, type Material, Points } from "three";

/** One draw for a pool of particles. Each array becomes the attribute of its name; `position` sets the count. */
export function pointCloud<Look extends Material>(
  arrays: { position: Float32Array } & Record<string, Float32Array>,
  material: Look,
): Points<BufferGeometry, Look> {
  const geometry = new BufferGeometry();
  const count = arrays.position.length / 3;
  for (const [name, array] of Object.entries(arrays)) {
    geometry.setAttribute(name, new BufferAttribute(array, array.length / count).setUsage(DynamicDrawUsage));
  }
  const points = new Points(geometry, material);
  // The bounds are computed once, and the particles don't stay in them.
  points.frustumCulled = false;
  return points;
}

export function markForUpload({ geometry: { attributes } }: Points): void {
  for (const name in attributes) (attributes[name] as BufferAttribute).needsUpdate = true;
}
