type TickListener = (nowMs: number) => void;

/** 15 times a second. */
const TICK_MS = 67;
/** While the user is idle, only animations with steps of at least `SLOW_STEP_MS` advance. */
const IDLE_TICK_MS = 1000;
const SLOW_STEP_MS = 250;

const listeners = new Set<TickListener>();
let isTicking = false;
let stepsAnimations = false;

const IDLE_AFTER_MS = 10_000;
const INPUT_EVENTS = ["pointermove", "pointerdown", "wheel", "keydown"];

/** In `performance.now()` time. */
let lastInputAtMs = 0;

/** The timing of an animation that the throttle has taken over. */
interface Timing {
  /** In `performance.now()` time. */
  startedAtMs: number;
  /** The duration of one step. */
  stepMs: number;
}

const AMBIENT_ELEMENTS = ".glass-aurora, .tavrek-sprite, [data-ambient]";

const timings = new WeakMap<Animation, Timing>();

/**
 * Takes over the page's endless animations and steps them at most 15 times a second; left to the browser, they would
 * repaint the window at every frame.
 */
export function startAmbientThrottle(): void {
  if (stepsAnimations || typeof document.getAnimations !== "function") return;
  stepsAnimations = true;
  startTicking();
}

/**
 * Calls the listener at every step, except while the window is hidden or the user idle. Returns a function that
 * unsubscribes.
 */
export function onAmbientTick(listener: TickListener): () => void {
  listeners.add(listener);
  startTicking();
  return () => void listeners.delete(listener);
}

function startTicking(): void {
  if (isTicking) return;
  isTicking = true;
  trackUserInput();
  tick();
}

function tick(): void {
  const nowMs = performance.now();
  const isHidden = document.hidden || document.documentElement.hasAttribute("data-window-hidden");
  const isIdle = isHidden || isUserIdle(nowMs);
  setTimeout(tick, isIdle ? IDLE_TICK_MS : TICK_MS);
  if (stepsAnimations && !isHidden) stepAmbientAnimations(nowMs, isIdle ? SLOW_STEP_MS : 0);
  if (isIdle) return;
  for (const listener of [...listeners]) {
    try {
      listener(nowMs);
    } catch {
      // A decoration that can't be drawn must not stop the others.
    }
  }
}

/** Whether there has been no pointer or keyboard input for a while. */
function isUserIdle(nowMs: number): boolean {
  return nowMs - lastInputAtMs > IDLE_AFTER_MS;
}

function trackUserInput(): void {
  const record = () => {
    lastInputAtMs = performance.now();
  };
  for (const type of INPUT_EVENTS) window.addEventListener(type, record, { capture: true, passive: true });
}

/** Advances the ambient animations to now, skipping those with steps shorter than `shortestStepMs`. */
function stepAmbientAnimations(nowMs: number, shortestStepMs = 0): void {
  for (const animation of document.getAnimations()) {
    const timing = timings.get(animation) ?? takeOver(animation, nowMs);
    if (!timing || timing.stepMs < shortestStepMs) continue;
    const timeMs = roundDown(nowMs, timing.stepMs) - timing.startedAtMs;
    // Setting the time repaints the window even when it is unchanged.
    if (animation.currentTime !== timeMs) animation.currentTime = timeMs;
  }
}

/** Pauses an ambient animation. Steps of equal length are aligned, so that one repaint serves them all. */
function takeOver(animation: Animation, nowMs: number): Timing | undefined {
  if (!isAmbient(animation)) return undefined;
  const stepMs = measureStep(animation.effect as KeyframeEffect);
  const timing = { stepMs, startedAtMs: roundDown(nowMs - Number(animation.currentTime ?? 0), stepMs) };
  timings.set(animation, timing);
  animation.pause();
  return timing;
}

function isAmbient({ effect }: Animation): boolean {
  if (effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) return false;
  return Boolean((effect as KeyframeEffect).target?.closest(AMBIENT_ELEMENTS));
}

/** The duration of one step of a `steps()` animation; 1 ms for a continuous one. */
function measureStep(effect: KeyframeEffect): number {
  const steps = /^steps\((\d+)/.exec(effect.getKeyframes()[0]?.easing ?? "")?.[1];
  return steps ? Number(effect.getTiming().duration) / Number(steps) : 1;
}

function roundDown(value: number, step: number): number {
  return Math.floor(value / step) * step;
}
