import { useSyncExternalStore } from "react";
import { GlassPanel } from "#ui/glass/GlassPanel";
import {
  type GlassQuality,
  type GlassState,
  getGlassState,
  setGlassQuality,
  subscribeGlassState,
} from "#ui/glass/glassState";
import type { GlassOptics } from "#ui/glass/optics/glassOptics";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { Card } from "#ui/kit/Card";
import "./settings.css";

const qualities: SegmentOption<GlassQuality>[] = [
  { value: "auto", label: "Auto", title: "Live, stepping down to Frost only if this machine needs it" },
  { value: "live", label: "Live", title: "Always the full liquid glass" },
  { value: "frost", label: "Frost", title: "No refraction: the lightest on the GPU" },
];

const sampleOptics: GlassOptics = { depth: 0.7, curvature: 0.5, bendWidth: 0.4, dispersion: 0.3, frost: 0 };

export function GlassQualityPicker() {
  const glass = useSyncExternalStore(subscribeGlassState, getGlassState);
  return (
    <Card className="tavrek-glass-picker">
      <div>
        <SegmentedControl value={glass.quality} options={qualities} onChange={setGlassQuality} />
        <p aria-live="polite">
          Now: <span className={glass.live ? "is-live" : "tavrek-warn"}>{describeGlass(glass)}</span>
        </p>
      </div>
      {/* The aurora is too soft to show refraction, so the sample brings lines to bend. */}
      <div className="tavrek-glass-sample" role="img" aria-label="A sample of the glass">
        <GlassPanel preset="pill" optics={sampleOptics} bendPx={14} data-own-backdrop />
      </div>
    </Card>
  );
}

function describeGlass({ quality, autoDemoted, reducedTransparency, live }: GlassState): string {
  if (reducedTransparency) return "Frost — your system asks apps to reduce transparency.";
  if (quality === "auto" && autoDemoted) {
    return "Frost — Auto stepped down because this machine could not hold its frame rate with Live glass. Pick Auto again to re-measure.";
  }
  return live ? "Live glass." : "Frost.";
}
