/*
 * Keeps a lens's filter and style variables in step with its values, outside React's rendering. A
 * change of any animated value queues one paint, which reads the values, places the lens and
 * writes the result to the DOM. A change of size or shape also starts a timer for a new
 * displacement map, and the old map is stretched until then. The filter is written only once a map
 * exists, so `settings` must be set and `buildMap` must have run before the lens shows.
 */
import { isAnimatedValue, readValue } from "../motion/animatedValue";
import {
  createDisplacementMapGenerator,
  type DisplacementMapGenerator,
} from "../optics/createDisplacementMapGenerator";
import { pickMapOptics } from "../optics/lensShape";
import type { LensSettings } from "./lensSettings";
import { type LensValues, readLens } from "./lensSettings";
import type { LensPlacement } from "./placeLens";
import { type Box, type LensSurface, placeLens } from "./placeLens";
import { spreadColors } from "./spreadColors";

/** While a lens resizes its old map is stretched; a new one is made after this pause. */
const MAP_DELAY_MS = 90;

/**
 * Moves a lens without re-rendering: writes the filter's attributes and the style variables of the layers that
 * follow it. `settings` come from the last render.
 */
export class LensPainter {
  readonly #surfaceId: string;
  readonly #getRoot: () => HTMLElement | null;
  readonly #getFilter: () => SVGFilterElement | null;
  /**
   * Set from outside. While it is null, both painting and map building do nothing.
   */
  settings: LensSettings | null = null;
  #generator: DisplacementMapGenerator | null = null;
  /**
   * Null until the first map is built; until then `paint` writes the style variables but leaves
   * the filter alone.
   */
  #mapUrl: string | null = null;
  #shapeUrl = "";
  #mapTimer: ReturnType<typeof setTimeout> | undefined;
  #isQueued = false;
  /**
   * The placement last written to the filter, as JSON. An empty string matches no placement and so
   * forces a write.
   */
  #lastPlacement = "";
  #filterVersion = 0;

  constructor(
    surfaceId: string,
    getRoot: () => HTMLElement | null,
    getFilter: () => SVGFilterElement | null,
  ) {
    this.#surfaceId = surfaceId;
    this.#getRoot = getRoot;
    this.#getFilter = getFilter;
  }

