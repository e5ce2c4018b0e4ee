import { Color, MeshBasicMaterial, type Texture } from "three";
import type { MeshBuilder, MeshStyle } from "../../../kit/meshes/MeshBuilder";
import { clubMaterial } from "../../materials/clubMaterial";
import { HALL_PALETTE } from "../../materials/hallPalette";
import { velvetTailSignTexture } from "./clubTextures";

export type ClubBuilder = MeshBuilder<ClubMaterials>;
type ClubMaterials = ReturnType<typeof createClubMaterials>;

export const NEON = { pink: "#ff2d95", violet: "#8b5cf6", amber: "#ffb454", cyan: "#22d3ee" } as const;

/** Above 1, so that signs bloom. */
const SIGN_BRIGHTNESS = 1.6;

/** No light in here casts shadows. */
export function makeClubStyle(): MeshStyle<ClubMaterials> {
  return {
    mats: createClubMaterials(),
    castsShadow: () => false,
    sidesFor: (radius) => (radius > 1 ? 48 : radius > 0.3 ? 20 : 12),
    ballSidesFor: () => [8, 6],
  };
}

export function signMaterial(map: Texture): MeshBasicMaterial {
  const color = new Color().setScalar(SIGN_BRIGHTNESS);
  return new MeshBasicMaterial({ map, color, transparent: true, depthWrite: false, toneMapped: false });
}

/** What several fittings share. The fewer there are, the fewer meshes remain after the merge. */
function createClubMaterials() {
  const neon = (color: string, ei = 1) => clubMaterial("#000000", { e: color, ei, rough: 1 });
  return {
    // Nothing here is glossy: the sun shines through the ceiling, and would glare in whatever is.
    brass: clubMaterial(HALL_PALETTE.brass, { metal: 0.6, rough: 0.6 }),
    chrome: clubMaterial("#d8dbe4", { metal: 0.55, rough: 0.55 }),
    wood: clubMaterial(HALL_PALETTE.wood),
    darkWood: clubMaterial(HALL_PALETTE.darkWood, { rough: 0.9 }),
    lacquer: clubMaterial(HALL_PALETTE.lacquer, { rough: 0.9 }),
    steel: clubMaterial("#26242c", { metal: 0.3, rough: 0.7 }),
    wallVelvet: clubMaterial("#420c20", { rough: 0.95, e: "#420c20", ei: 0.25 }),
    upholstery: clubMaterial(HALL_PALETTE.velvet, { rough: 0.9 }),
    cushion: clubMaterial("#85183c", { rough: 0.9 }),
    lamp: neon(NEON.amber, 1.6),
    steadyPink: neon(NEON.pink, 1.4),
    /** These pulse, each against its neighbours. */
    pulse: {
      violetTubes: neon(NEON.violet),
      pinkTubes: neon(NEON.pink),
      floorRings: neon(NEON.pink),
      boothFront: neon(NEON.pink),
    },
    /** The two sets of bulbs that light up in turn. */
    chase: [neon("#ffd58a"), neon("#ffd58a")],
    clubSign: signMaterial(velvetTailSignTexture()),
  };
}
