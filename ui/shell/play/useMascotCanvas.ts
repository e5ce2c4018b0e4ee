import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import { prefersReducedMotion } from "#ui/glass/motion/prefersReducedMotion";
import { loadCanvasFonts } from "#ui/kit/canvas/loadCanvasFonts";
import { mascotFrameAt } from "./mascotWalk";

type Draw = (nowMs: number) => void;

export interface MascotScene {
  context: CanvasRenderingContext2D;
  sprite: HTMLImageElement;
  /** Of the mascot's walk. */
  frame: number;
  nowMs: number;
}

/**
 * Paints a canvas again and again once sprite and fonts are there. `repeat` decides how often, and stops when the
 * function that it returns is called; it has to stay the same function.
 */
export function useMascotCanvas(
  sprite: HTMLImageElement | null,
  repeat: (draw: Draw) => () => void,
  paint: (scene: MascotScene) => void,
): RefObject<HTMLCanvasElement | null> {
  const canvas = useRef<HTMLCanvasElement>(null);
  const redraw = useRef<Draw>(null);
  const paintNow = useEffectEvent(paint);

  useEffect(() => {
    const context = canvas.current?.getContext("2d");
    if (!sprite || !context) return;
    const isStill = prefersReducedMotion();
    const draw = (clockMs: number) => {
      const nowMs = isStill ? 0 : clockMs;
      paintNow({ context, sprite, frame: mascotFrameAt(nowMs), nowMs });
    };
    let stop: (() => void) | undefined;
    let isEnded = false;
    void loadCanvasFonts().then(() => {
      if (isEnded) return;
      redraw.current = draw;
      draw(performance.now());
      stop = repeat(draw);
    });
    return () => {
      isEnded = true;
      redraw.current = null;
      stop?.();
    };
  }, [sprite, repeat]);

  // The data may change while `repeat` is paused.
  useEffect(() => redraw.current?.(performance.now()));

  return canvas;
}
