const MAX_POINTS = 180;
const SHORTEST_STEP_MS = 2000;

/** Doubled until no more than `most` steps make up the span, so that a span which grows or moves on keeps its steps. */
export function fitStep(span: number, most: number, shortest = 1): number {
  let step = shortest;
  while (span / step > most) step *= 2;
  return step;
}

/** What a chart shows of a span: its ends, and between them moments that it still shows when drawn again later. */
export function listMoments(from: number, to: number): number[] {
  const stepMs = fitStep(to - from, MAX_POINTS, SHORTEST_STEP_MS);
  const moments: number[] = [];
  for (let at = from; at < to - stepMs / 2; at += stepMs - (at % stepMs)) moments.push(at);
  return [...moments, to];
}
