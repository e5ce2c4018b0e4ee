import { onAmbientTick } from "../ambient/ambientThrottle";
import { MASCOT_STEP_MS } from "./mascotWalk";

/** Calls back as often as the mascot takes a step, until the returned function is called. */
export function onMascotStep(draw: (nowMs: number) => void): () => void {
  let lastStep = Number.NaN;
  return onAmbientTick((nowMs) => {
    const step = Math.floor(nowMs / MASCOT_STEP_MS);
    if (step === lastStep) return;
    lastStep = step;
    draw(step * MASCOT_STEP_MS);
  });
}
