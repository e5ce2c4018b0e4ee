import { followTouches, isLeftAlone } from "./isLeftAlone";
import { stepAmbientAnimations } from "./stepAmbientAnimations";

type TickListener = (nowMs: number) => void;

/** 15 times a second. */
const TICK_MS = 67;
/** For a window that is left alone: there only decorations with steps of at least `SLOW_STEP_MS` move on. */
const CALM_TICK_MS = 1000;
const SLOW_STEP_MS = 250;

const listeners = new Set<TickListener>();
let isTicking = false;
let stepsAnimations = false;

/**
 * Moves the page's endless decorations itself from now on, at 15 steps a second at most: left to the browser, they
 * would repaint the window at every frame of the display.
 */
export function startAmbientThrottle(): void {
  if (stepsAnimations || typeof document.getAnimations !== "function") return;
  stepsAnimations = true;
  startTicking();
}

/** Calls back at every step until the returned function is called, but not while the window is hidden or left alone. */
export function onAmbientTick(listener: TickListener): () => void {
  listeners.add(listener);
  startTicking();
  return () => void listeners.delete(listener);
}

function startTicking(): void {
  if (isTicking) return;
  isTicking = true;
  followTouches();
  tick();
}

function tick(): void {
  const nowMs = performance.now();
  const isHidden = document.hidden || document.documentElement.hasAttribute("data-window-hidden");
  const isCalm = isHidden || isLeftAlone(nowMs);
  setTimeout(tick, isCalm ? CALM_TICK_MS : TICK_MS);
  if (stepsAnimations && !isHidden) stepAmbientAnimations(nowMs, isCalm ? SLOW_STEP_MS : 0);
  if (isCalm) return;
  for (const listener of [...listeners]) {
    try {
      listener(nowMs);
    } catch {
      // A decoration that can't be drawn must not stop the others.
    }
  }
}
