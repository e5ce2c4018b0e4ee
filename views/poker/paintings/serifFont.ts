/**
 * Builds italic CSS font strings with serif fallbacks, rounding sizes to whole pixels.
 */
export const FONT_SERIF = 'Georgia, "Times New Roman", "Liberation Serif", serif';

export function serifItalic(px: number, weight = 700): string {
  return `italic ${weight} ${Math.round(px)}px ${FONT_SERIF}`;
}
