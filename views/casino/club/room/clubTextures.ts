/*
 * Paints the club's surfaces and signs on canvases at run time. The surfaces are drawn from back
 * to front in blocks, lines and discs, and go through pixelated. The signs share neonLinesTexture,
 * which skips that step and leaves the ground unpainted, so that just the letters and their glow
 * show. Each call makes a new texture, so a caller that needs one twice should keep it.
 */
import type { CanvasTexture } from "three";
import { fillBlock, fillDisc, strokeLine } from "#ui/kit/canvas/shapes";
import { centreText } from "#ui/kit/canvas/text";
import { cycled } from "../../../kit/cycled";
import { FONT_DISPLAY, fontSpec } from "../../../kit/hud/fonts";
import { makePaintedTexture, pixelated } from "../../../kit/stage/paintedTexture";
import { CLUB_SIGN } from "../../plan/clubLayout";

interface NeonLine {
  text: string;
  font: string;
  y: number;
  color: string;
  /**
   * For the colored glow. The core is drawn with a third of it, so 24 becomes 8.
   */
  blur: number;
}

const GOLD = "#c9a04a";
/** Part of the color shows through, or the bloom turns every sign into a white haze. */
const NEON_CORE = "#fff1f8a0";
const CIGAR_BOX_COLORS = ["#8a5a2b", "#6b3f1d", "#a8763e"];

export function clubFloorTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D): void {
    // Two by two tiles, with the darker color where x equals y, make a checker that continues
    // across the edges when the image repeats. The two bars cross at the middle of each tile, 16
    // pixels in.
    for (const x of [0, 32]) {
      for (const y of [0, 32]) {
        fillBlock(context, x, y, 32, 32, x === y ? "#2c0a16" : "#3a0e1e");
        fillBlock(context, x + 11, y + 15, 10, 2, "#7d5c26");
        fillBlock(context, x + 15, y + 11, 2, 10, "#7d5c26");
      }
    }
  }
  return pixelated(makePaintedTexture(64, 64, paint, [1, 1]));
}

export function doorLeatherTexture(): CanvasTexture {
  return pixelated(
    makePaintedTexture(64, 128, (context, width, height) => {
      fillBlock(context, 0, 0, width, height, "#5c1220");
      context.strokeStyle = "#2c0710";
      // Each line drops by the full width as it crosses, so the first ones must start above the
      // image, or the upper part would lack its diamonds.
      for (let y = -width; y <= height; y += 16) {
        // biome-ignore format: two points
        for (const left of [0, width]) strokeLine(context, [[left, y], [width - left, y + width]]);
      }
      // With the studs 2 pixels wide, 3 and height - 5 both leave a margin of 3 pixels.
      for (let x = 3; x < width; x += 8)
        for (const y of [3, height - 5]) fillBlock(context, x, y, 2, 2, GOLD);
      for (let y = 3; y < height; y += 8)
        for (const x of [3, width - 5]) fillBlock(context, x, y, 2, 2, GOLD);
    }),
  );
}

export function humidorTexture(): CanvasTexture {
  return pixelated(
    makePaintedTexture(64, 128, (context, width, height) => {
      fillBlock(context, 0, 0, width, height, "#24140b");
      for (let shelf = 0; shelf < 4; shelf++) {
        // The boards lie at 28, 59, 90 and 121. A box is 16 high and starts at y - 16, so it
        // stands on its board.
        const y = 28 + 31 * shelf;
        fillBlock(context, 0, y, width, 3, "#c08a4a");
        for (let box = 0; box < 3; box++) {
          const x = 4 + 20 * box;
          // Adding the shelf shifts the colors by one from row to row, so that no column has the
          // same color on two neighbouring shelves.
          fillBlock(context, x, y - 16, 16, 16, cycled(CIGAR_BOX_COLORS, box + shelf));
          fillBlock(context, x + 4, y - 10, 8, 4, "#F2C66D");
        }
      }
    }),
  );
}

export function speakerTexture(): CanvasTexture {
  return pixelated(
    makePaintedTexture(32, 64, (context, width, height) => {
      fillBlock(context, 0, 0, width, height, "#0d0d10");
      for (const { y, radius } of [
        { y: 16, radius: 11 },
        { y: 44, radius: 14 },
      ]) {
        fillDisc(context, width / 2, y, radius, "#26262c");
        fillDisc(context, width / 2, y, 0.45 * radius, "#3a3a44");
      }
    }),
  );
}

export function velvetTailSignTexture(): CanvasTexture {
  const serif = 'italic bold 62px Georgia, "Times New Roman", serif';
  return neonLinesTexture([
    { text: CLUB_SIGN.title, font: serif, y: 66, color: "#ff4fa8", blur: 24 },
    { text: CLUB_SIGN.sub, font: fontSpec(700, 24, FONT_DISPLAY), y: 128, color: "#F2C66D", blur: 14 },
  ]);
}

export function clubNeonTexture(text: string, color: string): CanvasTexture {
  return neonLinesTexture([{ text, font: fontSpec(700, 72, FONT_DISPLAY), y: 82, color, blur: 22 }]);
}

/** On a transparent ground: each line as a colored glow with a pale core. */
function neonLinesTexture(lines: readonly NeonLine[]): CanvasTexture {
  return makePaintedTexture(512, 160, (context, width) => {
    centreText(context);
    for (const { text, font, y, color, blur } of lines) {
      // The glow has to come first, as the core is painted over it. The second assign leaves
      // shadowColor alone, so the core's own blur is still in the sign's color.
      Object.assign(context, { font, fillStyle: color, shadowColor: color, shadowBlur: blur });
      // The last argument limits the width to 0.94 * 512, about 481 pixels, and longer text is
      // squeezed to fit.
      context.fillText(text, width / 2, y, 0.94 * width);
      Object.assign(context, { fillStyle: NEON_CORE, shadowBlur: blur / 3 });
      context.fillText(text, width / 2, y, 0.94 * width);
    }
  });
}
