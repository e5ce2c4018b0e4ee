const LAYERS = [
  "glass-aurora glass-aurora-night",
  "glass-aurora glass-aurora-veil",
  "glass-aurora glass-aurora-curtain",
  "glass-aurora glass-aurora-ember",
  "tavrek-backdrop-grid",
  "tavrek-backdrop-vignette",
  "tavrek-backdrop-grain",
];

/** What shines through the glass: an aurora above, a city's glow below. */
export function GlassBackdrop() {
  return (
    <div className="tavrek-backdrop" aria-hidden="true">
      {LAYERS.map((layer) => (
        <i key={layer} className={layer} />
      ))}
    </div>
  );
}
