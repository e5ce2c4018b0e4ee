export const FONT_DISPLAY = '"Chakra Petch", system-ui, sans-serif';
export const FONT_MONO = '"JetBrains Mono", Menlo, monospace';
export const FONT_PIXEL = '"Press Start 2P", monospace';
export const EMOJI_FONTS = '"Segoe UI Emoji", "Apple Color Emoji", "Noto Color Emoji"';

export function fontSpec(weight: number, px: number, family: string, withEmoji = false): string {
  return `${weight} ${Math.round(px)}px ${family}${withEmoji ? `, ${EMOJI_FONTS}` : ""}`;
}
