/** Frames of the sprite sheet, side by side. */
export const MASCOT_FRAMES = 8;
export const MASCOT_WALK_MS = 900;
export const MASCOT_STEP_MS = MASCOT_WALK_MS / MASCOT_FRAMES;

const FRAME_SIZE = 48;

/** By the page's clock, so that all mascots take their steps together. */
export function mascotFrameAt(nowMs: number): number {
  return Math.floor(nowMs / MASCOT_STEP_MS) % MASCOT_FRAMES;
}

/** Draws one frame as a square, its pixels as crisp as they are. */
export function drawMascot(
  context: CanvasRenderingContext2D,
  sprite: CanvasImageSource,
  frame: number,
  [x, y, size]: [x: number, y: number, size: number],
): void {
  const sourceX = (frame % MASCOT_FRAMES) * FRAME_SIZE;
  context.imageSmoothingEnabled = false;
  context.drawImage(sprite, sourceX, 0, FRAME_SIZE, FRAME_SIZE, x, y, size, size);
  context.imageSmoothingEnabled = true;
}
