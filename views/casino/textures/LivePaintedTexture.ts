/*
 * Keeps a canvas texture changing by calling a supplied painter at a limited rate. The constructor
 * paints once at time 0, so the texture has a picture before the first update.
 */
import type { CanvasTexture } from "three";
import { createCanvas, textureOf } from "../../kit/stage/paintedTexture";

export type LivePainter = (
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  time: number,
) => void;

/** A screen that repaints at most `hz` times a second. */
export class LivePaintedTexture {
  readonly canvas: HTMLCanvasElement;
  readonly ctx: CanvasRenderingContext2D;
  readonly tex: CanvasTexture;
  readonly hz: number;
  readonly #draw: LivePainter;
  #secondsSincePaint = 0;

  constructor(width: number, height: number, hz: number, draw: LivePainter) {
    this.ctx = createCanvas(width, height);
    this.canvas = this.ctx.canvas;
    this.hz = hz;
    this.#draw = draw;
    draw(this.ctx, width, height, 0);
    this.tex = textureOf(this.ctx);
  }

  update(dt: number, time: number, force = false): void {
    this.#secondsSincePaint += dt;
    if (!force && this.#secondsSincePaint < 1 / this.hz) return;
    // Surplus time is dropped, not carried over: at 10 hz with frames of 0.06 s, a repaint comes
    // every 0.12 s.
    this.#secondsSincePaint = 0;
    this.#draw(this.ctx, this.canvas.width, this.canvas.height, time);
    // Three.js uploads the canvas again when this is set.
    this.tex.needsUpdate = true;
  }
}
