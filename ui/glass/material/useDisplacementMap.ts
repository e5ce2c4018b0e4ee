import { useEffect, useMemo } from "react";
import { createDisplacementMapGenerator } from "../optics/createDisplacementMapGenerator";
import type { ResolvedOptics } from "../optics/glassOptics";
import { type LensShape, pickMapOptics } from "../optics/lensShape";
import type { SurfaceShape } from "./useSurfaceShape";

/** The displacement map of a surface as a data URL; absent while the surface has no size. */
export function useDisplacementMap(surface: SurfaceShape, optics: ResolvedOptics): string | undefined {
  const { mapSize } = optics;
  const generator = useMemo(() => createDisplacementMapGenerator(mapSize), [mapSize]);
  useEffect(() => () => generator.dispose(), [generator]);

  const shape: LensShape = {
    ...pickMapOptics(optics),
    lensHalfWidth: surface.width / 2,
    lensHalfHeight: surface.height / 2,
    borderRadius: surface.radius,
  };
  const key = JSON.stringify(shape);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key holds the whole shape.
  return useMemo(
    () => (surface.width > 0 && surface.height > 0 ? generator.generate(shape) : undefined),
    [generator, key],
  );
}
