import { isAnimatedValue } from "../motion/animatedValue";
import {
  createDisplacementMapGenerator,
  type DisplacementMapGenerator,
} from "../optics/createDisplacementMapGenerator";
import { pickMapOptics } from "../optics/lensShape";
import { describeLensStyle } from "./describeLensStyle";
import { type LensSettings, type LensValues, readLens } from "./lensSettings";
import { lensShapeMask } from "./lensShapeMask";
import { type Box, type LensPlacement, type LensSurface, placeLens } from "./placeLens";
import { spreadColors } from "./spreadColors";

/** Until a growing lens stands still its old map is stretched over it. */
const MAP_DELAY_MS = 90;

/**
 * Moves a lens without rendering its component: writes the numbers of its filter, and says in style variables
 * where the layers that follow the lens belong. `settings` are those of the last render.
 */
export class LensPainter {
  settings: LensSettings | null = null;
  private generator: DisplacementMapGenerator | null = null;
  private mapUrl: string | null = null;
  private shapeUrl = "";
  private mapTimer: ReturnType<typeof setTimeout> | undefined;
  private isQueued = false;
  private lastPlacement = "";
  private filterVersion = 0;

  constructor(
    private readonly surfaceId: string,
    private readonly getRoot: () => HTMLElement | null,
    private readonly getFilter: () => SVGFilterElement | null,
  ) {}

  /** Follows the values that move. Returns the function that ends it. */
  follow(values: LensValues): () => void {
    const { lensW, lensH, borderRadius, depth } = values;
    const ends = [
      ...Object.values(values)
        .filter(isAnimatedValue)
        .map((value) => value.on("change", () => this.paintSoon())),
      ...[lensW, lensH, borderRadius, depth]
        .filter(isAnimatedValue)
        .map((value) => value.on("change", () => this.buildMapLater())),
    ];
    return () => {
      for (const end of ends) end();
    };
  }

  buildMap(): void {
    if (!this.settings || isEmpty(this.settings.surface)) return;
    const { optics, onLensMapChange } = this.settings;
    const lens = readLens(this.settings);
    if (this.generator?.size !== optics.mapSize) {
      this.generator?.dispose();
      this.generator = createDisplacementMapGenerator(optics.mapSize);
    }
    this.mapUrl = this.generator.generate({
      ...pickMapOptics(optics),
      depth: lens.depth,
      lensHalfWidth: lens.halfWidth,
      lensHalfHeight: lens.halfHeight,
      borderRadius: lens.radius,
    });
    this.shapeUrl = lensShapeMask(2 * lens.halfWidth, 2 * lens.halfHeight, lens.radius);
    onLensMapChange?.(this.mapUrl);
    this.repaint();
  }

  paint(): void {
    const root = this.getRoot();
    if (!this.settings || !root || isEmpty(this.settings.surface)) return;
    const placement = placeLens(readLens(this.settings), this.settings.surface);
    const style = describeLensStyle(placement, this.settings);
    for (const [name, value] of Object.entries(style)) root.style.setProperty(name, value);

    const written = JSON.stringify(placement);
    if (written === this.lastPlacement || !this.mapUrl) return;
    this.lastPlacement = written;
    this.writeFilter(placement, this.settings.optics.dispersion);
    root.style.setProperty("--lens-filter", `url(#${this.getFilter()?.id})`);
  }

  /** Writes the filter even where the lens hasn't moved: its primitives or images may be new. */
  repaint(): void {
    this.lastPlacement = "";
    this.paint();
  }

  dispose(): void {
    clearTimeout(this.mapTimer);
    this.generator?.dispose();
    this.settings?.onLensMapChange?.();
  }

  /** Several values often change in one turn. */
  private paintSoon(): void {
    if (this.isQueued) return;
    this.isQueued = true;
    queueMicrotask(() => {
      this.isQueued = false;
      this.paint();
    });
  }

  private buildMapLater(): void {
    clearTimeout(this.mapTimer);
    this.mapTimer = setTimeout(() => this.buildMap(), MAP_DELAY_MS);
  }

  private writeFilter(placement: LensPlacement, dispersion: number): void {
    const filter = this.getFilter();
    if (!filter) return;
    const images = { map: this.mapUrl ?? "", shape: this.shapeUrl };
    for (const image of filter.querySelectorAll<SVGFEImageElement>("feImage")) {
      const url = images[image.dataset.lensImage as keyof typeof images];
      if (image.getAttribute("href") !== url) image.setAttribute("href", url);
    }
    for (const primitive of filter.querySelectorAll("[data-lens-box]")) {
      writeBox(primitive, placement.lensRegion);
    }
    const shares = spreadColors(dispersion);
    for (const [index, displacement] of filter.querySelectorAll("feDisplacementMap").entries()) {
      displacement.setAttribute("scale", String(placement.displacement * (shares[index] ?? 1)));
    }
    writeBox(filter, placement.filterRegion);
    // The engine keeps the picture of a filter it knows.
    filter.id = `lg-${this.surfaceId}-v${++this.filterVersion}`;
  }
}

function isEmpty({ width, height }: LensSurface): boolean {
  return width === 0 || height === 0;
}

function writeBox(element: Element, box: Box): void {
  for (const [name, length] of Object.entries(box)) element.setAttribute(name, String(length));
}
