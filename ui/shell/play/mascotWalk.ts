/** Frames of the sprite sheet, side by side. */
export const MASCOT_FRAMES = 8;
export const MASCOT_WALK_MS = 900;

const FRAME_SIZE = 48;
/** A walk drawn by hand is a little slower than the animated one. */
const FRAME_MS = 110;

/** Counts the frames of a walk that a canvas shows. */
export class MascotWalk {
  private frame = 0;
  private steppedAtMs = 0;

  frameAt(nowMs: number): number {
    if (nowMs - this.steppedAtMs > FRAME_MS) {
      this.frame = (this.frame + 1) % MASCOT_FRAMES;
      this.steppedAtMs = nowMs;
    }
    return this.frame;
  }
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
