import type { Ref } from "react";
import "./GlassLensPill.css";
import { GlassPanel } from "./GlassPanel";
import { glassTints } from "./glassPresets";
import { joinClasses } from "./joinClasses";

export interface GlassLensPillProps {
  lensRef: Ref<HTMLDivElement>;
  className?: string;
  tint?: string;
  /** Corner radius in px. */
  radius?: number;
}

/** The lens that `useGlassHighlight` moves; it shows once it has been placed. */
export function GlassLensPill({
  lensRef,
  className,
  tint = glassTints.pill,
  radius = 10,
}: GlassLensPillProps) {
  return (
    <GlassPanel
      ref={lensRef}
      preset="pill"
      tint={tint}
      aria-hidden="true"
      className={joinClasses("glass-lens-pill tavrek-lens", className)}
      style={{ borderRadius: radius }}
    />
  );
}
