/*
 * Traces a speech bubble's outline as the context's current path and leaves filling and stroking
 * to the caller. A table maps each shape to its outline; the round ones place their points through
 * onEllipse, which widens the ellipse by bubbleOverhang. A caller that positions bubbles can ask
 * bubbleOverhang for the same figures, so the room it keeps clear matches what is drawn.
 */
import type { BubbleShape } from "../cast/personas";
import type { Context } from "./overlayKit";

/** What holds a bubble's text and its margins. */
export interface BubbleBox {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Moment {
  s: number;
  time: number;
  seed: number;
}

type Outline = (context: Context, box: BubbleBox, moment: Moment) => void;

const BURST_POINTS = 44;
const SHAKY_POINTS = 48;

/** A round shape grows with its text, or the text's corners would stick out of it. */
const OVERHANGS: Partial<Record<BubbleShape, { x: number; y: number; share: number }>> = {
  burst: { x: 14, y: 12, share: 0.1 },
  shaky: { x: 6, y: 4, share: 0.06 },
};

const plainBox: Outline = (context, { left, top, width, height }) => context.rect(left, top, width, height);

const outlines: Record<BubbleShape, Outline> = {
  burst(context, box, { s, seed }) {
    for (let point = 0; point < BURST_POINTS; point++) {
      // Odd points are tips at full reach, even ones valleys at 0.77 to 0.87 of it, so 44 points
      // make 22 spikes. Time is not in the sum, so the spikes hold still.
      const reach = point % 2 === 1 ? 1 : 0.82 + 0.05 * Math.sin(seed + point);
      const { x, y } = onEllipse("burst", box, point / BURST_POINTS, reach, s);
      context.lineTo(x, y);
    }
  },
  shaky(context, box, { s, time, seed }) {
    for (let point = 0; point < SHAKY_POINTS; point++) {
      const jitter = 1.6 * s * Math.sin(30 * time + 2.3 * point + seed);
      const { x, y } = onEllipse("shaky", box, point / SHAKY_POINTS, 1, s);
      context.lineTo(x + jitter, y - jitter);
    }
  },
  pixel(context, { left, top, width, height }, { s }) {
    const notch = 5 * s;
    const [right, bottom] = [left + width, top + height];
    const xs = [left + notch, right - notch, right, right - notch, left + notch, left];
    const ys = [top, top + notch, bottom - notch, bottom, bottom - notch, top + notch];
    let y = top + notch;
    // Every pass adds a level edge, then an upright one. For a box of 100 by 40 at 0, 0 with s = 1
    // the corners run (5, 5), (5, 0), (95, 0), (95, 5), (100, 5), (100, 35) and so on clockwise.
    for (const [step, x] of xs.entries()) {
      context.lineTo(x, y);
      y = ys[step] ?? y;
      context.lineTo(x, y);
    }
  },
  terminal: plainBox,
  sign: plainBox,
  flat: (context, { left, top, width, height }, { s }) => context.roundRect(left, top, width, height, 6 * s),
  bouncy: (context, { left, top, width, height }) => context.roundRect(left, top, width, height, height / 2),
};

export function bubbleShapePath(context: Context, shape: BubbleShape, box: BubbleBox, moment: Moment): void {
  // On an empty path the first lineTo merely sets the starting point, so the outlines need no
  // moveTo.
  context.beginPath();
  outlines[shape](context, box, moment);
  context.closePath();
}

/** How far a shape reaches beyond its box, to each side and up and down. */
export function bubbleOverhang(shape: BubbleShape, width: number, height: number, s: number) {
  // Shapes without an entry reach 0 beyond the box. A burst of 100 by 40 at s = 1 reaches 14 + 10
  // = 24 sideways and 12 + 4 = 16 up and down.
  const { x = 0, y = 0, share = 0 } = OVERHANGS[shape] ?? {};
  return { x: x * s + share * width, y: y * s + share * height };
}

function onEllipse(
  shape: BubbleShape,
  { left, top, width, height }: BubbleBox,
  turns: number,
  reach: number,
  s: number,
) {
  const overhang = bubbleOverhang(shape, width, height, s);
  const angle = 2 * Math.PI * turns;
  return {
    x: left + width / 2 + Math.cos(angle) * (width / 2 + overhang.x) * reach,
    y: top + height / 2 + Math.sin(angle) * (height / 2 + overhang.y) * reach,
  };
}
