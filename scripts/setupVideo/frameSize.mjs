// In CSS pixels.
export const FRAME = { width: 1280, height: 720 };
/** Captions run along the top, where the player's controls never cover them. */
export const BAR_HEIGHT = 84;
export const PICTURE = { width: FRAME.width, height: FRAME.height - BAR_HEIGHT };
export const PIXEL_RATIO = 1.25;
