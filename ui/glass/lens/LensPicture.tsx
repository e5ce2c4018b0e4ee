import type { CSSProperties, ReactNode } from "react";

interface LensPictureProps {
  /** The surface's size in px. */
  width: number;
  height: number;
  /** How far the picture reaches beyond the surface, in px. */
  margin?: number;
  /** Supersampling factor: higher is sharper. */
  density?: number;
  background?: string;
  /** The surface's own content, which decides how high the surface is. */
  isContent?: boolean;
  clips?: boolean;
  children: ReactNode;
}

/** The element that the lens's filter applies to. For supersampling it is scaled up, filtered, and scaled back. */
export function LensPicture({
  width,
  height,
  margin = 0,
  density = 1,
  background,
  isContent,
  clips,
  children,
}: LensPictureProps) {
  const overflow = clips ? "clip" : undefined;
  if (width === 0 || (margin === 0 && density === 1)) {
    return (
      <div className="glass-lens-picture" style={{ background, overflow }}>
        {children}
      </div>
    );
  }
  const frame: CSSProperties = {
    position: "absolute",
    inset: `${-margin}px auto auto ${-margin}px`,
    width: (width + 2 * margin) * density,
    height: (height + 2 * margin) * density,
    transform: `scale(${1 / density})`,
    background,
    overflow,
  };
  const content: CSSProperties = {
    position: "absolute",
    inset: `${margin * density}px auto auto ${margin * density}px`,
    width,
    height: isContent ? undefined : height,
    transform: `scale(${density})`,
  };
  return (
    <div className="glass-lens-picture" style={frame}>
      <div className="glass-lens-enlarged" style={content}>
        {children}
      </div>
    </div>
  );
}
