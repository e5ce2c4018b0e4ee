/*
 * Paints room surfaces: floor, panelling, wallpaper, leather, rug and a wall glow. Each painter
 * lays a base, adds its pattern and, apart from the glow, ends with speckle. Randomness comes from
 * generators with fixed seeds, created anew at each painting, so a surface looks the same each
 * time; an added or moved random call changes what is drawn after it.
 */
import {
  circlePath,
  ellipsePath,
  fillBlock,
  fillDisc,
  fillPath,
  framePath,
  strokePath,
} from "#ui/kit/canvas/shapes";
import { seededRandom } from "../../kit/random";
import type { Painter } from "../../kit/stage/paintedTexture";
import { grainNoise, verticalGradient, withStops } from "./paintingKit";

const PLANK_PX = 32;
const LEAF_PX = 70;

export const paintPlankFloor: Painter = (context, width, height) => {
  const random = seededRandom(7);
  const paintPlank = (left: number, top: number, length: number) => {
    // One shade drives all three channels: 20 gives rgb(72, 39, 19). The range 18 to 40 keeps
    // planks close in tone.
    const shade = 18 + 22 * random();
    context.fillStyle = `rgb(${52 + shade}, ${28 + 0.55 * shade}, ${14 + 0.25 * shade})`;
    context.fillRect(left + 1, top + 1, length - 2, PLANK_PX - 2);
    for (let curve = 0; curve < 5; curve++) {
      const color = `rgba(0, 0, 0, ${0.06 + 0.08 * random()})`;
      const y = top + random() * PLANK_PX;
      context.beginPath();
      context.moveTo(left, y);
      context.quadraticCurveTo(left + length / 2, y + (random() - 0.5) * 8, left + length, y);
      strokePath(context, color, 1);
    }
    context.fillStyle = "rgba(0, 0, 0, 0.5)";
    context.fillRect(left, top, 2, PLANK_PX);
  };

  fillBlock(context, 0, 0, width, height, "#1e1009");
  for (let top = 0; top < height; top += PLANK_PX) {
    // Rows start up to 299 px left of the canvas, which staggers their joints. Lengths are at
    // least 170, so the loop keeps moving towards the right edge.
    for (let left = -Math.floor(300 * random()); left < width; ) {
      const length = 170 + Math.floor(220 * random());
      paintPlank(left, top, length);
      left += length;
    }
    context.fillStyle = "rgba(0, 0, 0, 0.55)";
    context.fillRect(0, top, width, 1.5);
  }
  grainNoise(context, width, height, 1200, 0.06, random);
};

export const paintWainscot: Painter = (context, width, height) => {
  const random = seededRandom(11);
  verticalGradient({ 0: "#3a2112", 1: "#24140a" })(context, width, height);
  for (let x = 0; x < width; x += 4) {
    context.fillStyle = `rgba(0, 0, 0, ${0.05 + 0.08 * random()})`;
    context.fillRect(x, 0, 2, height);
  }
  framePath(context, width, height, 26);
  fillPath(context, "rgba(255, 200, 140, 0.05)");
  strokePath(context, "rgba(0, 0, 0, 0.55)", 6);
  // The dark stroke spans 23 to 29 px from the edge and this one 20 to 22, so the light line runs
  // just outside it.
  framePath(context, width, height, 21);
  strokePath(context, "rgba(255, 210, 150, 0.16)", 2);
  grainNoise(context, width, height, 600, 0.08, random);
};

export const paintDamask: Painter = (context, width, height) => {
  const paintLeaf = (x: number, y: number) => {
    context.beginPath();
    context.moveTo(x, y - LEAF_PX);
    // A quadratic curve gets halfway to its control point, so the leaf reaches 35 px to each side
    // but 70 up and down.
    context.quadraticCurveTo(x + LEAF_PX, y, x, y + LEAF_PX);
    context.quadraticCurveTo(x - LEAF_PX, y, x, y - LEAF_PX);
    fillPath(context, "rgba(160, 140, 80, 0.10)");
    circlePath(context, x, y, 0.18 * LEAF_PX);
    context.fill();
  };

  fillBlock(context, 0, 0, width, height, "#0f2a22");
  paintLeaf(width / 2, height / 2);
  // A quarter of a leaf falls inside each corner, so four tiles laid together form a whole one.
  for (const x of [0, width]) for (const y of [0, height]) paintLeaf(x, y);
  context.fillStyle = "rgba(160, 140, 80, 0.07)";
  for (let x = 0; x < width; x += width / 4) context.fillRect(x, 0, 2, height);
  grainNoise(context, width, height, 900, 0.06, seededRandom(3));
};

export function tuftedLeather(color: string): Painter {
  return (context, width, height) => {
    const spacing = width / 4;
    const radius = 0.55 * spacing;
    fillBlock(context, 0, 0, width, height, color);
    for (let row = 0; (row * spacing) / 2 <= height; row++) {
      const y = (row * spacing) / 2;
      // Odd rows shift by half a spacing: at width 256 they start at x 32, even rows at 0.
      // Including both edges lets the pattern meet itself sideways.
      for (let x = ((row % 2) * spacing) / 2; x <= width; x += spacing) {
        const dimple = withStops(context.createRadialGradient(x, y, 0, x, y, radius), {
          0: "rgba(0, 0, 0, 0.55)",
          0.25: "rgba(0, 0, 0, 0.12)",
          0.7: "rgba(255, 220, 200, 0.07)",
          1: "rgba(0, 0, 0, 0)",
        });
        fillDisc(context, x, y, radius, dimple);
        fillDisc(context, x, y, 3, "rgba(20, 6, 4, 0.9)");
      }
    }
    grainNoise(context, width, height, 500, 0.08, seededRandom(19));
  };
}

export const paintRug: Painter = (context, width, height) => {
  const inset = (by: number, share = 1) =>
    ellipsePath(context, width / 2, height / 2, (width / 2 - by) * share, (height / 2 - by) * share);
  inset(2);
  // The clip stays on for the rest, so nothing is painted outside the oval.
  context.clip();
  fillBlock(context, 0, 0, width, height, "#3a0f14");
  inset(34);
  strokePath(context, "#B48A3E", 10);
  inset(54);
  strokePath(context, "#B48A3E", 3);
  inset(60);
  fillPath(context, "#1d0709");
  for (let ring = 1; ring < 6; ring++) {
    inset(60, ring / 6);
    strokePath(context, "rgba(180, 138, 62, 0.18)", 2);
  }
  grainNoise(context, width, height, 4000, 0.12, seededRandom(5));
};

/** The light that a sconce throws on its wall; to be added, so black is nothing. */
export const paintSconceGlow: Painter = (context, width, height) => {
  const stretch = 1.6;
  // Divided by the stretch that scale applies later: for height 320, 90 times 1.6 is 144, or 0.45
  // of the height.
  const [x, y] = [width / 2, (0.45 * height) / stretch];
  fillBlock(context, 0, 0, width, height, "#000");
  context.scale(1, stretch);
  const glow = withStops(context.createRadialGradient(x, y, 0, x, y, width / 2), {
    0: "rgba(255, 255, 255, 1)",
    0.35: "rgba(255, 255, 255, 0.35)",
    1: "rgba(255, 255, 255, 0)",
  });
  fillBlock(context, 0, 0, width, height, glow);
};
