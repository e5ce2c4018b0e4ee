/** How an animation moves that the page steps itself. */
interface Pace {
  /** By the page's clock. */
  startedAtMs: number;
  /** Between two of its pictures. */
  stepMs: number;
}

const AMBIENT_ELEMENTS = ".glass-aurora, .tavrek-sprite, [data-ambient]";

const paces = new WeakMap<Animation, Pace>();

/** Moves the page's endless decorations to where they are by now, but for those that take shorter steps. */
export function stepAmbientAnimations(nowMs: number, shortestStepMs = 0): void {
  for (const animation of document.getAnimations()) {
    const pace = paces.get(animation) ?? takeOver(animation, nowMs);
    if (!pace || pace.stepMs < shortestStepMs) continue;
    const timeMs = roundDown(nowMs, pace.stepMs) - pace.startedAtMs;
    // The window is painted again even when the time that is set is the same.
    if (animation.currentTime !== timeMs) animation.currentTime = timeMs;
  }
}

/** Animations whose steps are equally long take them together, so that one painting does for all. */
function takeOver(animation: Animation, nowMs: number): Pace | undefined {
  if (!isAmbient(animation)) return undefined;
  const stepMs = measureStep(animation.effect as KeyframeEffect);
  const pace = { stepMs, startedAtMs: roundDown(nowMs - Number(animation.currentTime ?? 0), stepMs) };
  paces.set(animation, pace);
  animation.pause();
  return pace;
}

function isAmbient({ effect }: Animation): boolean {
  if (effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) return false;
  return Boolean((effect as KeyframeEffect).target?.closest(AMBIENT_ELEMENTS));
}

/** One ms for an animation that glides. */
function measureStep(effect: KeyframeEffect): number {
  const steps = /^steps\((\d+)/.exec(effect.getKeyframes()[0]?.easing ?? "")?.[1];
  return steps ? Number(effect.getTiming().duration) / Number(steps) : 1;
}

function roundDown(value: number, step: number): number {
  return Math.floor(value / step) * step;
}
