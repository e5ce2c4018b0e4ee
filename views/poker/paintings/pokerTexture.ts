/*
 * Turns painters into three.js textures, either made in one go and optionally tiled, or kept on a
 * board that can be repainted. The path helpers just lay down a path, which the caller then fills,
 * strokes or clips. CanvasBoard and several helpers are separate from those of the same name in
 * paintingKit.ts, so a change to one does not reach the other.
 */
import { type CanvasTexture, RepeatWrapping } from "three";
import { fillBlock } from "#ui/kit/canvas/shapes";
import { roundRectPath } from "../../kit/hud/drawBox";
import type { Rng } from "../../kit/random";
import { createCanvas, paintedTexture, textureOf } from "../../kit/stage/paintedTexture";

export type Painter = (context: CanvasRenderingContext2D, width: number, height: number) => void;

export const GOLD = "#C9A55A";
const ANISOTROPY = 8;

export function makePokerTexture(
  width: number,
  height: number,
  paint: Painter,
  repeat?: [x: number, y: number],
): CanvasTexture {
  const texture = paintedTexture(width, height, (context) => paint(context, width, height), ANISOTROPY);
  if (repeat) {
    // three clamps textures to their edge by default, so a repeat above 1 would smear the border
    // pixels instead of tiling.
    texture.wrapS = texture.wrapT = RepeatWrapping;
    texture.repeat.set(...repeat);
  }
  return texture;
}

/** A picture that can be painted again. */
export class CanvasBoard {
  readonly texture: CanvasTexture;
  readonly redraw: () => void;

  constructor(width: number, height: number, paint: Painter) {
    const context = createCanvas(width, height);
    this.texture = textureOf(context, ANISOTROPY);
    this.redraw = () => {
      // The canvas isn't cleared first, so a painter without a full background draws on top of its
      // old picture.
      paint(context, width, height);
      this.texture.needsUpdate = true;
    };
    this.redraw();
  }
}

/** Dark and light specks. */
export function grainNoise(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  count: number,
  alpha: number,
  random: Rng,
): void {
  for (let speck = 0; speck < count; speck++) {
    context.fillStyle =
      random() < 0.5
        ? `rgba(0, 0, 0, ${alpha * random()})`
        : `rgba(255, 236, 210, ${alpha * 0.6 * random()})`;
    context.fillRect(random() * width, random() * height, 1 + 2 * random(), 1 + 2 * random());
  }
}

/** A frame that keeps `inset` from every edge of the picture. */
export function framePath(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  inset: number,
  radius = 0,
): void {
  // The inset comes off both sides: 10 on a 200 by 100 picture gives 180 by 80 at (10, 10).
  roundRectPath(context, inset, inset, width - 2 * inset, height - 2 * inset, radius);
}

export function ellipsePath(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  rx: number,
  ry: number,
): void {
  // Starts afresh, so a path not yet painted is dropped.
  context.beginPath();
  context.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI);
}

export function withStops(gradient: CanvasGradient, stops: Record<number, string>): CanvasGradient {
  for (const [offset, color] of Object.entries(stops)) gradient.addColorStop(Number(offset), color);
  return gradient;
}

export function verticalGradient(stops: Record<number, string>): Painter {
  return (context, width, height) =>
    fillBlock(context, 0, 0, width, height, withStops(context.createLinearGradient(0, 0, 0, height), stops));
}
