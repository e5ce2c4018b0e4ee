import { damp } from "../math";
import type { ScreenBox } from "./screenBox";

const GLIDE_RATE = 10;
/** In pixels at a scale of 1. */
const MIN_LEADER = 8;

/**
 * Lifts each label of a frame above those placed before it, or lowers it where the picture ends above them. A label
 * glides there, or every nod would make it jump.
 */
export class LabelStack {
  readonly #lifts = new WeakMap<object, number>();
  readonly #taken: ScreenBox[] = [];
  #dt = 0;

  beginFrame(dt: number): void {
    this.#dt = dt;
    this.#taken.length = 0;
  }

  /** Keeps this frame's labels clear of something else. */
  reserve(boxes: readonly ScreenBox[]): void {
    for (const box of boxes) this.#take(box);
  }

  /** Returns where the owner's label is to be drawn. */
  place(owner: object, wanted: ScreenBox, gap: number): ScreenBox {
    let goal = this.#liftAbove(wanted, gap);
    if (goal > Math.max(0, wanted.y0)) goal = this.#liftBelow(wanted, gap);
    this.#take(lifted(wanted, goal));
    return lifted(wanted, this.#glide(owner, goal));
  }

  /** For a label that may lie under the others for now. Returns how far above its place it still is. */
  sink(owner: object): number {
    return this.#glide(owner, 0);
  }

  #liftAbove(wanted: ScreenBox, gap: number): number {
    let lift = 0;
    for (const other of this.#taken) {
      if (isInTheWay(other, wanted, lift, gap)) lift = wanted.y1 - other.y0 + gap;
    }
    return lift;
  }

  #liftBelow(wanted: ScreenBox, gap: number): number {
    let lift = 0;
    for (let index = this.#taken.length - 1; index >= 0; index--) {
      const other = this.#taken[index] as ScreenBox;
      if (isInTheWay(other, wanted, lift, gap)) lift = wanted.y0 - other.y1 - gap;
    }
    return lift;
  }

  #glide(owner: object, goal: number): number {
    const lift = damp(this.#lifts.get(owner) ?? goal, goal, GLIDE_RATE, this.#dt);
    this.#lifts.set(owner, lift);
    return lift;
  }

  /** Keeps the lowest first, so that neither way up nor down leads into a label that was passed already. */
  #take(box: ScreenBox): void {
    const taken = this.#taken;
    let place = taken.length;
    for (; place > 0 && (taken[place - 1] as ScreenBox).y1 < box.y1; place--) {
      taken[place] = taken[place - 1] as ScreenBox;
    }
    taken[place] = box;
  }
}

/** Ties a label that had to give way to the place where it belongs. */
export function drawLeader(
  { context, uiScale: u }: { context: CanvasRenderingContext2D; uiScale: number },
  x: number,
  labelY: number,
  placeY: number,
  color: string,
): void {
  const length = Math.abs(placeY - labelY);
  if (length < MIN_LEADER * u) return;
  context.fillStyle = color;
  context.fillRect(x - 0.5 * u, Math.min(labelY, placeY), u, length);
}

function isInTheWay(other: ScreenBox, wanted: ScreenBox, lift: number, gap: number): boolean {
  const isInColumn = wanted.x0 < other.x1 + gap && other.x0 < wanted.x1 + gap;
  return isInColumn && wanted.y0 - lift < other.y1 && other.y0 - gap < wanted.y1 - lift;
}

function lifted({ x0, x1, y0, y1 }: ScreenBox, lift: number): ScreenBox {
  return { x0, x1, y0: y0 - lift, y1: y1 - lift };
}
