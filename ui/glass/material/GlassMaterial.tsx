/*
 * Renders a div with its children followed by the glass layers. Radius, width and height are read
 * to plain values during render and end up in the inline style; the radius also goes to the
 * layers, undefined if not given.
 */
import type { ComponentProps } from "react";
import "../glass.css";
import { type AnimatedValue, readValue } from "../motion/animatedValue";
import type { GlassOptics } from "../optics/glassOptics";
import { MaterialLayers } from "./MaterialLayers";

export interface GlassMaterialProps extends ComponentProps<"div"> {
  optics?: GlassOptics;
  /** In px. Animated values are read once per render. */
  radius?: number | AnimatedValue;
  width?: number | AnimatedValue;
  height?: number | AnimatedValue;
}

/** Content on a surface that frosts and bends whatever lies behind it. */
export function GlassMaterial({
  children,
  optics,
  radius: givenRadius,
  width,
  height,
  style,
  ...attributes
}: GlassMaterialProps) {
  const radius = readValue(givenRadius);
  const size = { width: readValue(width), height: readValue(height), borderRadius: radius };
  // Spread after `style`, an undefined length would wipe out the caller's own. A radius of 0 is
  // kept and overrides `style.borderRadius`.
  const present = Object.fromEntries(Object.entries(size).filter(([, length]) => length !== undefined));
  return (
    <div {...attributes} data-glass-surface="material" style={{ ...style, ...present }}>
      {children}
      <MaterialLayers
        optics={optics}
        radius={radius}
        borrowsCorners
        look={`${attributes.className} ${style?.borderRadius}`}
      />
    </div>
  );
}
