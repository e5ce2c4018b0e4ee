/*
 * Supplies a repaintable canvas texture, plus gradient and speckle helpers for painters.
 * CanvasBoard keeps one context and one texture, so a redraw paints over the old picture and flags
 * it for upload. Context state such as clips, transforms and dashes carries over between redraws.
 */
import type { CanvasTexture } from "three";
import { fillBlock } from "#ui/kit/canvas/shapes";
import type { Rng } from "../../kit/random";
import { createCanvas, type Painter, textureOf } from "../../kit/stage/paintedTexture";

export const GOLD = "#C9A55A";
const ANISOTROPY = 8;

/** A picture that can be painted again. */
export class CanvasBoard {
  readonly texture: CanvasTexture;
  readonly redraw: () => void;

  constructor(width: number, height: number, paint: Painter) {
    const context = createCanvas(width, height);
    this.texture = textureOf(context, ANISOTROPY);
    this.redraw = () => {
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
  // Each speck takes six draws from random, so a seeded generator repeats the pattern only while
  // their number and order stay the same.
  for (let speck = 0; speck < count; speck++) {
    context.fillStyle =
      random() < 0.5
        ? `rgba(0, 0, 0, ${alpha * random()})`
        : `rgba(255, 236, 210, ${alpha * 0.6 * random()})`;
    context.fillRect(random() * width, random() * height, 1 + 2 * random(), 1 + 2 * random());
  }
}

export function withStops(gradient: CanvasGradient, stops: Record<number, string>): CanvasGradient {
  // Whole-number keys come first, so 0, 0.35, 1 is added as 0, 1, 0.35; the canvas orders stops by
  // offset, so the result is the same.
  for (const [offset, color] of Object.entries(stops)) gradient.addColorStop(Number(offset), color);
  return gradient;
}

export function verticalGradient(stops: Record<number, string>): Painter {
  return (context, width, height) =>
    fillBlock(context, 0, 0, width, height, withStops(context.createLinearGradient(0, 0, 0, height), stops));
}
