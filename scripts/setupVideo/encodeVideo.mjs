import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { runCommand } from "../runCommand.mjs";
import { SPRITE_SIZE } from "./drawFrames.mjs";
import { BAR_HEIGHT, PICTURE, PIXEL_RATIO } from "./frameSize.mjs";

/**
 * @typedef {object} Still
 * @property {string} file
 * @property {number} seconds
 * @property {{ x: number, y: number }} [tip] Where in the picture the pointer goes; without it the pointer is hidden.
 * @property {boolean} [endsInClick]
 *
 * @typedef {Still & { start: number, end: number }} TimedStill
 */

const FRAMES_PER_SECOND = 25;
const TRAVEL_DELAY_SEC = 0.3;
const TRAVEL_SEC = 0.8;
const RIPPLE_SEC = 0.08;
const POINTER_START = { x: PICTURE.width / 2, y: PICTURE.height / 2 };
const PICTURE_ORIGIN = { x: 0, y: BAR_HEIGHT };
/** Key frames make up most of the file, and stills decode fast, so there are few. */
const ENCODING = "-c:v libx264 -preset medium -crf 29 -g 500 -sc_threshold 0 -movflags +faststart";
const COLORS = "-colorspace bt709 -color_primaries bt709 -color_trc iec61966-2-1";

/**
 * Joins the stills and moves the pointer over them.
 *
 * @param {{ stills: Still[], pointer: string, ripples: string[], folder: string, output: string }} film
 */
export async function encodeVideo({ stills, pointer, ripples, folder, output }) {
  let seconds = 0;
  const timed = stills.map((still) => {
    const start = seconds;
    seconds += still.seconds;
    return { ...still, start, end: seconds };
  });

  const list = join(folder, "stills.txt");
  // The last file's duration counts only when another file follows.
  const entries = [...stills, ...stills.slice(-1)].map(
    ({ file, seconds }) => `file '${file}'\nduration ${seconds}\n`,
  );
  writeFileSync(list, entries.join(""));

  await runCommand("ffmpeg", [
    ...["-y", "-loglevel", "error", "-f", "concat", "-safe", "0", "-i", list],
    ...[...ripples, pointer].flatMap((file) => ["-i", file]),
    ...["-filter_complex", describeFilters(timed, ripples.length), "-t", String(seconds)],
    ...`${ENCODING} ${COLORS}`.split(" "),
    output,
  ]);
}

/**
 * @param {TimedStill[]} stills
 * @param {number} rippleCount
 */
function describeFilters(stills, rippleCount) {
  const clicks = stills.filter(({ endsInClick }) => endsInClick);
  const rippleSpans = Array.from({ length: rippleCount }, (_, index) =>
    clicks.map(({ end }) => {
      const start = end - (rippleCount - index) * RIPPLE_SEC;
      return { start, end: start + RIPPLE_SEC };
    }),
  );
  const place = `x='${describeTravel(stills, "x")}':y='${describeTravel(stills, "y")}'`;
  const overlays = [...rippleSpans, stills.filter(({ tip }) => tip)].map((spans, index) => {
    const isShown = spans
      .map(({ start, end }) => `gte(t,${start.toFixed(2)})*lt(t,${end.toFixed(2)})`)
      .join("+");
    return `[v${index}];[v${index}][${index + 1}]overlay=${place}:enable='${isShown}'`;
  });
  return `[0]scale=out_color_matrix=bt709,format=yuv420p,fps=${FRAMES_PER_SECOND}${overlays.join("")}`;
}

/**
 * One coordinate of the pointer's sprite as a function of the time `t`: the sum of its eased moves.
 *
 * @param {TimedStill[]} stills
 * @param {"x" | "y"} axis
 */
function describeTravel(stills, axis) {
  let from = POINTER_START[axis];
  const terms = [String(PICTURE_ORIGIN[axis] + from - SPRITE_SIZE / 2)];
  for (const { tip, start } of stills) {
    if (!tip) continue;
    const to = Math.round(tip[axis]);
    terms.push(`(${to - from})*(1-cos(PI*clip((t-${start + TRAVEL_DELAY_SEC})/${TRAVEL_SEC},0,1)))/2`);
    from = to;
  }
  return `${PIXEL_RATIO}*(${terms.join("+")})`;
}
