/*
 * Paints the newest feed lines at the lower left, the latest at the bottom, each on its own plate
 * with an edge in its tone. Age fades a line in and out, but its row depends only on its place in
 * the feed, so an expired line leaves a gap until newer ones push it up. `hudFeedBoxes` repeats
 * the landscape placement, so the two must change together.
 */
import { clamp } from "#model/values/clamp";
import { cutText } from "../shortMarketLabel";
import { drawBox } from "./drawBox";
import { FONT_DISPLAY, fontSpec } from "./fonts";
import type { ScreenBox } from "./screenBox";
import { HUD_MARGIN, hudColors, type SessionHudState } from "./sessionHudState";
import { TONE_COLORS } from "./tones";

type Context = CanvasRenderingContext2D;

const FEED_LINES = 4;
const FEED_LINE_S = 9;
/**
 * A text may be this much wider than its room; `fillText` squeezes the rest through its width
 * limit.
 */
const MAX_SQUEEZE = 1.2;

const feedFont = (u: number) => fontSpec(600, 13 * u, FONT_DISPLAY, true);

/** Where `drawHudFeed` has lettering now. Not for the portrait layout. */
export function hudFeedBoxes(context: Context, state: SessionHudState): ScreenBox[] {
  const { H, u, feed } = state;
  const boxes: ScreenBox[] = [];
  context.font = feedFont(u);
  for (const [index, { text, age }] of feed.entries()) {
    // Counted from the bottom, the newest being 1. With six lines, the oldest two get rows 6 and 5
    // and are skipped.
    const row = feed.length - index;
    if (row > FEED_LINES || age >= FEED_LINE_S) continue;
    const top = H - (HUD_MARGIN + row * 24) * u;
    boxes.push({
      x0: 0,
      y0: top,
      x1: HUD_MARGIN * u + feedLineWidth(context, text, state),
      y1: top + 24 * u,
    });
  }
  return boxes;
}

export function drawHudFeed(context: Context, state: SessionHudState): void {
  const { H, u, portrait, feed } = state;
  const lines = feed.slice(-FEED_LINES);
  const left = (portrait ? 1.5 : 1) * HUD_MARGIN * u;
  // The block's lower end is fixed and it grows upwards. An upright picture lifts it by 120 units,
  // above the brand.
  const firstTop = H - ((portrait ? 120 : HUD_MARGIN) + lines.length * 24) * u;
  context.font = feedFont(u);
  context.textBaseline = "middle";
  for (const [index, { text, tone, age }] of lines.entries()) {
    // Older lines are fainter: four lines get about 0.66, 0.78, 0.89 and 1, and a single line gets
    // 1.
    const rank = 0.55 + (0.45 * (index + 1)) / lines.length;
    // Fades in over 0.25 s and out from 7.5 to 9 s, so at 8.25 s half is left.
    const opacity = Math.min(1, age / 0.25) * clamp((FEED_LINE_S - age) / 1.5, 0, 1) * rank;
    if (opacity <= 0) continue;
    const top = firstTop + index * 24 * u;
    const width = feedLineWidth(context, text, state);
    context.globalAlpha = opacity;
    context.fillStyle = hudColors.pane;
    drawBox(context, left, top, width, 19 * u, 6 * u);
    context.fillStyle = TONE_COLORS[tone].edge;
    context.fillRect(left + 3 * u, top + 3 * u, 3 * u, 13 * u);
    context.fillStyle = "#F8FAFC";
    context.fillText(cutToFit(context, text, width - 16 * u), left + 11 * u, top + 10 * u, width - 16 * u);
  }
}

/** Leaves as much of a text as can still be read when it is squeezed into the width. */
function cutToFit(context: Context, text: string, width: number): string {
  // Assumes letters of even width: a text of 50 letters, 300 wide in a room of 200, has a share of
  // 240 / 300 = 0.8 and is cut at 40.
  const share = (MAX_SQUEEZE * width) / context.measureText(text).width;
  return share >= 1 ? text : cutText(text, Math.floor(share * text.length));
}

function feedLineWidth(context: Context, text: string, state: SessionHudState): number {
  const { W, u, portrait, feedRight = W } = state;
  // With `feedRight` at 500 and `u` at 1 the room is 473 at most; a landscape plate starts at 18
  // and so ends at 491.
  const room = Math.min((portrait ? 0.85 : 0.42) * W, feedRight - 1.5 * HUD_MARGIN * u);
  return Math.min(context.measureText(text).width + 22 * u, room);
}
