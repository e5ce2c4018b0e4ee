import type { SessionHudState } from "./sessionHudState";

/** Darkens the top of the picture, where the session's figures stand. */
export function drawTopShade(
  context: CanvasRenderingContext2D,
  { W, H }: Pick<SessionHudState, "W" | "H">,
): void {
  const shade = context.createLinearGradient(0, 0, 0, 0.22 * H);
  shade.addColorStop(0, "rgba(3, 4, 10, 0.78)");
  shade.addColorStop(1, "rgba(3, 4, 10, 0)");
  context.save();
  context.fillStyle = shade;
  context.fillRect(0, 0, W, 0.22 * H);
  context.restore();
}
