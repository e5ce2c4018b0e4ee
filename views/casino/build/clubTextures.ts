/*
 * Paints a 16 × 8 tile with light stripes at x = 3 and 11. They lie 8 apart, also across the seam,
 * so the three repeats look evenly striped.
 */
import type { CanvasTexture } from "three";
import { makePaintedTexture, pixelated } from "./paintedTextures";

/** The sleeve of the walker's arm. */
export function pinstripeTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D, width: number, height: number): void {
    context.fillStyle = "#20232c";
    context.fillRect(0, 0, width, height);
    context.fillStyle = "#59607a";
    for (const x of [3, 11]) context.fillRect(x, 0, 1, height);
  }
  const texture = makePaintedTexture(16, 8, paint, true);
  texture.repeat.set(3, 1);
  return pixelated(texture, 1);
}
