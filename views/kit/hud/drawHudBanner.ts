/*
 * Paints the payday banner: a dark oval, a line of detail and the large gold title over it. The
 * banner's age alone decides how opaque and how large it is, so the same state gives the same
 * picture. The painter moves and scales the context without undoing it, and counts on its caller
 * to save and restore around it. `hudBannerBox` shares the middle and the width with it, but
 * leaves out the opening zoom.
 */
import { FONT_DISPLAY, FONT_PIXEL, fontSpec } from "./fonts";
import { boxAround, type ScreenBox } from "./screenBox";
import { type HudBanner, hudColors, type SessionHudState } from "./sessionHudState";

type Context = CanvasRenderingContext2D;

const bannerSubFont = (u: number) => fontSpec(700, 34 * u, FONT_DISPLAY);

/** Where `drawHudBanner` would write that banner. */
export function hudBannerBox(context: Context, banner: HudBanner, state: SessionHudState): ScreenBox {
  const { W, u } = state;
  context.font = bannerSubFont(u);
  return boxAround(W / 2, bannerMiddle(state), bannerWidth(context, banner, u), 124 * u);
}

export function drawHudBanner(context: Context, state: SessionHudState): void {
  const { W, u, portrait, banner } = state;
  if (!banner) return;
  // Fades in over 0.2 s and out between 2.7 and 3.2 s: the opacity is 0.5 at 0.1 s and again at
  // 2.95 s. From 3.2 s on it isn't positive.
  const opacity = Math.min(1, banner.t / 0.2) * Math.min(1, (3.2 - banner.t) / 0.5);
  if (opacity <= 0) return;
  // Starts at 1.42 times the size and settles at 1 after 0.35 s.
  const scale = 1 + 1.2 * Math.max(0, 0.35 - banner.t);
  context.globalAlpha = opacity;
  // Moving comes before scaling, so the banner grows about its own middle; all that follows is
  // placed relative to that point.
  context.translate(W / 2, bannerMiddle(state));
  context.scale(scale, scale);
  context.font = bannerSubFont(u);
  drawBannerPlate(context, Math.min(bannerWidth(context, banner, u), 0.92 * W), u);

  context.textAlign = "center";
  context.lineJoin = "round";
  context.lineWidth = 7 * u;
  context.strokeStyle = hudColors.pane;
  context.fillStyle = hudColors.win;
  context.strokeText(banner.sub, 0, 52 * u, 0.92 * W);
  context.fillText(banner.sub, 0, 52 * u, 0.92 * W);

  context.font = fontSpec(400, (portrait ? 46 : 52) * u, FONT_PIXEL);
  context.strokeText(banner.text, 0, 0);
  context.fillStyle = hudColors.gold;
  // Set only after the outline is drawn, so that just the gold letters glow.
  context.shadowColor = hudColors.gold;
  context.shadowBlur = 28 * u;
  context.fillText(banner.text, 0, 0);
}

/** The second line's font must be set. */
function bannerWidth(context: Context, { text, sub }: HudBanner, u: number): number {
  // The title isn't measured but counted at 52 units a letter: "PAYDAY!" takes 7 × 52 = 364.
  return Math.max(context.measureText(sub).width, text.length * 52 * u);
}

/** A soft dark oval, so that the banner can be read over whatever a scene has there. */
function drawBannerPlate(context: Context, textWidth: number, u: number): void {
  // A unit circle, which the scaling below stretches into the oval. It is darkest out to radius
  // 0.55, and the stop at 0.6 lies at 0.55 + 0.6 × 0.45 = 0.82.
  const plate = context.createRadialGradient(0, 0, 0.55, 0, 0, 1);
  plate.addColorStop(0, "rgba(3, 4, 10, 0.84)");
  plate.addColorStop(0.6, "rgba(3, 4, 10, 0.24)");
  plate.addColorStop(1, "rgba(3, 4, 10, 0)");
  context.save();
  context.translate(0, 12 * u);
  context.scale(0.75 * textWidth + 60 * u, 115 * u);
  context.fillStyle = plate;
  context.fillRect(-1, -1, 2, 2);
  context.restore();
}

/**
 * `portrait` must be unpacked before `bannerY`, whose default reads it.
 */
function bannerMiddle({ H, portrait, bannerY = portrait ? 0.3 : 0.42 }: SessionHudState): number {
  return bannerY * H;
}
