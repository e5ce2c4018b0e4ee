/*
 * Paints the tops of the gaming tables: the roulette wheel, the betting layout and the blackjack
 * felt. Roulette colors come from rouletteColor in both pictures, so wheel and layout agree on
 * each number. Drawing state is set up front and shared: the helpers expect centred text and a
 * stroke color from their caller, and setLettering changes just the font and the fill. Later
 * layers cover earlier ones, so the order of the steps matters.
 */
import type { CanvasTexture } from "three";
import { clamp } from "#model/values/clamp";
import { diamond, fillDisc, fillPolygon, strokeCircle, strokeLine } from "#ui/kit/canvas/shapes";
import { centreText, fillTurnedText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { rouletteColor, WHEEL_ORDER } from "../games/roulette/wheel";
import { HALL_PALETTE } from "../materials/hallPalette";
import { polarPoint } from "../plan/floorPoint";
import { BLACKJACK_SEAT_ANGLES } from "../plan/furniture";
import { ROULETTE_LAYOUT, ROULETTE_ZERO_WIDTH_PX } from "../plan/measures";
import { paintSpeckled } from "./surfaceTextures";

const SIDE_PX = 512;
const CENTRE_PX = SIDE_PX / 2;
const GOLD = "#E8C170";
const CREAM = "#f3ead2";
const POCKET_COLORS = { green: "#15803D", red: "#B91C1C", black: "#111111" };
/**
 * The layout shares the wheel's green and black but has a brighter red.
 */
const CELL_COLORS = { ...POCKET_COLORS, red: "#DC2626" };

const DOZENS = ["1st 12", "2nd 12", "3rd 12"];
/** The two colors are shown as diamonds. */
const EVEN_MONEY_BETS = ["1–18", "EVEN", "red", "black", "ODD", "19–36"];

const FELT_SPECKS = {
  count: 1800,
  size: 2,
  darkShare: 0.5,
  dark: "rgba(0, 0, 0, 0.07)",
  light: "rgba(255, 255, 255, 0.03)",
};
/** Radians. */
const ARC_TEXT = { leastPerLetter: 0.065, widest: 0.52 * Math.PI };
/**
 * Radii are measured from the middle of the top edge. At about 118 and 148 pixels, both texts lie
 * inside the gold arc at 169, with the seat circles outside it at 205.
 */
const FELT_RULES = [
  { text: "BLACKJACK PAYS 3 TO 2", radius: 0.23 * SIDE_PX, px: 24, color: "#F2C66D" },
  { text: "DEALER STANDS ON ALL 17s", radius: 0.29 * SIDE_PX, px: 16, color: CREAM },
];

/** The pockets run clockwise from the picture's +x axis. */
export function rouletteWheelTexture(): CanvasTexture {
  const c = CENTRE_PX;
  const sector = (2 * Math.PI) / WHEEL_ORDER.length;
  const at = (angle: number, radius: number) =>
    [c + Math.cos(angle) * radius, c + Math.sin(angle) * radius] as const;

  return makePaintedTexture(SIDE_PX, SIDE_PX, (context) => {
    context.fillStyle = "#2b1a10";
    context.fillRect(0, 0, SIDE_PX, SIDE_PX);
    // The wedges are finished in a loop of their own. If they shared the next loop, the last wedge
    // would paint over half of the first dividing line.
    for (const [pocket, number] of WHEEL_ORDER.entries()) {
      context.fillStyle = POCKET_COLORS[rouletteColor(number)];
      context.beginPath();
      context.moveTo(c, c);
      context.arc(c, c, c - 3, pocket * sector, (pocket + 1) * sector);
      context.fill();
    }

    centreText(context);
    setLettering(context, 22, "#FFFFFF");
    Object.assign(context, { strokeStyle: GOLD, lineWidth: 3 });
    for (const [pocket, number] of WHEEL_ORDER.entries()) {
      const middle = (pocket + 0.5) * sector;
      strokeLine(context, [at(pocket * sector, 0.6 * c), at(pocket * sector, c - 3)]);
      // The extra quarter turn makes the tops of the digits point outwards, away from the hub.
      fillTurnedText(context, String(number), ...at(middle, 0.88 * c), middle + Math.PI / 2);
    }

    const hub = context.createRadialGradient(c, c, 0, c, c, 0.6 * c);
    hub.addColorStop(0, "#8a6a2c");
    hub.addColorStop(1, "#4a2a14");
    // Covers the inner part of the wedges, so the pockets show as a ring. The rim at the same
    // radius is stroked afterwards and stays whole.
    fillDisc(context, c, c, 0.6 * c, hub);
    strokeCircle(context, c, c, 0.76 * c);
    context.lineWidth = 6;
    strokeCircle(context, c, c, 0.6 * c);
  });
}

export function rouletteLayoutTexture(): CanvasTexture {
  return makePaintedTexture(ROULETTE_LAYOUT.w, ROULETTE_LAYOUT.h, (context, width, height) => {
    Object.assign(context, { fillStyle: HALL_PALETTE.felt, strokeStyle: CREAM, lineWidth: 3 });
    context.fillRect(0, 0, width, height);
    // Both painters below rely on this alignment and on the cream stroke set above.
    centreText(context);
    paintNumbers(context);
    paintOutsideBets(context);
  });
}

function paintNumbers(context: CanvasRenderingContext2D): void {
  const { gx, gy, gw, gh } = ROULETTE_LAYOUT;
  // biome-ignore format: corners
  fillPolygon(context, [[gx, gy], [gx - ROULETTE_ZERO_WIDTH_PX, gy + gh / 2], [gx, gy + gh]], CELL_COLORS.green);
  // Outlines the zero's triangle, whose path is still current after the fill.
  context.stroke();
  setLettering(context, 40, "#FFFFFF");
  context.fillText("0", gx - 34, gy + gh / 2);

  for (let column = 0; column < 12; column++) {
    for (let row = 0; row < 3; row++) {
      // Numbers rise upwards within a column and then from left to right: column 0 reads 3, 2, 1
      // from the top, and column 11 starts with 36.
      const number = 3 * column + 3 - row;
      const [x, y] = outlineCell(context, gx + (column * gw) / 12, gy + (row * gh) / 3, gw / 12, gh / 3);
      // Must be set again for each cell, because the lettering of the previous one left the fill
      // white.
      context.fillStyle = CELL_COLORS[rouletteColor(number)];
      context.beginPath();
      context.ellipse(x, y, 26, 20, 0, 0, 2 * Math.PI);
      context.fill();
      setLettering(context, 26, "#FFFFFF");
      context.fillText(String(number), x, y);
    }
  }
}

function paintOutsideBets(context: CanvasRenderingContext2D): void {
  const { gx, gy, gw, gh, colW, dy, dh, ey, eh } = ROULETTE_LAYOUT;
  setLettering(context, 18, CREAM);
  for (let row = 0; row < 3; row++) {
    const [x, y] = outlineCell(context, gx + gw, gy + (row * gh) / 3, colW, gh / 3);
    // Turned a quarter to the left, the text reads from bottom to top.
    fillTurnedText(context, "2 TO 1", x, y, -Math.PI / 2);
  }
  setLettering(context, 30, CREAM);
  for (const [place, label] of DOZENS.entries()) {
    // The returned centre is spread into the x and y of fillText, so the outline and its label
    // come from one call.
    context.fillText(label, ...outlineCell(context, gx + (place * gw) / 3, dy, gw / 3, dh));
  }
  for (const [place, label] of EVEN_MONEY_BETS.entries()) {
    const [x, y] = outlineCell(context, gx + (place * gw) / 6, ey, gw / 6, eh);
    context.fillStyle = CREAM;
    // These two labels double as keys into CELL_COLORS and are not written out, so renaming them
    // would turn the diamonds into words.
    if (label === "red" || label === "black") fillPolygon(context, diamond(x, y, 40, 24), CELL_COLORS[label]);
    else context.fillText(label, x, y);
  }
}

/** Returns its centre. */
function outlineCell(context: CanvasRenderingContext2D, x: number, y: number, w: number, h: number) {
  context.strokeRect(x, y, w, h);
  return [x + w / 2, y + h / 2] as const;
}

/** The dealer's edge is the top of the picture, and every arc is centred on its middle. */
export function blackjackFeltTexture(): CanvasTexture {
  return makePaintedTexture(SIDE_PX, SIDE_PX, (context) => {
    paintSpeckled(context, HALL_PALETTE.felt, FELT_SPECKS);
    Object.assign(context, { strokeStyle: GOLD, lineWidth: 4 });
    // The centre lies on the top edge, so the lower half is what shows.
    strokeCircle(context, CENTRE_PX, 0, 0.33 * SIDE_PX);

    centreText(context);
    for (const { text, radius, px, color } of FELT_RULES) {
      setLettering(context, px, color);
      fillArcText(context, text, radius);
    }

    Object.assign(context, { strokeStyle: CREAM, lineWidth: 3 });
    for (const degrees of BLACKJACK_SEAT_ANGLES) {
      // The floor helper's z serves as the picture's y, which places the circles at the angles
      // used for the real seats.
      const { x, z } = polarPoint(CENTRE_PX, 0, degrees, 0.4 * SIDE_PX);
      strokeCircle(context, x, z, 22);
    }
  });
}

/** Centred below the middle of the top edge. Letters that would crowd the widest arc are narrowed. */
function fillArcText(context: CanvasRenderingContext2D, text: string, radius: number): void {
  // Measured in the current font, so setLettering has to run first. The text must not be empty,
  // since reduce has no starting value.
  const widths = [...text].map((letter) => context.measureText(letter).width);
  const length = widths.reduce((sum, width) => sum + width);
  // The natural angle is the text's length over the radius, held between a minimum per letter and
  // the widest arc. The 21 characters of the first rule get at least 21 × 0.065 = 1.365 radians.
  // Beyond 25 characters that minimum would exceed the widest arc of about 1.634.
  const span = clamp(length / radius, ARC_TEXT.leastPerLetter * text.length, ARC_TEXT.widest);
  // Straight down is half of pi, and larger angles lie to the left because y grows downwards.
  // Starting half the span beyond it and counting down makes the text run from left to right.
  let angle = (Math.PI + span) / 2;
  for (const [place, width] of widths.entries()) {
    const step = (span * width) / length;
    const middle = angle - step / 2;
    context.save();
    context.translate(CENTRE_PX, 0);
    // Turns the axes so that the letter's place is straight below the centre, which lets it be
    // drawn at x = 0 with its top towards the dealer's edge.
    context.rotate(middle - Math.PI / 2);
    // The last argument is the greatest width allowed, and fillText condenses a letter that
    // exceeds it. At 92 percent of the letter's arc, a small gap remains between neighbours. The
    // lookup by charAt matches the widths as long as every character is a single UTF-16 unit.
    context.fillText(text.charAt(place), 0, radius, 0.92 * step * radius);
    context.restore();
    angle -= step;
  }
}

/**
 * Replaces the fill color as well as the font, so a shape filled afterwards must set its own.
 */
function setLettering(context: CanvasRenderingContext2D, px: number, color: string): void {
  context.font = fontSpec(700, px, FONT_DISPLAY);
  context.fillStyle = color;
}
