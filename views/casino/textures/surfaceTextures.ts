/*
 * Paints the hall's surfaces: carpet, wallpaper, marble and a mock screen. The carpet and
 * wallpaper start from paintSpeckled, which covers the whole canvas, so patterns must be added
 * after it. Motifs on the borders of the carpet, wallpaper and marble are placed so that opposite
 * edges match when tiles lie side by side. Grain, veins and screen bars are random, so two calls
 * give different pictures.
 */
import type { CanvasTexture } from "three";
import { diamond, fillBlock, fillDisc, fillPolygon, type Point, strokeLine } from "#ui/kit/canvas/shapes";
import { cycled } from "../../kit/cycled";
import { defaultRng, randomBetween } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";

interface Specks {
  count: number;
  size: number;
  /**
   * A fraction from 0 to 1 of the count. The rest of the specks are light.
   */
  darkShare: number;
  dark: string;
  light: string;
}

// biome-ignore format: a table
const SPECKS = {
  carpet: { count: 5000, size: 2, darkShare: 0.6, dark: "rgba(0, 0, 0, 0.12)", light: "rgba(255, 255, 255, 0.035)" },
  wallpaper: { count: 500, size: 1.5, darkShare: 0.6, dark: "rgba(0, 0, 0, 0.18)", light: "rgba(255, 192, 203, 0.05)" },
} satisfies Record<string, Specks>;

/**
 * The side must be a multiple of the lattice step and an even multiple of the dot step, or the
 * pattern would break where tiles meet.
 */
const CARPET = { side: 256, latticeStep: 128, dotStep: 64 };
// biome-ignore format: a table
const PETALS: readonly Point[] = [[7, 0], [-7, 0], [0, 7], [0, -7]];

/**
 * The ys are top edges, mirrored within the 64 pixel height: 3 + 3 and 58 + 3 leave margins of 3
 * above and below, and 8 and 54 + 2 leave 8.
 */
const WALLPAPER_BANDS = [
  { color: "#d9a646", height: 3, ys: [3, 58] },
  { color: "#8f2333", height: 2, ys: [8, 54] },
];

const MARBLE_SQUARE = 64;
const DARK_MARBLE = { stone: "#17121a", vein: "rgba(255, 255, 255, 0.1)" };
const LIGHT_MARBLE = { stone: "#d8cdb8", vein: "rgba(80, 60, 40, 0.22)" };
const VEIN_STEPS = 6;

const SCREEN_ROW_COLORS = ["#A855F7", "#EC4899", "#38BDF8", "#F59E0B", "#4ADE80"];

/** Fills the canvas with a color and gives it a grain. */
export function paintSpeckled(context: CanvasRenderingContext2D, ground: string, specks: Specks): void {
  const { width, height } = context.canvas;
  context.fillStyle = ground;
  context.fillRect(0, 0, width, height);
  for (let speck = 0; speck < specks.count; speck++) {
    // The dark specks come first and the light ones fall over them: for the carpet, 3000 dark and
    // then 2000 light.
    context.fillStyle = speck < specks.count * specks.darkShare ? specks.dark : specks.light;
    context.fillRect(defaultRng() * width, defaultRng() * height, specks.size, specks.size);
  }
}

export function carpetTexture(base: string, line: string, accent: string): CanvasTexture {
  const { side, latticeStep, dotStep } = CARPET;
  function paint(context: CanvasRenderingContext2D): void {
    paintSpeckled(context, base, SPECKS.carpet);
    Object.assign(context, { strokeStyle: line, lineWidth: 2, globalAlpha: 0.3 });
    // Starting one side to the left catches diagonals that enter through the left edge. The one
    // from x = 128 leaves on the right at y = 128, and the one from x = -128 comes in on the left
    // at that same height.
    for (let x = -side; x <= side; x += latticeStep) {
      strokeLine(context, [
        [x, 0],
        [x + side, side],
      ]);
      strokeLine(context, [
        [x + side, 0],
        [x, side],
      ]);
    }
    // Both ends are included because a dot on the border is cut in half, and the neighbouring tile
    // shows the other half.
    for (let x = 0; x <= side; x += dotStep) {
      for (let y = 0; y <= side; y += dotStep) {
        // Flowers and plain dots alternate like a chessboard: (64, 128) gives 3, a flower, and
        // (64, 64) gives 2, a dot. Opposite borders are four steps apart, so they agree.
        const isFlower = ((x + y) / dotStep) % 2 === 1;
        // Set anew on each pass, since the previous centre dot left its own alpha behind.
        context.globalAlpha = 0.42;
        if (isFlower) for (const [dx, dy] of PETALS) fillDisc(context, x + dx, y + dy, 4.5, accent);
        context.globalAlpha = isFlower ? 0.6 : 0.45;
        fillDisc(context, x, y, isFlower ? 3 : 2.5, line);
      }
    }
  }
  return makePaintedTexture(side, side, paint, [1, 1]);
}

