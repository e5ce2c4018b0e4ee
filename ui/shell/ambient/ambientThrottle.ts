type TickListener = (nowMs: number) => void;

interface Pace {
  /** By the page's clock. */
  startedAt: number;
  /** Between two pictures. Setting the time of an animation costs a frame even where nothing changes. */
  stepMs: number;
}

/** 15 times a second. */
const TICK_MS = 67;
const AMBIENT_ELEMENTS = ".glass-aurora, .tavrek-sprite, [data-ambient]";

const listeners = new Set<TickListener>();
const paces = new WeakMap<Animation, Pace>();
let isTicking = false;
let stepsAnimations = false;

/**
 * Moves the page's endless decorations itself from now on, at 15 steps a second: left alone, they would repaint
 * the window at every frame of the display.
 */
export function startAmbientThrottle(): void {
  if (stepsAnimations || typeof document.getAnimations !== "function") return;
  stepsAnimations = true;
  tick();
  startTicking();
}

/** Calls back at every step, never while nobody can see the page, until the returned function is called. */
export function onAmbientTick(listener: TickListener): () => void {
  listeners.add(listener);
  startTicking();
  return () => void listeners.delete(listener);
}

function startTicking(): void {
  if (isTicking) return;
  isTicking = true;
  setInterval(tick, TICK_MS);
}

function tick(): void {
  if (document.hidden || document.documentElement.hasAttribute("data-window-hidden")) return;
  const nowMs = performance.now();
  if (stepsAnimations) for (const animation of document.getAnimations()) stepIfAmbient(animation, nowMs);
  for (const listener of [...listeners]) {
    try {
      listener(nowMs);
    } catch {
      // A decoration that can't be drawn must not stop the others.
    }
  }
}

function stepIfAmbient(animation: Animation, nowMs: number): void {
  let pace = paces.get(animation);
  if (!pace) {
    if (!isAmbient(animation)) return;
    pace = findPace(animation, nowMs);
    paces.set(animation, pace);
    animation.pause();
  }
  const timeMs = floorTo(pace.stepMs, nowMs) - pace.startedAt;
  if (animation.currentTime !== timeMs) animation.currentTime = timeMs;
}

/** Animations with steps of the same length take them together, so that the window is painted once for all. */
function findPace(animation: Animation, nowMs: number): Pace {
  const { effect, currentTime } = animation;
  const [, steps] = /^steps\((\d+)/.exec((effect as KeyframeEffect).getKeyframes()[0]?.easing ?? "") ?? [];
  const stepMs = steps ? Number(effect?.getTiming().duration) / Number(steps) : 1;
  return { stepMs, startedAt: floorTo(stepMs, nowMs - Number(currentTime ?? 0)) };
}

function floorTo(step: number, value: number): number {
  return Math.floor(value / step) * step;
}

function isAmbient({ effect }: Animation): boolean {
  if (effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) return false;
  return Boolean((effect as KeyframeEffect).target?.closest(AMBIENT_ELEMENTS));
}
