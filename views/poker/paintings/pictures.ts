/*
 * Holds painters for the table felt, signs, a wall picture, card faces and bet markers. They draw
 * in layers from the back, since later drawing covers earlier. Coordinates are mostly fixed
 * pixels, but the felt converts positions from the room layout, so that its rings and outlines
 * fall where the layout puts bets and cards. Several steps reuse the path or style that the step
 * before left on the context, so their order matters.
 */
import {
  circlePath,
  ellipsePath,
  fillBlock,
  fillDisc,
  fillPath,
  framePath,
  roundRectPath,
  strokePath,
} from "#ui/kit/canvas/shapes";
import { drawText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { seededRandom } from "../../kit/random";
import type { Painter } from "../../kit/stage/paintedTexture";
import { betPoint, CARD_SPOT, FELT_RX, FELT_RZ, SEAT_ANGLES } from "../room/layout";
import { GOLD, withStops } from "./paintingKit";
import { FONT_SERIF, serifItalic } from "./serifFont";

const FELT_LINE = "rgba(214, 180, 104, 0.75)";
const FELT_TEXTS = [
  { text: "Tavrek Wendrel", font: serifItalic(44), x: 0, z: 0.98 },
  { text: "YES  ·  NO  ·  NO LIMIT ON BEING RIGHT", font: fontSpec(600, 15, FONT_DISPLAY), x: 0, z: 1.2 },
  { text: "♠", font: fontSpec(400, 40, FONT_SERIF), x: -1.55, z: 0.55 },
  { text: "♠", font: fontSpec(400, 40, FONT_SERIF), x: 1.55, z: 0.55 },
];

const centred = (font: string, color: string | CanvasGradient) => ({ font, color, align: "center" as const });

export const paintFelt: Painter = (context, width, height) => {
  const [middleX, middleY] = [width / 2, height / 2];
  // Pixels per layout unit, taken from the width. Heights measured with it agree with toY only
  // when the canvas has the proportions of FELT_RX to FELT_RZ.
  const metre = width / (2 * FELT_RX);
  const toX = (x: number) => middleX + x * metre;
  const toY = (z: number) => middleY + (z / FELT_RZ) * middleY;

  const cloth = context.createRadialGradient(middleX, middleY, 30, middleX, middleY, 0.55 * width);
  fillBlock(context, 0, 0, width, height, withStops(cloth, { 0: "#13705C", 0.65: "#0D5747", 1: "#083A30" }));
  const random = seededRandom(17);
  for (let speck = 0; speck < 9000; speck++) {
    context.fillStyle =
      random() < 0.5 ? `rgba(0, 0, 0, ${0.05 * random()})` : `rgba(160, 255, 220, ${0.035 * random()})`;
    context.fillRect(random() * width, random() * height, 1.5, 1.5);
  }

  // The betting line breaks off for the name, which it would strike through.
  context.save();
  context.beginPath();
  context.rect(0, 0, width, height);
  context.rect(toX(-1.05), toY(0.7), 2.1 * metre, 0.5 * metre);
  // Under the even-odd rule the inner rectangle is covered twice and so counts as outside, which
  // leaves a hole in the clip from x -1.05 to 1.05.
  context.clip("evenodd");
  ellipsePath(context, middleX, middleY, 0.68 * middleX, 0.68 * middleY);
  strokePath(context, FELT_LINE, 3);
  ellipsePath(context, middleX, middleY, 0.66 * middleX, 0.66 * middleY);
  strokePath(context, FELT_LINE, 1.5);
  // Lifts the clip, or the texts placed in the hole would be cut away.
  context.restore();
  for (const seat of SEAT_ANGLES.keys()) {
    const { x, z } = betPoint(seat);
    circlePath(context, toX(x), toY(z), 0.2 * metre);
    strokePath(context, FELT_LINE, 2.5);
  }
  context.setLineDash([8, 6]);
  // Half of 0.54 and 0.72 is taken off the spot, so the outline is centred on it.
  roundRectPath(context, toX(CARD_SPOT.x - 0.27), toY(CARD_SPOT.z - 0.36), 0.54 * metre, 0.72 * metre, 10);
  strokePath(context, FELT_LINE, 2);

  for (const { text, font, x, z } of FELT_TEXTS) {
    drawText(context, text, toX(x), toY(z), centred(font, "rgba(214, 180, 104, 0.55)"));
  }
};

export const paintTitleSign: Painter = (context, width, height) => {
  fillBlock(context, 0, 0, width, height, "#0b0807");
  framePath(context, width, height, 10);
  strokePath(context, GOLD, 6);
  framePath(context, width, height, 22);
  strokePath(context, GOLD, 2);
  // The gradient is fixed to canvas heights 40 to 170, not to each text, so both words share one
  // sweep and the motto at 178 takes the dark end.
  const color = withStops(context.createLinearGradient(0, 40, 0, 170), {
    0: "#F6DC9A",
    0.5: GOLD,
    1: "#8A6A2A",
  });
  // From the overview, the lamp's rod passes between the two words.
  drawText(context, "High", width / 2 - 22, 104, { font: serifItalic(104), color, align: "right" });
  drawText(context, "Stakes", width / 2 + 22, 104, { font: serifItalic(104), color });
  const motto = "♠   TAVREK  WENDREL  ·  PRIVATE  ROOM   ♠";
  drawText(context, motto, width / 2, 178, centred(fontSpec(600, 26, FONT_DISPLAY), color));
};

export const paintExitSign: Painter = (context, width, height) => {
  fillBlock(context, 0, 0, width, height, "#071a0e");
  framePath(context, width, height, 8);
  strokePath(context, GOLD, 10);
  drawText(context, "◂ EXIT", width / 2, 86, centred(fontSpec(800, 92, FONT_DISPLAY), "#86EFAC"));
};

/** In white, to be tinted. */
export const paintNeonWords: Painter = (context, width, height) => {
  const [x, y] = [width / 2, height / 2 + 4];
  drawText(context, "Table Talk", x, y, centred(serifItalic(84, 400), "rgba(255, 255, 255, 0.35)"));
  context.strokeStyle = "#fff";
  context.lineWidth = 7;
  context.lineCap = context.lineJoin = "round";
  // strokeText takes font and alignment from the context, so the outline matches the fill as long
  // as drawText leaves them set.
  context.strokeText("Table Talk", x, y);
};

export const paintWallPicture: Painter = (context, width, height) => {
  const [x, y] = [width / 2, height / 2];
  const ground = context.createRadialGradient(x, y, 0, x, y, 0.6 * height);
  fillBlock(context, 0, 0, width, height, withStops(ground, { 0: "#2a3b33", 1: "#0c1210" }));
  framePath(context, width, height, 70, 18);
  fillPath(context, "#efe6d2");
  drawText(context, "♠", x, y, centred(fontSpec(400, 170, FONT_SERIF), "#111"));
  drawText(context, "A", 104, 112, centred(fontSpec(700, 40, FONT_SERIF), "#111"));
};

export const paintPokerCardBack: Painter = (context, width, height) => {
  const [maroon, gilt] = ["#6b1020", "#E8BE6E"];
  fillBlock(context, 0, 0, width, height, "#f3ecdc");
  framePath(context, width, height, 12, 14);
  fillPath(context, maroon);

  context.save();
  // Clips to the frame path that is still current after the fill, so the lattice stays inside the
  // maroon panel.
  context.clip();
  context.beginPath();
  const run = height - 24;
  // Each line drops by run while moving run sideways, which makes 45 degrees. Starting at -run
  // lets the falling lines reach the bottom left corner.
  for (let x = -run; x < width; x += 22) {
    context.moveTo(x, 12);
    context.lineTo(x + run, height - 12);
    context.moveTo(x + run, 12);
    context.lineTo(x, height - 12);
  }
  strokePath(context, "rgba(232, 190, 110, 0.55)", 2);
  context.restore();

  framePath(context, width, height, 22, 10);
  strokePath(context, gilt, 4);
  fillDisc(context, width / 2, height / 2, 40, maroon);
  // Outlines the disc, reusing its path and the gilt 4 px style of the border above.
  context.stroke();
  drawText(context, "T", width / 2, height / 2 + 3, centred(fontSpec(700, 54, FONT_SERIF), gilt));
};

export const paintAceOfSpades: Painter = (context, width, height) => {
  const ink = "#16120e";
  const paintCorner = () => {
    drawText(context, "A", 40, 48, centred(fontSpec(700, 46, FONT_SERIF), ink));
    drawText(context, "♠", 40, 88, centred(fontSpec(400, 34, FONT_SERIF), ink));
  };
  fillBlock(context, 0, 0, width, height, "#f6efdf");
  framePath(context, width, height, 14, 12);
  strokePath(context, GOLD, 4);
  drawText(context, "♠", width / 2, height / 2 - 6, centred(fontSpec(400, 190, FONT_SERIF), ink));
  drawText(
    context,
    "TAVREK  WENDREL",
    width / 2,
    height - 70,
    centred(fontSpec(700, 17, FONT_DISPLAY), "#9a7a34"),
  );
  paintCorner();
  // Half a turn about the centre: the A at (40, 48) lands upside down at (width - 40, height -
  // 48). Whatever should stay upright has to be painted before this.
  context.translate(width, height);
  context.rotate(Math.PI);
  paintCorner();
};

/** The YES or NO marker over a bet. */
export function markerPainter(text: string, color: string): Painter {
  // The canvas size is ignored; a centre at 64 and a radius of 63 call for a 128 px square.
  return (context) => {
    fillDisc(context, 64, 64, 63, "#f4efe2");
    fillDisc(context, 64, 64, 55, color);
    drawText(context, text, 64, 68, centred(fontSpec(800, text.length > 2 ? 44 : 54, FONT_DISPLAY), "#fff"));
  };
}