  /** Subscribes to the animated values. Returns a function that unsubscribes. */
  follow(values: LensValues): () => void {
    // These four shape the map itself. When animated they are subscribed to twice: once to repaint
    // at once, once to redraw the map later.
    const { lensW, lensH, borderRadius, depth } = values;
    const ends = [
      ...Object.values(values)
        .filter(isAnimatedValue)
        .map((value) => value.on("change", () => this.#paintSoon())),
      ...[lensW, lensH, borderRadius, depth]
        .filter(isAnimatedValue)
        .map((value) => value.on("change", () => this.#buildMapLater())),
    ];
    return () => {
      for (const end of ends) end();
    };
  }

  /**
   * Draws the map and the shape mask for the current size, then repaints. Does nothing for a
   * surface without a size.
   */
  buildMap(): void {
    if (!this.settings || isEmpty(this.settings.surface)) return;
    const { optics, onLensMapChange } = this.settings;
    const lens = readLens(this.settings);
    // A generator is bound to its map size, so it is reused until that changes, and the old one is
    // disposed of before it is replaced.
    if (this.#generator?.size !== optics.mapSize) {
      this.#generator?.dispose();
      this.#generator = createDisplacementMapGenerator(optics.mapSize);
    }
    this.#mapUrl = this.#generator.generate({
      ...pickMapOptics(optics),
      depth: lens.depth,
      lensHalfWidth: lens.halfWidth,
      lensHalfHeight: lens.halfHeight,
      borderRadius: lens.radius,
    });
    this.#shapeUrl = lensShapeMask(2 * lens.halfWidth, 2 * lens.halfHeight, lens.radius);
    onLensMapChange?.(this.#mapUrl);
    // The lens may not have moved, and a plain `paint` would then skip the filter and leave the
    // old images in it.
    this.repaint();
  }

  paint(): void {
    const root = this.#getRoot();
    if (!this.settings || !root || isEmpty(this.settings.surface)) return;
    const placement = placeLens(readLens(this.settings), this.settings.surface);
    const style = describeLensStyle(placement, this.settings);
    // Written before the placement is compared, because tint and shadow can change while the lens
    // stays where it is.
    for (const [name, value] of Object.entries(style)) root.style.setProperty(name, value);

    const written = JSON.stringify(placement);
    // Skips the costlier filter update, and with it a new filter id, when nothing has moved.
    if (written === this.#lastPlacement || !this.#mapUrl) return;
    this.#lastPlacement = written;
    this.#writeFilter(placement, this.settings.optics.dispersion);
    // Must follow `#writeFilter`, which has just given the filter a new id; the old reference
    // would no longer resolve.
    root.style.setProperty("--lens-filter", `url(#${this.#getFilter()?.id})`);
  }

  /** Writes the filter even where the lens hasn't moved: its primitives or images may be new. */
  repaint(): void {
    this.#lastPlacement = "";
    this.paint();
  }

  /**
   * Cancels a pending map and reports, by a call without a URL, that the map is gone.
   * Subscriptions made by `follow` are ended separately, by the function it returned.
   */
  dispose(): void {
    clearTimeout(this.#mapTimer);
    this.#generator?.dispose();
    this.settings?.onLensMapChange?.();
  }

  /** Batches values that change in the same task. */
  #paintSoon(): void {
    if (this.#isQueued) return;
    this.#isQueued = true;
    queueMicrotask(() => {
      // Cleared before painting, so that a change made during the paint queues another one instead
      // of being lost.
      this.#isQueued = false;
      this.paint();
    });
  }

  #buildMapLater(): void {
    // Each change restarts the pause, so a steady animation draws one map, after its last step.
    clearTimeout(this.#mapTimer);
    this.#mapTimer = setTimeout(() => this.buildMap(), MAP_DELAY_MS);
  }

  #writeFilter(placement: LensPlacement, dispersion: number): void {
    const filter = this.#getFilter();
    if (!filter) return;
    const images = { map: this.#mapUrl ?? "", shape: this.#shapeUrl };
    for (const image of filter.querySelectorAll<SVGFEImageElement>("feImage")) {
      // The keys of `images` must match the `data-lens-image` values in the rendered filter.
      const url = images[image.dataset.lensImage as keyof typeof images];
      // An unchanged URL isn't set again, which spares the browser from loading the same image
      // anew.
      if (image.getAttribute("href") !== url) image.setAttribute("href", url);
    }
    // Covers the images and the floods alike, so map, shape and veil move together with the lens.
    for (const primitive of filter.querySelectorAll("[data-lens-box]")) {
      writeBox(primitive, placement.lensRegion);
    }
    const shares = spreadColors(dispersion);
    // Shares are matched by position, so the displacement primitives must stand in the document in
    // the order of the shares. One without a share gets the plain displacement.
    for (const [index, displacement] of filter.querySelectorAll("feDisplacementMap").entries()) {
      displacement.setAttribute("scale", String(placement.displacement * (shares[index] ?? 1)));
    }
    writeBox(filter, placement.filterRegion);
    // The browser caches a filter's output by its id.
    filter.id = `lg-${this.#surfaceId}-v${++this.#filterVersion}`;
  }
}

/**
 * True as long as either side is zero, as before the surface has been measured.
 */
function isEmpty({ width, height }: LensSurface): boolean {
  return width === 0 || height === 0;
}

function writeBox(element: Element, box: Box): void {
  // Works because the keys of a box are themselves the names of the attributes.
  for (const [name, length] of Object.entries(box)) element.setAttribute(name, String(length));
}

/** The style variables that position and tint the layers following a lens. */
function describeLensStyle(
  { box, radius }: LensPlacement,
  { values, surface }: LensSettings,
): Record<`--lens-${string}`, string> {
  // `inset()` counts from the right and bottom edges. On a surface 200 px wide, a box at 20 that
  // is 40 wide leaves 200 − 20 − 40 = 140.
  const right = surface.width - box.x - box.width;
  const bottom = surface.height - box.y - box.height;
  const tintBlur = readValue(values.tintBlur) ?? 0;
  return {
    "--lens-x": `${box.x}px`,
    "--lens-y": `${box.y}px`,
    "--lens-width": `${box.width}px`,
    "--lens-height": `${box.height}px`,
    "--lens-radius": `${radius}px`,
    "--lens-clip": `inset(${box.y}px ${right}px ${bottom}px ${box.x}px round ${radius}px)`,
    "--lens-tint-share": `${(readValue(values.tintOpacity) ?? 1) * 100}%`,
    "--lens-tint-blur": tintBlur > 0 ? `blur(${tintBlur}px)` : "none",
    "--lens-shadow": String(readValue(values.shadowOpacity) ?? 1),
    "--lens-rest-shadow": String(readValue(values.restShadowOpacity) ?? 0),
  };
}

/** An image of a lens in whole pixels: opaque inside its rounded rectangle, transparent outside. */
function lensShapeMask(lensWidth: number, lensHeight: number, lensRadius: number): string {
  // At least one pixel, so that a lens shrunk to nothing still gives a valid image.
  const width = Math.max(1, Math.round(lensWidth));
  const height = Math.max(1, Math.round(lensHeight));
  const largestRadius = Math.floor(Math.min(width, height) / 2);
  // Held between 0 and half the shorter side. A 60 × 20 lens with a radius of 15 gets 10, which
  // makes its ends round.
  const radius = Math.min(Math.max(0, Math.round(lensRadius)), largestRadius);
  // The rectangle has no fill of its own and is black by default. The filter composites use only
  // its opacity.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="${width}" height="${height}" rx="${radius}"/></svg>`;
  // Escaped because markup characters can't stand as they are in a URL.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
