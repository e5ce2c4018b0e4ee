const FIGURE = /\d[\d,]*(?:\.\d+)?/g;

/** A market that moves a little must not hold up those who trade in it. */
const MAX_DRIFT = 0.1;
/** 1.1 - 1 is a little more than 0.1. */
const FLOAT_ERROR = 1e-9;

/** Whether two texts have the same words, and figures that differ by no more than a tenth. */
export function saysTheSame(before: string, now: string): boolean {
  if (before.replace(FIGURE, "#") !== now.replace(FIGURE, "#")) return false;
  const figures = readFigures(now);
  return readFigures(before).every(
    (figure, index) => Math.abs((figures[index] ?? 0) - figure) <= figure * MAX_DRIFT + FLOAT_ERROR,
  );
}

function readFigures(text: string): number[] {
  return (text.match(FIGURE) ?? []).map((figure) => Number(figure.replaceAll(",", "")));
}
