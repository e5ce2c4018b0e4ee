/**
 * Holds the font stacks and builds canvas font strings from them, each kept for reuse.
 */
export const FONT_DISPLAY = '"Chakra Petch", system-ui, sans-serif';
export const FONT_MONO = '"JetBrains Mono", Menlo, monospace';
export const FONT_PIXEL = '"Press Start 2P", monospace';
export const EMOJI_FONTS = '"Segoe UI Emoji", "Apple Color Emoji", "Noto Color Emoji"';

/** Painters ask for the same few in every frame. */
const specs = new Map<string, Map<number, string>>();

export function fontSpec(weight: number, px: number, family: string, withEmoji = false): string {
  const size = Math.round(px);
  // Packs size, weight and emoji flag into one number, unique while weights stay below 1000: 14,
  // 600 and true give 29201.
  const key = 2 * (1000 * size + weight) + Number(withEmoji);
  const known = specs.get(family)?.get(key);
  if (known) return known;
  const spec = `${weight} ${size}px ${family}${withEmoji ? `, ${EMOJI_FONTS}` : ""}`;
  specs.set(family, (specs.get(family) ?? new Map()).set(key, spec));
  return spec;
}
