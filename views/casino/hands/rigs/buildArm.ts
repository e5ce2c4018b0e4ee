/*
 * Builds the player's forearm from simple blocks: palm, fingers, thumb, wrist, cuff with a gold
 * link, and a pinstriped sleeve that runs back along −z. Nothing here moves on its own, and each
 * call makes a new group with its own materials and texture.
 */
import { BoxGeometry, type CanvasTexture, Group } from "three";
import { fillBlock } from "#ui/kit/canvas/shapes";
import { SKIN_COLOR } from "../../../kit/crew/crewStyles";
import { cylinderZ, meshAt } from "../../../kit/meshes/meshAt";
import { makePaintedTexture, pixelated } from "../../../kit/stage/paintedTexture";
import { itemMaterial } from "../../materials/clubMaterial";

/** A right forearm, palm down, with the fingers along +z and the palm at the origin. */
export function buildArm(): Group {
  const skin = itemMaterial(SKIN_COLOR);
  // Shifted before it is turned, so the finger bends at the knuckle and not at its middle. The
  // four fingers share this shape, 0.011 apart.
  const finger = new BoxGeometry(0.0078, 0.0078, 0.038).translate(0, 0, 0.017).rotateX(0.9);
  const thumb = new BoxGeometry(0.0095, 0.0095, 0.034).translate(0, 0, 0.015).rotateX(0.75).rotateY(0.35);
  const gold = itemMaterial("#e7b94a", { metal: 0.8, rough: 0.3 });
  return new Group().add(
    meshAt(new BoxGeometry(0.042, 0.026, 0.05), skin),
    ...[-1.5, -0.5, 0.5, 1.5].map((place) => meshAt(finger, skin, 0.011 * place, 0.004, 0.024)),
    meshAt(thumb, skin, 0.022, -0.002, -0.008),
    meshAt(cylinderZ(0.021, 0.016, 0.05), skin, 0, 0, -0.045),
    meshAt(cylinderZ(0.031, 0.031, 0.03, 8), itemMaterial("#f4f1ea"), 0, 0, -0.08),
    meshAt(new BoxGeometry(0.008, 0.009, 0.009), gold, 0.031, 0, -0.078),
    meshAt(
      cylinderZ(0.048, 0.038, 0.5, 8),
      itemMaterial("#ffffff", { map: pinstripeTexture() }),
      0,
      0,
      -0.342,
    ),
  );
}

function pinstripeTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D, width: number, height: number): void {
    fillBlock(context, 0, 0, width, height, "#20232c");
    // Stripes 8 pixels apart in a tile of 16 stay evenly spaced across its edge. Three tiles make
    // six stripes.
    for (const x of [3, 11]) fillBlock(context, x, 0, 1, height, "#59607a");
  }
  const texture = makePaintedTexture(16, 8, paint, [1, 1]);
  texture.repeat.set(3, 1);
  return pixelated(texture, 1);
}
