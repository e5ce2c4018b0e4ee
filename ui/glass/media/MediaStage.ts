import {
  createDisplacementMapGenerator,
  type DisplacementMapGenerator,
} from "../optics/createDisplacementMapGenerator";
import { GlassWebGLRenderer, type PictureSource } from "./GlassWebGLRenderer";
import { describeLens, type LensRecord, readShape } from "./mediaLens";

/** A picture and its size in px. */
export interface Picture {
  source: PictureSource;
  width: number;
  height: number;
}

interface MapImages {
  /** Requests the maps of these lenses. Each keeps its previous map until the new one has loaded. */
  update(records: readonly LensRecord[]): void;
  /** The map of the lens at this place in the list. */
  get(index: number): HTMLImageElement | undefined;
  dispose(): void;
}

interface Slot {
  wantedUrl: string;
  image?: HTMLImageElement;
}

/**
 * The canvas that shows a picture under lenses, inside a frame whose size it takes. It brings its own canvas: a
 * renderer's context is lost for good when it is disposed.
 */
export class MediaStage {
  readonly #frame: HTMLElement;
  readonly #getPicture: () => Picture | null;
  readonly #maxDpr: number;
  readonly #canvas = document.createElement("canvas");
  readonly #renderer: GlassWebGLRenderer;
  readonly #maps = createMapImages((replaced) => {
    if (replaced) this.#renderer.releaseDispMap(replaced);
    this.draw();
  });
  readonly #observer = new ResizeObserver(() => this.#fitFrame());
  #lenses: readonly LensRecord[] = [];

  constructor(frame: HTMLElement, getPicture: () => Picture | null, maxDpr: number) {
    this.#frame = frame;
    this.#getPicture = getPicture;
    this.#maxDpr = maxDpr;
    this.#renderer = new GlassWebGLRenderer(this.#canvas);
    frame.append(this.#canvas);
    this.#observer.observe(frame);
  }

  setLenses(lenses: readonly LensRecord[]): void {
    this.#lenses = lenses;
    this.#maps.update(lenses);
    this.draw();
  }

  draw(): void {
    const picture = this.#getPicture();
    const { clientWidth, clientHeight } = this.#frame;
    if (!picture || clientWidth === 0 || clientHeight === 0) return;
    const lenses = this.#lenses.map((lens, index) =>
      describeLens(lens, clientWidth, clientHeight, this.#maps.get(index)),
    );
    this.#renderer.render(picture.source, picture.width, picture.height, lenses);
  }

  dispose(): void {
    this.#observer.disconnect();
    this.#maps.dispose();
    this.#renderer.dispose();
    this.#canvas.remove();
  }

  #fitFrame(): void {
    const ratio = Math.min(window.devicePixelRatio || 1, this.#maxDpr);
    const { clientWidth, clientHeight } = this.#frame;
    this.#renderer.resize(Math.round(clientWidth * ratio), Math.round(clientHeight * ratio));
    // Resizing clears a canvas.
    this.draw();
  }
}

/** `onChange` is called for each loaded map, with the image that it replaces. */
function createMapImages(onChange: (replaced?: HTMLImageElement) => void): MapImages {
  let slots: Slot[] = [];
  let generator: DisplacementMapGenerator | undefined;

  const load = (slot: Slot) => {
    const image = new Image();
    const url = slot.wantedUrl;
    image.onload = () => {
      if (!slots.includes(slot) || slot.wantedUrl !== url) return;
      const replaced = slot.image;
      slot.image = image;
      onChange(replaced);
    };
    image.src = url;
  };

  return {
    get: (index) => slots[index]?.image,
    update(records) {
      for (const gone of slots.splice(records.length)) if (gone.image) onChange(gone.image);
      for (const [index, record] of records.entries()) {
        generator ??= createDisplacementMapGenerator(record.optics.mapSize);
        const wantedUrl = generator.generate(readShape(record));
        const slot = slots[index] ?? { wantedUrl: "" };
        slots[index] = slot;
        if (slot.wantedUrl === wantedUrl) continue;
        slot.wantedUrl = wantedUrl;
        load(slot);
      }
    },
    dispose() {
      slots = [];
      generator?.dispose();
      generator = undefined;
    },
  };
}
