type TickListener = (nowMs: number) => void;

/** 15 times a second. */
const TICK_MS = 67;
const AMBIENT_ELEMENTS = ".glass-aurora, .tavrek-sprite, [data-ambient]";

const listeners = new Set<TickListener>();
/** When each animation began, by the page's clock. */
const startTimes = new WeakMap<Animation, number>();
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
  let startedAt = startTimes.get(animation);
  if (startedAt === undefined) {
    if (!isAmbient(animation)) return;
    startedAt = nowMs - Number(animation.currentTime ?? 0);
    startTimes.set(animation, startedAt);
    animation.pause();
  }
  animation.currentTime = nowMs - startedAt;
}

function isAmbient({ effect }: Animation): boolean {
  if (effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) return false;
  return Boolean((effect as KeyframeEffect).target?.closest(AMBIENT_ELEMENTS));
}
