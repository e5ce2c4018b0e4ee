import "./backdrop.css";

/** What shines through the glass: an aurora above, a city's glow below. */
export function GlassBackdrop() {
  return (
    <div className="tavrek-backdrop" aria-hidden="true">
      <i className="glass-aurora tavrek-night" />
      <i className="glass-aurora tavrek-veil" />
      <i className="glass-aurora tavrek-curtain" />
      <i className="glass-aurora tavrek-ember" />
      <i className="tavrek-night-air" />
    </div>
  );
}
