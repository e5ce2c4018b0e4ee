/*
 * Draws the slot machine's symbols as vector shapes, singly at a chosen size or as a whole reel
 * strip. The painters share one coordinate system round the origin, and paintSlotSymbol provides
 * the scale, round joins and centred text they count on, so they should be called through it. The
 * strip follows the order of REEL_STRIP, one square stop per entry.
 */
import type { CanvasTexture } from "three";
import { fillDisc, fillPolygon, strokeLine } from "#ui/kit/canvas/shapes";
import { centreText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { REEL_STRIP } from "../games/slots/reels";

type SymbolPainter = (context: CanvasRenderingContext2D) => void;

/** The symbols are drawn at this size, round the origin, and then scaled. */
const DRAWN_SIZE = 100;
const STOP_PX = 64;
/**
 * Within a stop of 64 this leaves 4 pixels free on either side.
 */
const STRIP_SYMBOL_PX = 56;

/**
 * Keyed by the names used in the reel strip. A name without a painter draws nothing and raises no
 * error.
 */
const SYMBOL_PAINTERS: Partial<Record<string, SymbolPainter>> = {
  cherry(context) {
    Object.assign(context, { strokeStyle: "#15803D", lineWidth: 7 });
    context.beginPath();
    // Both stems form one path that meets at the top. The fruit is drawn afterwards and hides the
    // lower stem ends.
    context.moveTo(-18, 8);
    context.quadraticCurveTo(-8, -24, 16, -34);
    context.quadraticCurveTo(10, -12, 18, 10);
    context.stroke();
    fillDisc(context, -18, 17, 17, "#DC2626");
    fillDisc(context, 18, 19, 17, "#DC2626");
    fillDisc(context, -23, 11, 4.5, "rgba(255, 255, 255, 0.55)");
  },
  lemon(context) {
    Object.assign(context, { fillStyle: "#FACC15", strokeStyle: "#A16207", lineWidth: 3 });
    context.beginPath();
    context.ellipse(0, 0, 34, 25, -0.35, 0, 2 * Math.PI);
    context.fill();
    context.stroke();
  },
  bell(context) {
    context.fillStyle = "#F59E0B";
    context.beginPath();
    context.moveTo(-30, 20);
    context.quadraticCurveTo(-26, -34, 0, -34);
    context.quadraticCurveTo(26, -34, 30, 20);
    // Filling closes the open path with a straight line, which makes the bell's lower edge.
    context.fill();
    fillDisc(context, 0, 30, 6, "#B45309");
    context.fillRect(-34, 18, 68, 7);
  },
  bar(context) {
    context.fillStyle = "#111827";
    context.fillRect(-40, -16, 80, 32);
    Object.assign(context, { fillStyle: "#F2C66D", font: fontSpec(900, 26, FONT_DISPLAY) });
    context.fillText("BAR", 0, 0);
  },
  // biome-ignore format: corners
  diamond(context) {
    fillPolygon(context, [[0, -34], [30, -6], [0, 36], [-30, -6]], "#38BDF8");
    // A translucent facet laid over the upper part of the stone, so it must come second.
    fillPolygon(context, [[0, -34], [12, -6], [-12, -6]], "rgba(255, 255, 255, 0.45)");
  },
  seven(context) {
    Object.assign(context, { fillStyle: "#DC2626", strokeStyle: "#7F1D1D", lineWidth: 2.5 });
    context.font = fontSpec(900, 72, FONT_DISPLAY);
    context.fillText("7", 0, 4);
    context.strokeText("7", 0, 4);
  },
};

/** Centred on the context's origin. */
export function paintSlotSymbol(context: CanvasRenderingContext2D, symbol: string, size: number): void {
  context.save();
  // Line widths and fonts shrink along with the shapes: at size 56 the factor is 0.56, and a
  // cherry of radius 17 comes out at about 9.5 pixels.
  context.scale(size / DRAWN_SIZE, size / DRAWN_SIZE);
  context.lineJoin = "round";
  centreText(context);
  SYMBOL_PAINTERS[symbol]?.(context);
  context.restore();
}

/** The whole strip in one row. Each symbol's top points along it, which on a reel is up. */
export function makeReelStripTexture(): CanvasTexture {
  return makePaintedTexture(REEL_STRIP.length * STOP_PX, STOP_PX, (context, width, height) => {
    Object.assign(context, { fillStyle: "#fbf6ea", strokeStyle: "rgba(0, 0, 0, 0.12)" });
    context.fillRect(0, 0, width, height);
    for (const [stop, symbol] of REEL_STRIP.entries()) {
      strokeLine(context, [
        [stop * STOP_PX, 0],
        [stop * STOP_PX, height],
      ]);
      context.save();
      // Moves to the middle of the stop, which for stop 2 is x = 160. It must precede the
      // rotation, or the shift itself would be turned.
      context.translate((stop + 0.5) * STOP_PX, height / 2);
      // A quarter turn clockwise points the symbol's top towards +x, the direction of the
      // following stops.
      context.rotate(Math.PI / 2);
      paintSlotSymbol(context, symbol, STRIP_SYMBOL_PX);
      context.restore();
    }
  });
}
