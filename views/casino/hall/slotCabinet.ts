/*
 * Makes the parts of a slot machine: the fixed cabinet, the painted materials for its glass and
 * topper, and the geometry and material of its reels. The reel's geometry and material belong
 * together, since the one lays out texture coordinates and vertex colours that the other reads,
 * and shifts along the strip. Reels in the cabinet sit at the height given by SLOT_REELS, around
 * which the window, its trims and the pointers are placed.
 */
import {
  BufferAttribute,
  ConeGeometry,
  type Material,
  MeshBasicMaterial,
  PlaneGeometry,
  RepeatWrapping,
} from "three";
import { diamond, fillBlock, fillDisc, fillPath, fillPolygon, framePath } from "#ui/kit/canvas/shapes";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { REEL_STRIP } from "../games/slots/reels";
import { SLOT_REELS } from "../plan/measures";
import { makeReelStripTexture, paintSlotSymbol } from "../textures/slotSymbols";
import { type HallBuilder, unlit } from "./hallMaterials";

/**
 * Shared with whatever places the lever, so that it turns in the mount that the cabinet builds
 * here.
 */
export const LEVER_PIVOT = [0.36, 0.93, 0.05] as const;

const REEL_SEGMENTS = 24;
const GLASS_SYMBOLS = ["cherry", "seven", "seven", "seven", "bell"];

/** All that stands still; reels, topper and lever are instances. `glass` is the lit picture over the reels. */
export function buildSlotCabinet(b: HallBuilder, color: string, glass: Material): void {
  const { y: reelY } = SLOT_REELS;
  const paint = b.mats.get(color);
  b.boxAt(b.mats.lacquer, [0.66, 0.78, 0.6]);
  b.box(paint, [0.52, 0.46, 0.02], [0, 0.44, 0.3]);
  b.box(b.mats.brass, [0.4, 0.03, 0.08], [0, 0.3, 0.33]);
  b.box(b.mats.brass, [0.68, 0.04, 0.62], [0, 0.8, 0]);
  b.boxAt(paint, [0.62, 0.78, 0.44], [0, 0.78, -0.08]);
  b.boxAt(b.mats.brass, [0.5, 0.06, 0.28], [0, 1.56, -0.05]);
  b.panel(glass, 0.52, 0.17, [0, 1.37, 0.144]);
  b.box(b.mats.brass, [0.09, 0.1, 0.1], [LEVER_PIVOT[0] - 0.02, LEVER_PIVOT[1], LEVER_PIVOT[2]]);

  b.box(b.mats.lacquer, [0.56, 0.3, 0.16], [0, reelY, 0.15]);
  b.box(b.mats.brass, [0.58, 0.03, 0.1], [0, reelY + 0.165, 0.19]);
  b.box(b.mats.brass, [0.58, 0.03, 0.06], [0, reelY - 0.165, 0.17]);
  for (const side of [-1, 1]) {
    // A cone points up at first. A quarter turn towards its own side's sign makes the right one
    // point left and the left one right, both at the pay line.
    const pointer = new ConeGeometry(0.022, 0.05, 4).rotateZ((side * Math.PI) / 2);
    b.mesh(b.mats.get("#7f1d1d", { e: "#DC2626", ei: 1.2 }), pointer, [side * 0.27, reelY, 0.29]);
    b.box(b.mats.lacquer, [0.025, 0.06, 0.06], [side * 0.28, reelY, 0.25]);
  }

  const deck = b.at({ x: 0, z: 0.245 }, 0, 0.853);
  // Tilting the deck's own group tips its top towards the player, and the buttons added to it tilt
  // along.
  deck.group.rotation.x = 0.25;
  deck.box(b.mats.lacquer, [0.6, 0.06, 0.19], [0, 0, 0]);
  for (const x of [-0.15, 0, 0.15]) {
    deck.cylinder(b.mats.neon("#F59E0B", 0.8), { r: 0.036, h: 0.018, sides: 12 }, [x, 0.03, -0.003]);
  }
}