/** A burgundy band, which repeats along its width. */
export function wallpaperTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D, width: number): void {
    paintSpeckled(context, "#5b0d18", SPECKS.wallpaper);
    for (const { color, height, ys } of WALLPAPER_BANDS) {
      context.fillStyle = color;
      for (const y of ys) context.fillRect(0, y, width, height);
    }
    // The diamonds at 0 and 128 are halves that join across the seam.
    for (const x of [0, 64, 128]) fillPolygon(context, diamond(x, 32, 12, 12), "#d9a646");
    for (const x of [32, 96]) fillDisc(context, x, 32, 3.5, "#e8c070");
  }
  return makePaintedTexture(128, 64, paint, [1, 1]);
}

export function marbleTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D, side: number): void {
    for (const column of [0, 1]) {
      for (const row of [0, 1]) {
        // Equal parity gives dark stone, so the dark squares lie at top left and bottom right and
        // the pattern goes on across repeats.
        const { stone, vein } = (column + row) % 2 === 0 ? DARK_MARBLE : LIGHT_MARBLE;
        const [left, top] = [column * MARBLE_SQUARE, row * MARBLE_SQUARE];
        Object.assign(context, { fillStyle: stone, strokeStyle: vein, lineWidth: 1.2 });
        context.fillRect(left, top, MARBLE_SQUARE, MARBLE_SQUARE);
        for (let count = 0; count < 3; count++) strokeLine(context, randomVein(left, top));
      }
    }
    // The joints come last, to lie over the veins. Half of the border's 2 pixel line falls outside
    // the canvas, so two adjoining tiles together show a joint as wide as the middle ones.
    Object.assign(context, { strokeStyle: "#c9a04a", lineWidth: 2 });
    context.strokeRect(0, 0, side, side);
    strokeLine(context, [
      [side / 2, 0],
      [side / 2, side],
    ]);
    strokeLine(context, [
      [0, side / 2],
      [side, side / 2],
    ]);
  }
  return makePaintedTexture(2 * MARBLE_SQUARE, 2 * MARBLE_SQUARE, paint, [1, 1]);
}

function randomVein(left: number, top: number): Point[] {
  let x = randomBetween(left, left + MARBLE_SQUARE);
  // Seven points run from the top of the square to its bottom, about 10.7 pixels apart. The
  // variable x carries over from point to point, so the vein wanders instead of scattering. Six
  // steps of up to 9 can shift it sideways by 54 at the most, and nothing holds it inside the
  // square.
  return Array.from({ length: VEIN_STEPS + 1 }, (_, step) => {
    if (step > 0) x += randomBetween(-9, 9);
    return [x, top + (step * MARBLE_SQUARE) / VEIN_STEPS];
  });
}

/** A mock dashboard. */
export function screenTexture(): CanvasTexture {
  return makePaintedTexture(256, 144, (context, width, height) => {
    fillBlock(context, 0, 0, width, height, "#0c0718");
    fillBlock(context, 10, 10, 90, 12, "#C084FC");
    for (const [row, color] of SCREEN_ROW_COLORS.entries()) {
      // Five rows start at 34, 55, 76, 97 and 118. The last ends at 131, clear of the frame.
      const y = 34 + 21 * row;
      fillBlock(context, 10, y, 26, 13, color);
      // Starting at 44, the longest bar ends at 174, short of the right column at 200.
      fillBlock(context, 44, y + 2, randomBetween(60, 130), 9, "rgba(255, 255, 255, 0.75)");
      // The last two rows ask for indexes 5 and 6, past the five colors, hence cycled instead of a
      // plain index.
      fillBlock(context, width - 56, y, 44, 13, cycled(SCREEN_ROW_COLORS, row + 2));
    }
    Object.assign(context, { strokeStyle: "rgba(168, 85, 247, 0.6)", lineWidth: 3 });
    context.strokeRect(2, 2, width - 4, height - 4);
  });
}
