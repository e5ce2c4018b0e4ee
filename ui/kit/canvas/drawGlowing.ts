/** Everything that `draw` paints throws this light; nothing after it does. */
export function drawGlowing(
  context: CanvasRenderingContext2D,
  color: string,
  blurPx: number,
  draw: () => void,
): void {
  context.save();
  context.shadowColor = color;
  context.shadowBlur = blurPx;
  draw();
  context.restore();
}