export function cabinetGlass(): Material {
  const picture = makePaintedTexture(256, 84, (context, width, height) => {
    const light = context.createLinearGradient(0, 0, 0, height);
    light.addColorStop(0, "#f6d98a");
    light.addColorStop(1, "#b9772a");
    context.fillStyle = light;
    context.fillRect(0, 0, width, height);
    context.translate(0, height / 2);
    for (const symbol of GLASS_SYMBOLS) {
      // The shifts add up, so each symbol is painted around the origin: with a width of 256 and
      // five symbols the centres fall at about 43, 85, 128, 171 and 213.
      context.translate(width / (GLASS_SYMBOLS.length + 1), 0);
      paintSlotSymbol(context, symbol, symbol === "seven" ? 84 : 56);
    }
  });
  return unlit(picture);
}

/** Grey, for its instance's tint: a lit pane in a frame of bulbs. */
export function topperMaterial(): Material {
  const picture = makePaintedTexture(128, 64, (context, width, height) => {
    const light = context.createRadialGradient(width / 2, height / 2, 0, width / 2, height / 2, width / 2);
    light.addColorStop(0, "#FFFFFF");
    light.addColorStop(1, "#c4c4c4");
    fillBlock(context, 0, 0, width, height, "#5a5a5a");
    framePath(context, width, height, 13, 8);
    fillPath(context, light);
    for (const x of [0.28, 0.5, 0.72]) {
      fillPolygon(context, diamond(x * width, height / 2, 9, 12), "#8a8a8a");
    }
    const [right, bottom] = [width - 6.5, height - 6.5];
    // Eight bulbs a row, from 6.5 to 6.5 + 7 × 16.4 = 121.3. The limit of 121.5 leaves a little
    // slack, so that rounding doesn't drop the last one.
    for (let x = 6.5; x <= right; x += 16.4) {
      for (const y of [6.5, bottom]) fillDisc(context, x, y, 3.5, "#FFFFFF");
    }
    for (const x of [6.5, right]) {
      // The corners already have their bulbs from the rows, so the sides need just these two, 17
      // apart like the rest of the column.
      for (const y of [23.5, 40.5]) fillDisc(context, x, y, 3.5, "#FFFFFF");
    }
  });
  return unlit(picture);
}

/** The visible arc of a reel about the x axis, darker where it curves away. Its u is 0 on the pay line and grows upward. */
export function reelGeometry(): PlaneGeometry {
  const { radius, width, arc, visibleStops } = SLOT_REELS;
  const geometry = new PlaneGeometry(width, 1, 1, REEL_SEGMENTS);
  const position = geometry.getAttribute("position");
  const shade = new BufferAttribute(new Float32Array(position.count * 3), 3);
  for (let vertex = 0; vertex < position.count; vertex++) {
    // The flat plane is one unit high, so y runs from -0.5 to 0.5 and serves as the share of the
    // arc. It has to be read before setXYZ overwrites it.
    const [x, share] = [position.getX(vertex), position.getY(vertex)];
    const [sin, cos] = [Math.sin(share * arc), Math.cos(share * arc)];
    position.setXYZ(vertex, x, radius * sin, radius * cos);
    // The strip's picture runs along u while the reel turns vertically, so height goes into u and
    // width into v. With three visible stops on a strip of ten, the upper edge would be at u 0.15
    // and the lower at -0.15.
    geometry.getAttribute("uv").setXY(vertex, (share * visibleStops) / REEL_STRIP.length, 0.5 - x / width);
    // The cube makes the shade fall off quickly: full at the pay line, about 0.35 at 45 degrees.
    shade.setXYZ(vertex, cos ** 3, cos ** 3, cos ** 3);
  }
  return geometry.setAttribute("color", shade);
}

/** All reels share one strip, along which each is moved by its instance's `aOff`, the share of a turn. */
export function reelMaterial(): Material {
  // Wrapping is needed because u is negative below the pay line and the instance's offset can
  // carry it past 1.
  const map = Object.assign(makeReelStripTexture(), { wrapS: RepeatWrapping });
  const material = new MeshBasicMaterial({ map, vertexColors: true });
  // The offset must be added after the chunk that computes vMapUv, or it would be overwritten. The
  // geometry drawn with this material has to carry `aOff` as an instanced attribute.
  material.onBeforeCompile = (shader) => {
    const moved = shader.vertexShader.replace(
      "#include <uv_vertex>",
      "#include <uv_vertex>\nvMapUv.x += aOff;",
    );
    shader.vertexShader = `attribute float aOff;\n${moved}`;
  };
  return material;
}
