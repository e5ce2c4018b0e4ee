/** In units of the scale: the HUD's figures and what a view shows beside them. */
const MIN_WIDTH = 760;
const PORTRAIT_HEIGHT = 1280;

/** In a small or upright picture the lettering is larger than the stage's scale, which would make it unreadable. */
export function readableScale(
  { width, height, uiScale }: { width: number; height: number; uiScale: number },
  least: number,
): number {
  return Math.min(Math.max(uiScale, least, height / PORTRAIT_HEIGHT), width / MIN_WIDTH);
}
