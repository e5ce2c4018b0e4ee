import { type ComponentProps, type Ref, useEffect, useRef } from "react";
import "./GlassMedia.css";
import { joinClasses } from "../joinClasses";
import type { GlassOptics } from "../optics/glassOptics";
import { useMergedRef } from "../useMergedRef";
import { listLensRecords, type MediaLens } from "./mediaLens";
import { type DrawPicture, readVideo, usePaintedPicture } from "./pictures";
import { useGlassWebGL } from "./useGlassWebGL";

type VideoOptions = "src" | "poster" | "loop" | "muted" | "autoPlay" | "crossOrigin";

export interface GlassMediaOptions extends Pick<ComponentProps<"video">, VideoOptions> {
  /** Paints the picture anew for each frame, where there is no video. */
  draw?: DrawPicture;
  lenses?: readonly MediaLens[];
  videoRef?: Ref<HTMLVideoElement>;
  paused?: boolean;
  /** The most canvas pixels for each px. */
  maxDpr?: number;
}

export interface GlassMediaProps extends GlassMediaOptions, Omit<ComponentProps<"div">, VideoOptions> {
  /** Size in px of the canvas that `draw` paints; that of the surface for want of one. */
  width?: number;
  height?: number;
  /** Optics of the single lens, and the ground for those of a list. */
  lens?: GlassOptics;
  /** The only lens, for want of a list. */
  single?: MediaLens;
}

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
    video,
  );

  useEffect(() => {
    if (paused === undefined) return;
    if (paused) video.current?.pause();
    // A page may refuse to play before the user has touched it.
    else video.current?.play().catch(() => {});
  }, [paused]);

  return (
    <div {...attributes} className={joinClasses("glass-media", className)}>
      {src !== undefined && (
        <video ref={mergedVideoRef} {...{ src, poster, loop, muted, autoPlay, crossOrigin }} playsInline />
      )}
      <div ref={frame} className="glass-media-frame" hidden={hasFailed} />
      {hasFailed && src === undefined && <p className="glass-media-failed">WebGL unavailable</p>}
      {children}
    </div>
  );
}
