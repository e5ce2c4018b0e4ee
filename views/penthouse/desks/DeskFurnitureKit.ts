/*
 * Builds the geometries, materials and painted textures of a desk station in code. Each `add…`
 * function here puts its parts into a batch, and `merged` turns that batch into a single geometry
 * that carries its own colors. Parts with a texture or a material of their own, such as the key
 * caps and the can, stay separate. Heights are reckoned from `DESK_HEIGHT` and `SEAT_HEIGHT`, so
 * desk and chair follow the layout when those change.
 */
import {
  type BufferGeometry,
  CylinderGeometry,
  MeshBasicMaterial,
  MeshStandardMaterial,
  PlaneGeometry,
  SphereGeometry,
  type Vector3Tuple,
} from "three";
import { RoundedBoxGeometry } from "three/addons/geometries/RoundedBoxGeometry.js";
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { matrixOf, VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { radialTexture } from "../../kit/particles/glowTexture";
import { paintedTexture } from "../../kit/stage/paintedTexture";
import type { Disposable } from "../../kit/stage/resourcesOf";
import { DESK_DEPTH, DESK_HEIGHT, DESK_WIDTH, SEAT_HEIGHT } from "../layout";
import { addMonitorCasing } from "../monitors/CanvasMonitor";
import { DESK_MONITORS } from "../monitors/deskMonitors";

export const ASHTRAY = { x: 0.86, z: 0.24 };

const COLORS = {
  top: "#121418",
  metal: "#0e0f12",
  pole: "#2a2d33",
  pad: "#0b0c0f",
  keyboard: "#0c0d10",
  tray: "#1d2026",
  chair: "#1b1e25",
  chairBase: "#15171b",
};
/**
 * Places both the keyboard's body and the plane with its key caps, which have to stay on top of
 * each other.
 */
const KEYBOARD = { x: -0.06, z: 0.25 };
/** The status monitor hangs beyond the desk's end, so its stand leans out from a foot on the desk. */
const STANDS = [
  { x: 0, z: -0.3, top: 1.6 },
  { x: -0.98, z: -0.16, top: 1.1 },
  { x: 0.98, z: -0.16, top: 1.1 },
  { x: 1.5, z: -0.03, top: 1.06, footX: 1.32 },
];
/**
 * A turn about x that takes the upper end towards +z, away from the sitter. Backrest, headrest and
 * stripes share it, so that they lean alike.
 */
const RECLINED: Vector3Tuple = [0.12, 0, 0];
const SIDES = [-1, 1];
const KEY_LIGHTS = ["#FF3D7F", "#A855F7", "#38BDF8", "#34D399", "#FBBF24"];

/**
 * The shapes and materials that all stations share, in a station's frame: the desk's centre is at the origin, and the
 * sitter faces −z. What never moves is one shape with its colors in the vertices, so that twelve desks stay cheap.
 */
export class DeskFurnitureKit {
  /**
   * The can and its lid have the can's centre as their origin: the can ends at 0.15 / 2 = 0.075,
   * and the lid, 0.012 high around 0.081, starts right there.
   */
  readonly geo = {
    desk: merged(addDesk),
    stands: merged(addStands),
    lightStrips: merged(addLightStrips),
    lightPool: flatPlane(4.3, 2.6).translate(0, 0.004, 0.1),
    keys: flatPlane(0.5, 0.15).translate(KEYBOARD.x, DESK_HEIGHT + 0.0255, KEYBOARD.z),
    /** Around its swivel, like the stripes. */
    chair: merged(addChair),
    chairStripes: merged(addChairStripes),
    screen: new PlaneGeometry(),
    can: new CylinderGeometry(0.042, 0.042, 0.15, 14),
    canTop: new CylinderGeometry(0.036, 0.042, 0.012, 14).translate(0, 0.081, 0),
    butt: new CylinderGeometry(0.009, 0.009, 0.05, 6),
  };

  /**
   * `furniture` and `polished` take their colors from the vertices, so they belong on shapes from
   * `merged`. The keys' material ignores the room's light, so the caps look lit in the dark.
   */
  readonly mat = {
    furniture: new MeshStandardMaterial({ vertexColors: true, roughness: 0.55, metalness: 0.1 }),
    polished: new MeshStandardMaterial({ vertexColors: true, roughness: 0.3, metalness: 0.6 }),
    keys: new MeshBasicMaterial({ map: paintedTexture(512, 160, paintKeyCaps), transparent: true }),
    can: new MeshStandardMaterial({
      map: paintedTexture(256, 128, paintCanLabel),
      roughness: 0.35,
      metalness: 0.3,
    }),
    canTop: new MeshStandardMaterial({ color: "#c9ced6", roughness: 0.7, metalness: 0.7 }),
    butt: new MeshStandardMaterial({ color: "#ECE6DA", roughness: 0.9 }),
  };

  readonly poolTexture = radialTexture({ brightness: 1, centreAlpha: 0.9, knee: 0.4, kneeAlpha: 0.35 });

  /** What outlives a station. */
  get shared(): Disposable[] {
    // Disposing of a material leaves its texture alive, so each `map` is listed as well. New
    // entries in `geo` and `mat` are included by themselves, but a texture in another slot than
    // `map` has to be added here.
    const materials = Object.values(this.mat);
    return [
      ...Object.values(this.geo),
      ...materials,
      ...materials.flatMap(({ map }) => map ?? []),
      this.poolTexture,
    ];
  }
}

function merged(addParts: (batch: VertexColorBatch) => void): BufferGeometry {
  const batch = new VertexColorBatch();
  addParts(batch);
  return batch.build() as BufferGeometry;
}

/**
 * A plane is made upright. Turned, it faces up, and the upper edge of its texture lies at −z,
 * which is the far side for the sitter.
 */
function flatPlane(width: number, depth: number): BufferGeometry {
  return new PlaneGeometry(width, depth).rotateX(-Math.PI / 2);
}

/**
 * Keep the radius within half the shortest side: 0.02 for the desk top, which is 0.045 thick.
 */
function rounded(width: number, height: number, depth: number, radius: number): BufferGeometry {
  return new RoundedBoxGeometry(width, height, depth, 2, radius);
}

function addDesk(batch: VertexColorBatch): void {
  const top = DESK_HEIGHT;
  // Centred half its thickness down, so that the surface is exactly at `DESK_HEIGHT`.
  batch.add(COLORS.top, rounded(DESK_WIDTH, 0.045, DESK_DEPTH, 0.02), { at: [0, top - 0.0225, 0] });
  for (const side of SIDES) {
    // Ends inside the top: flush with its surface, the two would flicker.
    batch.add(COLORS.metal, rounded(0.05, top - 0.01, 0.68, 0.015), {
      at: [1.35 * side, top / 2 - 0.005, 0],
    });
  }
  batch.box(COLORS.pad, [1.4, 0.004, 0.42], [0.05, top + 0.002, 0.18]);
  // Rests on the pad: 0.014 less half its height is 0.004, the pad's thickness. Its upper side is
  // at 0.024, just under the key caps at 0.0255.
  batch.add(COLORS.keyboard, rounded(0.52, 0.02, 0.16, 0.008), { at: [KEYBOARD.x, top + 0.014, KEYBOARD.z] });
  batch.add(COLORS.keyboard, rounded(0.055, 0.024, 0.09, 0.012), { at: [0.42, top + 0.014, 0.26] });
  batch.add(COLORS.tray, new CylinderGeometry(0.075, 0.065, 0.026, 16), {
    at: [ASHTRAY.x, top + 0.013, ASHTRAY.z],
  });
  for (const monitor of Object.values(DESK_MONITORS)) addMonitorCasing(batch, monitor, true);
}

function addStands(batch: VertexColorBatch): void {
  const foot = new CylinderGeometry(0.11, 0.12, 0.018, 18);
  // Without `footX` a pole is upright. The last one goes from x 1.32 on the desk to x 1.5 at
  // height 1.06.
  for (const { x, z, top, footX = x } of STANDS) {
    batch.rod(COLORS.pole, { from: [footX, DESK_HEIGHT, z], to: [x, top, z], radius: 0.018, sides: 10 });
    batch.add(COLORS.pole, foot, { at: [footX, DESK_HEIGHT + 0.009, z] });
  }
}

function addLightStrips(batch: VertexColorBatch): void {
  for (const side of SIDES) {
    // White vertices leave the color to the material. `SIDES` means the near and the far edge
    // here, not left and right.
    batch.box("#ffffff", [2.74, 0.012, 0.012], [0, DESK_HEIGHT - 0.04, (DESK_DEPTH / 2) * side]);
  }
}

function addChair(batch: VertexColorBatch): void {
  const { chair, chairBase, pole } = COLORS;
  for (let spoke = 0; spoke < 5; spoke++) {
    // Turns spoke and caster together, by 72° for each step.
    batch.within(matrixOf({ turn: [0, (spoke * 2 * Math.PI) / 5, 0] }), () => {
      batch.box(chairBase, [0.34, 0.035, 0.05], [0.16, 0.06, 0]);
      batch.add(chairBase, new SphereGeometry(0.035, 8, 6), { at: [0.32, 0.035, 0] });
    });
  }
  batch.rod(pole, { from: [0, 0.06, 0], to: [0, 0.42, 0], radius: 0.029, sides: 10 });
  // The upper side is at `SEAT_HEIGHT`, the height at which `DeskCharacter` seats its figure.
  batch.add(chair, rounded(0.52, 0.09, 0.5, 0.04), { at: [0, SEAT_HEIGHT - 0.045, 0.02] });
  batch.add(chair, rounded(0.5, 0.78, 0.09, 0.04), { at: [0, SEAT_HEIGHT + 0.36, 0.31], turn: RECLINED });
  batch.add(chair, rounded(0.34, 0.16, 0.08, 0.035), { at: [0, SEAT_HEIGHT + 0.82, 0.4], turn: RECLINED });
  for (const side of SIDES) {
    batch.add(chair, rounded(0.06, 0.04, 0.3, 0.015), { at: [0.2805 * side, SEAT_HEIGHT + 0.16, 0.05] });
    // Ends 0.15 above the seat, 0.01 inside the armrest, so that no gap shows between them.
    batch.box(chairBase, [0.025, 0.2, 0.05], [0.27 * side, SEAT_HEIGHT + 0.05, 0.1]);
  }
}

function addChairStripes(batch: VertexColorBatch): void {
  for (const side of SIDES) {
    // Centred on the backrest's rear face, at 0.31 + 0.045 = 0.355, so half of its depth stands
    // out.
    batch.box("#ffffff", [0.05, 0.7, 0.012], [0.17 * side, SEAT_HEIGHT + 0.36, 0.355], RECLINED);
  }
}

function paintCanLabel(context: CanvasRenderingContext2D): void {
  context.fillStyle = "#0a0c0b";
  context.fillRect(0, 0, 256, 128);
  context.fillStyle = "#39FF6A";
  // Keeps the tilt to the band; the bolt and the lettering are drawn upright. At 340 long, the
  // band runs off both sides of the label.
  context.save();
  context.translate(128, 48);
  context.rotate(-0.35);
  context.fillRect(-170, -11, 340, 22);
  context.restore();
  context.beginPath();
  // On an empty path the first `lineTo` just sets the starting point, and `fill` closes the
  // outline.
  for (const [x, y] of [
    [52, 6],
    [30, 40],
    [44, 40],
    [36, 66],
    [64, 30],
    [49, 30],
  ] as const)
    context.lineTo(x, y);
  context.fill();
  context.font = fontSpec(800, 30, FONT_DISPLAY);
  context.fillStyle = "#E5FFE9";
  context.fillText("VOLT", 150, 100);
}

function paintKeyCaps(context: CanvasRenderingContext2D): void {
  // Spans the whole canvas, so each cap takes the color of its place in the row.
  const backlight = context.createLinearGradient(0, 0, 512, 0);
  for (const [index, color] of KEY_LIGHTS.entries())
    backlight.addColorStop(index / (KEY_LIGHTS.length - 1), color);
  context.fillStyle = backlight;
  context.globalAlpha = 0.5;
  for (let row = 0; row < 5; row++) {
    for (let column = 0; column < 15; column++) {
      const isSpaceBar = row === 4 && column === 5;
      drawBox(context, 10 + 33 * column, 8 + 30 * row, isSpaceBar ? 160 : 28, 24, 4);
      // The space bar takes the room of five caps: 5 × 33 less a gap of 5 is 160. It covers x 175
      // to 335, and with the loop's own step the next cap is column 10, at 340.
      if (isSpaceBar) column += 4;
    }
  }
}
