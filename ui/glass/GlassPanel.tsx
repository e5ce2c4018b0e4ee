import type { ComponentProps, CSSProperties } from "react";
import "./glass.css";
import { type GlassPreset, glassPresets } from "./glassPresets";
import { joinClasses } from "./joinClasses";
import { MaterialLayers } from "./material/MaterialLayers";
import type { GlassOptics } from "./optics/glassOptics";
import { useGlassLive } from "./useGlassLive";

export interface GlassPanelProps extends ComponentProps<"div"> {
  preset?: GlassPreset;
  /** False keeps the panel frosted while others are live. */
  live?: boolean;
  /** The translucent background, unless a class gives it. */
  tint?: string;
  /** Overrides the preset's optics. */
  optics?: GlassOptics;
  /** How far the panel bends its backdrop, in px, instead of the preset's. */
  bendPx?: number;
  /** "block", unless a class says otherwise. */
  display?: CSSProperties["display"];
}

/**
 * The surface that pages put their chrome, cards and dialogs on: live glass, or the same pane frosted. The
 * content stays the same element in both. What scrolls goes inside the panel, not onto it.
 */
export function GlassPanel({
  preset = "card",
  live = true,
  tint,
  optics,
  bendPx = glassPresets[preset].bendPx,
  display,
  className,
  style,
  children,
  ...attributes
}: GlassPanelProps) {
  const isLive = useGlassLive() && live;
  return (
    <div
      {...attributes}
      className={joinClasses(isLive ? "glass-live" : "glass-frost", className)}
      style={{ display, background: tint, ...style }}
    >
      {children}
      {isLive && (
        <MaterialLayers
          optics={optics ? { ...glassPresets[preset].optics, ...optics } : glassPresets[preset].optics}
          bendPx={bendPx}
          look={`${className} ${style?.borderRadius}`}
        />
      )}
    </div>
  );
}
