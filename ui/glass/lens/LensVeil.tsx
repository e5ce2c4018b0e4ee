/** Lightens or darkens what is inside the lens. */
export function LensVeil({ brightness }: { brightness: number }) {
  if (brightness === 0) return null;
  const background = brightness > 0 ? "#fff" : "#000";
  return (
    <span className="glass-lens-clip" style={{ background, opacity: Math.min(1, Math.abs(brightness)) }} />
  );
}
