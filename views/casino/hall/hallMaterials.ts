import {
  AdditiveBlending,
  Color,
  DoubleSide,
  type Material,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  MeshStandardMaterial,
  type Texture,
} from "three";
import type { MeshBuilder, MeshStyle } from "../../kit/meshes/MeshBuilder";
import { clubMaterial } from "../materials/clubMaterial";
import { BRASS_FINISH, HALL_PALETTE } from "../materials/hallPalette";

export type HallBuilder = MeshBuilder<HallMaterials>;

interface Finish {
  /** The emissive color. */
  e?: string;
  /** The emissive intensity. */
  ei?: number;
  metal?: number;
  rough?: number;
}

const SEE_THROUGH = { transparent: true, depthWrite: false, side: DoubleSide, forceSinglePass: true };

/** Like parts share a material, so that they can be merged into one draw. */
export class HallMaterials {
  readonly #shared = new Map<string, MeshStandardMaterial>();
  readonly brass = this.get(HALL_PALETTE.brass, BRASS_FINISH);
  readonly wood = this.get(HALL_PALETTE.wood);
  readonly darkWood = this.get(HALL_PALETTE.darkWood);
  readonly lacquer = this.get(HALL_PALETTE.lacquer);
  readonly felt = this.get(HALL_PALETTE.felt);
  readonly leather = this.get(HALL_PALETTE.leather);
  readonly velvet = this.get(HALL_PALETTE.velvet);

  /** Never change what it returns. */
  get(color: string, { e, ei = 0, metal = 0.1, rough = 0.75 }: Finish = {}): MeshStandardMaterial {
    const key = [color, e, ei, metal, rough].join("|");
    const material = this.#shared.get(key) ?? clubMaterial(color, { e, ei, metal, rough });
    this.#shared.set(key, material);
    return material;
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

/** What glows or is clear casts no shadow. */
export function makeHallStyle(): MeshStyle<HallMaterials> {
  return {
    mats: new HallMaterials(),
    castsShadow: isSolid,
    sidesFor: (radius) => (radius < 0.05 ? 6 : radius < 0.3 ? 14 : 32),
    ballSidesFor: () => [10, 7],
  };
}

/** A picture that needs no light. */
export function unlit(map: Texture): MeshBasicMaterial {
  return new MeshBasicMaterial({ map });
}

/** Light that adds to what lies behind it. */
export function lightMaterial(look: MeshBasicMaterialParameters): MeshBasicMaterial {
  return new MeshBasicMaterial({ ...SEE_THROUGH, blending: AdditiveBlending, ...look });
}

/** Unlit and dimmed: a pale pane in the sun would lie over a dark room like milk. */
export function glassMaterial(color: string, opacity: number): MeshBasicMaterial {
  return new MeshBasicMaterial({ color: new Color(color).multiplyScalar(0.22), opacity, ...SEE_THROUGH });
}

function isSolid(material: Material): boolean {
  return (
    material instanceof MeshStandardMaterial && !material.transparent && material.emissiveIntensity === 0
  );
}
