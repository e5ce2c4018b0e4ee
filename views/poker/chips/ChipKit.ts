import {
  BackSide,
  type BufferGeometry,
  CircleGeometry,
  CylinderGeometry,
  DoubleSide,
  MeshLambertMaterial,
  NoColorSpace,
  type Texture,
} from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";
import { circlePath, strokePath } from "#ui/kit/canvas/shapes";
import { paintedTexture } from "../../kit/stage/paintedTexture";
import { softenHighlights } from "../softenHighlights";

const CHIP_RADIUS = 0.1;
export const CHIP_THICKNESS = 0.026;
const CHIP_SIDES = 16;
/** The color of stripes and spots, as the shader reads it. */
const CHIP_MASK_CREAM = "vec3(0.92, 0.89, 0.82)";
/** At their full brightness, the lamp would turn all chips pastel. */
const CHIP_REFLECTANCE = 0.4;

export const CHIP_PALETTE = {
  white: "#E6E0D2",
  red: "#B3122E",
  green: "#12804A",
  black: "#1C1C22",
  purple: "#5B2A86",
  blue: "#1F4FA8",
  gold: "#C99A2E",
  teal: "#0F766E",
} as const;

export type ChipColor = keyof typeof CHIP_PALETTE;

/** The shape and the material of every chip: its body has the color of its instance, its markings are cream. */
export class ChipKit {
  readonly geometry = chipGeometry();
  /** Matte, like clay: the lamp's sheen would wash the colors out. */
  readonly material = new MeshLambertMaterial({
    map: chipMaskTexture(),
    // A chip has no underside, and one that tumbles would vanish at every turn.
    side: DoubleSide,
    shadowSide: BackSide,
  });

  constructor() {
    this.material.customProgramCacheKey = () => "tavrek-poker-chip";
    this.material.onBeforeCompile = (shader) => {
      shader.fragmentShader = shader.fragmentShader
        .replace("#include <map_fragment>", "float chipMask = texture2D(map, vMapUv).r;")
        .replace(
          "#include <color_fragment>",
          `#include <color_fragment>\ndiffuseColor.rgb = ${CHIP_REFLECTANCE} * mix(diffuseColor.rgb, ${CHIP_MASK_CREAM}, chipMask);`,
        );
      softenHighlights(shader);
    };
  }
}

/** Without an underside. The edge shows the left half of the mask, the face the right. */
function chipGeometry(): BufferGeometry {
  const edge = new CylinderGeometry(CHIP_RADIUS, CHIP_RADIUS, CHIP_THICKNESS, CHIP_SIDES, 1, true);
  const face = new CircleGeometry(CHIP_RADIUS, CHIP_SIDES)
    .rotateX(-Math.PI / 2)
    .translate(0, CHIP_THICKNESS / 2, 0);
  for (const [half, geometry] of [edge, face].entries()) {
    const uv = geometry.getAttribute("uv");
    for (let vertex = 0; vertex < uv.count; vertex++) uv.setX(vertex, (half + uv.getX(vertex)) / 2);
  }
  return mergeGeometries([edge.toNonIndexed(), face.toNonIndexed()]);
}

function chipMaskTexture(): Texture {
  const mask = paintedTexture(256, 128, (context) => {
    context.fillStyle = "#000";
    context.fillRect(0, 0, 256, 128);
    context.fillStyle = "#fff";
    for (let bar = 0; bar < 6; bar++) context.fillRect((bar * 128) / 6 + 5, 26, 10, 76);
    context.translate(192, 64);
    for (let spot = 0; spot < 8; spot++) {
      context.fillRect(54 - 5, -9, 10, 18);
      context.rotate(Math.PI / 4);
    }
    circlePath(context, 0, 0, 38);
    strokePath(context, "#fff", 3);
  });
  mask.colorSpace = NoColorSpace;
  return mask;
}
