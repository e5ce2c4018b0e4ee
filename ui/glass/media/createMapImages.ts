import {
  createDisplacementMapGenerator,
  type DisplacementMapGenerator,
} from "../optics/createDisplacementMapGenerator";
import { type LensRecord, readShape } from "./mediaLens";

export interface MapImages {
  /** Asks for the maps of these lenses. Until one has loaded, its lens keeps the map it had. */
  update(records: readonly LensRecord[]): void;
  /** The map of the lens at this place in the list. */
  get(index: number): HTMLImageElement | undefined;
  dispose(): void;
}

interface Slot {
  wantedUrl: string;
  image?: HTMLImageElement;
}

/** `onChange` hears of each map that has loaded, with the image that it replaces. */
export function createMapImages(onChange: (replaced?: HTMLImageElement) => void): MapImages {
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
