import { type ComponentProps, type Ref, type RefObject, useEffect, useRef } from "react";
import { joinClasses } from "../joinClasses";
import type { GlassOptics } from "../optics/glassOptics";
import { useMergedRef } from "../useMergedRef";
import type { Picture } from "./MediaStage";
import { listLensRecords, type MediaLens } from "./mediaLens";
import { useGlassWebGL } from "./useGlassWebGL";
import "./GlassMedia.css";

type VideoOptions = "src" | "poster" | "loop" | "muted" | "autoPlay" | "crossOrigin";

export interface GlassMediaOptions extends Pick<ComponentProps<"video">, VideoOptions> {
  /** Paints each frame, when there is no video. */
  draw?: DrawPicture;
  lenses?: readonly MediaLens[];
  videoRef?: Ref<HTMLVideoElement>;
  paused?: boolean;
  /** The highest pixel ratio of the canvas. */
  maxDpr?: number;
}

export interface GlassMediaProps extends GlassMediaOptions, Omit<ComponentProps<"div">, VideoOptions> {
  /** Size in px of the canvas that `draw` paints; defaults to the surface's. */
  width?: number;
  height?: number;
  /** Optics of the single lens, and the defaults for those of a list. */
  lens?: GlassOptics;
  /** The single lens, when no list is given. */
  single?: MediaLens;
}

/** Paints one frame. `elapsedMs` counts from the first. */
type DrawPicture = (context: CanvasRenderingContext2D, elapsedMs: number) => void;

/** A video, or a picture painted in code, under lenses. */
export function GlassMedia({
  src,
  poster,
  loop = true,
  muted = true,
  autoPlay = true,
  crossOrigin,
  draw,
  lenses,
  videoRef,
  paused,
  maxDpr = 1.5,
  width,
  height,
  lens,
  single = {},
  className,
  children,
  ...attributes
}: GlassMediaProps) {
  const frame = useRef<HTMLDivElement>(null);
  const video = useRef<HTMLVideoElement>(null);
  const mergedVideoRef = useMergedRef(video, videoRef);
  const paint = usePaintedPicture(draw, frame, width, height);
  const hasFailed = useGlassWebGL(
    frame,
    () => (src === undefined ? paint() : readVideo(video.current)),
    listLensRecords(lenses, lens, single),
    maxDpr,
    src === undefined ? null : video,
  );

  useEffect(() => {
    if (paused === undefined) return;
    if (paused) video.current?.pause();
    // Autoplay may be blocked until the user interacts.
    else video.current?.play().catch(() => {});
  }, [paused]);

  return (
    <div {...attributes} className={joinClasses("glass-media", className)}>
      {src !== undefined && (
        <video
          ref={mergedVideoRef}
          {...{ src, poster, loop, muted, autoPlay, crossOrigin }}
          playsInline
          preload="auto"
        />
      )}
      <div ref={frame} className="glass-media-frame" hidden={hasFailed} />
      {hasFailed && src === undefined && <p className="glass-media-failed">WebGL unavailable</p>}
      {children != null && <div className="glass-media-content">{children}</div>}
    </div>
  );
}

/** The video's current frame, once it has one. */
function readVideo(video: HTMLVideoElement | null): Picture | null {
  if (!video || video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA || video.videoWidth === 0) return null;
  return { source: video, width: video.videoWidth, height: video.videoHeight };
}

/** Returns a function that paints the next frame, at the given size or else the container's. */
function usePaintedPicture(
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
