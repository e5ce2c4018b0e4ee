import { AuroraCanvas } from "./AuroraCanvas";
import curtain from "./curtain.svg";
import veil from "./veil.svg";
import "./backdrop.css";

/** What shines through the glass: an aurora above, a city's glow below. */
export function GlassBackdrop() {
  return (
    <div className="tavrek-backdrop" aria-hidden="true">
      <i className="glass-aurora tavrek-night" />
      <AuroraCanvas picture={veil} className="glass-aurora tavrek-veil" />
      <AuroraCanvas picture={curtain} className="glass-aurora tavrek-curtain" />
      <i className="glass-aurora tavrek-ember" />
      <i className="tavrek-night-air" />
    </div>
  );
}
