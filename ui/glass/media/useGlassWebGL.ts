/*
 * Ties the life of a `MediaStage` to a component. One effect makes and disposes the stage, a
 * second hands it the lenses, and a third redraws it frame by frame. The stage is held in state,
 * so that the other two effects run again once it exists. If making it throws, the failure is
 * stored and no further attempt follows.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { MediaStage, type Picture } from "./MediaStage";
import { type LensRecord, moves } from "./mediaLens";

/**
 * Shows a moving picture under lenses. Returns true once WebGL has failed; the picture is then shown without lenses.
 */
export function useGlassWebGL(
  frame: RefObject<HTMLElement | null>,
  getPicture: () => Picture | null,
  lenses: readonly LensRecord[],
  maxDpr: number,
  video: RefObject<HTMLVideoElement | null> | null,
): boolean {
  const [hasFailed, setFailed] = useState(false);
  const [stage, setStage] = useState<MediaStage | null>(null);
  // The stage reads the getter through this ref, so a getter that is new on each render doesn't
  // cost a new stage and WebGL context.
  const latest = useRef(getPicture);
  useLayoutEffect(() => {
    latest.current = getPicture;
  });

  useEffect(() => {
    if (!frame.current || hasFailed) return;
    try {
      const made = new MediaStage(frame.current, () => latest.current(), maxDpr);
      setStage(made);
      return () => made.dispose();
    } catch (error) {
      console.warn("[glass] WebGL renderer unavailable, falling back:", error);
      setFailed(true);
    }
  }, [frame, maxDpr, hasFailed]);

  useEffect(() => stage?.setLenses(lenses), [stage, lenses]);

  // Video frames can be rarer than screen frames and stop while the video is paused, so a lens
  // with animated values is drawn on animation frames instead.
  const followsVideo = !lenses.some(moves);
  useEffect(
    () => (stage ? runEachFrame(() => stage.draw(), followsVideo ? video?.current : null) : undefined),
    [stage, followsVideo, video],
  );
  return hasFailed;
}

/** Draws on each video frame where the browser reports them, otherwise on each animation frame. */
function runEachFrame(draw: () => void, video?: HTMLVideoElement | null): () => void {
  if (video?.requestVideoFrameCallback) {
    // Each request fires once. `step` renews it and stores the new handle, so that the cleanup
    // cancels the request that is pending.
    let handle = video.requestVideoFrameCallback(function step() {
      draw();
      handle = video.requestVideoFrameCallback(step);
    });
    return () => video.cancelVideoFrameCallback(handle);
  }
  let handle = requestAnimationFrame(function step() {
    draw();
    handle = requestAnimationFrame(step);
  });
  return () => cancelAnimationFrame(handle);
}
