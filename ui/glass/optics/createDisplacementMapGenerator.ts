import type { LensShape } from "./lensShape";
import { paintDisplacementMap } from "./paintDisplacementMap";

export interface DisplacementMapGenerator {
  readonly size: number;
  /** The map as a PNG data URL. */
  generate(shape: LensShape): string;
  /** Frees canvas and pixels; a later `generate` starts afresh. */
  dispose(): void;
}

/** Cached, since many surfaces share a shape: rows of tiles, rows of switches. */
const mapCache = new Map<string, string>();
const MAP_CACHE_SIZE = 64;

/** Makes maps of `size` × `size` pixels and keeps its canvas between them. */
export function createDisplacementMapGenerator(size: number): DisplacementMapGenerator {
  let canvas: HTMLCanvasElement | null = null;
  let image: ImageData | null = null;

  const paint = (shape: LensShape) => {
    canvas ??= Object.assign(document.createElement("canvas"), { width: size, height: size });
    image ??= new ImageData(size, size);
    paintDisplacementMap(image.data, size, shape);
    canvas.getContext("2d", { willReadFrequently: true })?.putImageData(image, 0, 0);
    return canvas.toDataURL();
  };

  return {
    size,
    generate(shape) {
      const key = JSON.stringify([size, shape]);
      const url = mapCache.get(key) ?? paint(shape);
      // Re-inserting keeps the least recently used entry first.
      mapCache.delete(key);
      mapCache.set(key, url);
      if (mapCache.size > MAP_CACHE_SIZE) mapCache.delete(mapCache.keys().next().value as string);
      return url;
    },
    dispose() {
      if (canvas) Object.assign(canvas, { width: 0, height: 0 });
      canvas = null;
      image = null;
    },
  };
}
