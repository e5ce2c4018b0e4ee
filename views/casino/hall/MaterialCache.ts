import type { MeshStandardMaterial } from "three";
import { BRASS_FINISH, HALL_PALETTE } from "../build/hallPalette";
import { clubMaterial } from "../build/meshTools";

export interface Finish {
  /** The emissive color. */
  e?: string;
  /** The emissive intensity. */
  ei?: number;
  metal?: number;
  rough?: number;
}

/** Like parts share a material, so that they can be merged into one draw. */
export class MaterialCache {
  readonly #shared = new Map<string, MeshStandardMaterial>();

  /** Never change what it returns. */
  get(color: string, { e, ei = 0, metal = 0.1, rough = 0.75 }: Finish = {}): MeshStandardMaterial {
    const key = [color, e, ei, metal, rough].join("|");
    const material = this.#shared.get(key) ?? clubMaterial(color, { e, ei, metal, rough });
    this.#shared.set(key, material);
    return material;
  }

  brass(): MeshStandardMaterial {
    return this.get(HALL_PALETTE.brass, BRASS_FINISH);
  }

  /** A steady light in one color. */
  neon(color: string, intensity: number): MeshStandardMaterial {
    return this.get(color, { e: color, ei: intensity });
  }

  /** For a part whose glow changes. */
  own(color: string, emissive: string, intensity: number, metal = 0.1, rough = 0.6): MeshStandardMaterial {
    return clubMaterial(color, { e: emissive, ei: intensity, metal, rough });
  }
}
