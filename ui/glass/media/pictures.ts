import { type RefObject, useRef } from "react";
import type { Picture } from "./MediaStage";

/** Paints one frame. `elapsedMs` counts from the first. */
export type DrawPicture = (context: CanvasRenderingContext2D, elapsedMs: number) => void;

/** The video's current frame, once it has one. */
export function readVideo(video: HTMLVideoElement | null): Picture | null {
  if (!video || video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA || video.videoWidth === 0) return null;
  return { source: video, width: video.videoWidth, height: video.videoHeight };
}

/** Returns what paints the next frame, in the given size or in that of the frame around it. */
export function usePaintedPicture(
  draw: DrawPicture | undefined,
  frame: RefObject<HTMLElement | null>,
  givenWidth?: number,
  givenHeight?: number,
): () => Picture | null {
  const canvas = useRef<HTMLCanvasElement>(null);
  const startMs = useRef<number>(null);
  return () => {
    const width = givenWidth ?? frame.current?.clientWidth ?? 0;
    const height = givenHeight ?? frame.current?.clientHeight ?? 0;
    if (!draw || width === 0 || height === 0) return null;
    canvas.current ??= document.createElement("canvas");
    const source = canvas.current;
    if (source.width !== width) source.width = width;
    if (source.height !== height) source.height = height;
    const context = source.getContext("2d");
    if (!context) return null;
    startMs.current ??= performance.now();
    draw(context, performance.now() - startMs.current);
    return { source, width, height };
  };
}
