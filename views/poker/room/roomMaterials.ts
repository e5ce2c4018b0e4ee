import {
  AdditiveBlending,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  MeshStandardMaterial,
  type MeshStandardMaterialParameters,
} from "three";
import type { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import { makePaintedTexture, type Painter } from "../../kit/stage/paintedTexture";
import { GOLD } from "../paintings/paintingKit";
import { paintPokerCardBack } from "../paintings/pictures";
import { paintDamask, paintWainscot, tuftedLeather } from "../paintings/surfaces";

export type PokerBuilder = MeshBuilder<ReturnType<typeof makeRoomMaterials>>;

/** Rounder than elsewhere: the camera comes close. */
export const pokerShapes = {
  castsShadow: () => true,
  sidesFor: (radius: number) => (radius > 0.15 ? 28 : 10),
  ballSidesFor: (radius: number): [number, number] => (radius > 0.15 ? [28, 20] : [14, 10]),
};

/** What several parts of the room are made of. Parts of one material are merged into one draw. */
export function makeRoomMaterials() {
  return {
    wood: lit({ color: "#3b2112", roughness: 0.55 }),
    darkWood: lit({ color: "#1f1109", roughness: 0.6 }),
    brass: lit({ color: GOLD, metalness: 0.85, roughness: 0.32 }),
    leather: lit({ map: makePaintedTexture(256, 256, tuftedLeather("#4a1414"), [2, 2]), roughness: 0.5 }),
    damask: lit({ map: makePaintedTexture(256, 256, paintDamask, [10, 3]) }),
    longPanelling: lit({ map: makePaintedTexture(256, 192, paintWainscot, [11, 1]) }),
    sidePanelling: lit({ map: makePaintedTexture(256, 192, paintWainscot, [10, 1]) }),
    lampShade: lit({ color: "#2a1606", emissive: "#FF9A48", emissiveIntensity: 2.6 }),
    cardBack: cardStock(paintPokerCardBack),
  };
}

/** Grey, since white paper under the lamp would glare. */
export function cardStock(paint: Painter): MeshStandardMaterial {
  return lit({ map: makePaintedTexture(256, 360, paint), color: "#9a9a9a", roughness: 1 });
}

export function lit(parameters: MeshStandardMaterialParameters): MeshStandardMaterial {
  return new MeshStandardMaterial({ roughness: 0.8, metalness: 0.04, ...parameters });
}

/** Light that is added to whatever lies behind it. */
export function glowing(parameters: MeshBasicMaterialParameters): MeshBasicMaterial {
  return new MeshBasicMaterial({
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
    fog: false,
    ...parameters,
  });
}
