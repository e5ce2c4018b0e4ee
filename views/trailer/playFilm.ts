import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { onWindowVisibilityChange } from "#ui/kit/windowVisibility";
import { createCanvas } from "../kit/stage/paintedTexture";
import type { TrailerTarget } from "../kit/trailerTarget";
import { paintShot, paintTitleCard } from "./paintTrailer";
import { nextShotView, type TrailerStep, timelineSeconds, timelineStepAt } from "./timeline";

/** The hub, as far as a film directs it. */
export interface FilmSet {
  /** Null gives the picture back to the page. */
  onTarget: (target: TrailerTarget | null) => void;
  onView: (viewId: string) => void;
}

interface FilmListeners extends FilmSet {
  onProgress: (fraction: number) => void;
  onEnd: () => void;
}

/** Paints the film in real time until the returned function is called. It waits while the window is hidden. */
export function playFilm(
  context: CanvasRenderingContext2D,
  steps: readonly TrailerStep[],
  { onTarget, onView, onProgress, onEnd }: FilmListeners,
): () => void {
  const { width: w, height: h } = context.canvas;
  let startMs = performance.now();
  let hiddenAtMs = startMs;
  let scene: { viewId: string; canvas: HTMLCanvasElement } | undefined;
  let shownIndex = -1;
  let shotKey = 0;
  let hasEnded = false;

  const beginStep = (step: TrailerStep, index: number) => {
    const viewId = nextShotView(steps, index);
    if (viewId && viewId !== scene?.viewId) {
      // A fresh canvas: a view that is slow to start must not be captioned over the last one's picture.
      scene = { viewId, canvas: createCanvas(w, h).canvas };
      onView(viewId);
      onTarget({ canvas: scene.canvas, w, h, shot: null, shotKey });
    }
    if (scene && step.kind === "shot")
      onTarget({ canvas: scene.canvas, w, h, shot: step.shot, shotKey: ++shotKey });
  };

  const paint = () => {
    const seconds = (performance.now() - startMs) / 1000;
    const moment = timelineStepAt(steps, seconds);
    if (!moment) {
      if (!hasEnded) onEnd();
      hasEnded = true;
      return;
    }
    const { step, index, local } = moment;
    if (index !== shownIndex) {
      shownIndex = index;
      beginStep(step, index);
      onProgress(seconds / timelineSeconds(steps));
    }
    if (step.kind === "card") paintTitleCard(context, step, local);
    else if (scene) paintShot(context, scene.canvas, step, local, steps[index - 1]?.kind === "card");
  };

  paint();
  const stopPainting = onDisplayFrame(paint);
  const unsubscribe = onWindowVisibilityChange((isVisible) => {
    if (isVisible) startMs += performance.now() - hiddenAtMs;
    else hiddenAtMs = performance.now();
  });
  return () => {
    stopPainting();
    unsubscribe();
    onTarget(null);
  };
}
