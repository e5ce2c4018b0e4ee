import type { LensShape } from "./lensShape";
import { paintDisplacementMap } from "./paintDisplacementMap";

export interface DisplacementMapGenerator {
  readonly size: number;
  /** The map as a PNG data URL. */
  generate(shape: LensShape): string;
  /** Frees canvas and pixels; a later `generate` starts afresh. */
  dispose(): void;
}

/** A page has many surfaces of few shapes: rows of tiles, rows of switches. */
const knownMaps = new Map<string, string>();
const MOST_KNOWN_MAPS = 64;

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
      const url = knownMaps.get(key) ?? paint(shape);
      // The longest unused one is always the first.
      knownMaps.delete(key);
      knownMaps.set(key, url);
      if (knownMaps.size > MOST_KNOWN_MAPS) knownMaps.delete(knownMaps.keys().next().value as string);
      return url;
    },
    dispose() {
      if (canvas) Object.assign(canvas, { width: 0, height: 0 });
      canvas = null;
      image = null;
    },
  };
}
