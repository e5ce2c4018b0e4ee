/*
 * Paints the parts of a screen that covers nearly the whole canvas: its frame, its buttons and a
 * message. The frame has to be drawn first, since its body would hide the rest, and it returns the
 * area in which the caller places the content. Buttons are drawn and recorded in one step, so the
 * list of hit areas matches the picture; that list belongs to the caller, who has to empty it
 * before drawing anew.
 */
import { strokePath } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { drawBox } from "../../kit/hud/drawBox";
import { formatChips } from "./chipTexts";
import { HUD_COLORS } from "./hudColors";
import type { HitRect, HudLayout, Rect } from "./hudLayout";
import { hudFont, monoFont } from "./hudText";

type Context = CanvasRenderingContext2D;

export interface GamePanel {
  title: string;
  sub: string;
  color: string;
  chips: number;
  hint: string;
}

export interface ScreenButton extends Rect {
  id: string;
  label: string;
  /**
   * Counts as true when left out.
   */
  enabled?: boolean;
  /**
   * Must be #rrggbb on a hot button, where the brightness is computed from the digits.
   */
  color?: string;
  /** Filled with its color. */
  hot?: boolean;
  small?: boolean;
  /** A caption under the label; a small button has no room for it. */
  key?: string;
}

/** The frame of the cashier's and the bars' screens. Returns the room left for their content. */
export function drawGamePanel(context: Context, { W, H, u }: HudLayout, panel: GamePanel): Rect {
  // Leaves a margin of 4 units at the sides and the bottom and 8 at the top, where the colored tab
  // sticks out by 2.
  const [left, top, width, height] = [4 * u, 8 * u, W - 8 * u, H - 12 * u];
  const body = context.createLinearGradient(0, top, 0, top + height);
  body.addColorStop(0, "rgba(32, 20, 62, 0.97)");
  body.addColorStop(1, "rgba(11, 7, 24, 0.97)");
  context.save();
  context.fillStyle = body;
  drawBox(context, left, top, width, height, 16 * u);
  // Strokes the path of the box just filled, so it has to come before the tab replaces that path.
  strokeFaintly(context, panel.color, 1.6 * u, 0.85);
  context.fillStyle = panel.color;
  drawBox(context, left + 22 * u, top - 2 * u, 64 * u, 4 * u, 2 * u);

  const [start, end] = [left + 20 * u, left + width - 20 * u];
  const [firstLine, secondLine] = [top + 28 * u, top + 50 * u];
  drawText(context, panel.title.toUpperCase(), start, firstLine, {
    font: hudFont(22 * u, 700),
    color: panel.color,
  });
  drawText(context, panel.sub, start, secondLine, {
    font: monoFont(11.5 * u, 500),
    color: HUD_COLORS.dimCream,
  });
  const chips = formatChips(panel.chips);
  drawText(context, chips, end, firstLine, {
    font: hudFont(22 * u, 800),
    color: HUD_COLORS.gold,
    align: "right",
  });
  drawText(context, "PLAY CHIPS · not money", end, secondLine, {
    font: monoFont(11 * u, 500),
    color: HUD_COLORS.dimGold,
    align: "right",
  });
  const hint = `${panel.hint}  ·  Esc leave`;
  drawText(context, hint, end, top + height - 16 * u, {
    font: monoFont(11.5 * u, 500),
    color: HUD_COLORS.dimCream,
    align: "right",
  });
  context.restore();
  // Keeps 68 units for the header and 30 for the hint. On 800 by 600 pixels with `u` 1 the panel
  // is 792 by 588, and the room starts at (24, 76) and measures 752 by 490.
  return { x: start, y: top + 68 * u, w: width - 40 * u, h: height - 98 * u };
}

/** Adds the button to `hits`, also when it is disabled. */
export function drawButton(
  context: Context,
  { u }: Pick<HudLayout, "u">,
  hits: HitRect[],
  button: ScreenButton,
): void {
  const { id, x, y, w, h, label, small } = button;
  const { enabled = true, color = "#A78BFA", hot = false } = button;
  const look = buttonLook(enabled, hot, color);
  context.save();
  context.fillStyle = look.fill;
  drawBox(context, x, y, w, h, 9 * u);
  strokeFaintly(context, look.border, 1.2 * u, 0.9);
  const [centre, middle] = [x + w / 2, y + h / 2];
  const caption = small ? undefined : button.key;
  // Makes room for the caption: the label moves up by 5 units and the caption sits 10 below the
  // middle. A missing or empty `key` leaves the label centred.
  const labelY = caption ? middle - 5 * u : middle;
  drawText(context, label, centre, labelY, {
    font: hudFont((small ? 13 : 15) * u, 700),
    color: look.label,
    align: "center",
  });
  if (caption) {
    drawText(context, caption, centre, middle + 10 * u, {
      font: monoFont(10 * u),
      color: look.caption,
      align: "center",
    });
  }
  context.restore();
  // Copies the numbers, so a later change to `button` does not move the hit area.
  hits.push({ x, y, w, h, id, enabled });
}

export function drawMessageBanner(
  context: Context,
  { u }: Pick<HudLayout, "u">,
  { x, y, w }: Omit<Rect, "h">,
  text: string,
  color: string,
  ageS: number,
): void {
  context.save();
  // A ticket names its market's side, which can be longer than any screen is wide.
  const size = 26 * u * Math.min(1, (w - 40 * u) / textWidth(context, text, hudFont(26 * u, 800)));
  const font = hudFont(size, 800);
  // Measured again in the reduced font. With `w` 500 and `u` 1, a text 920 wide is set at half
  // size, and 460 + 40 just fills the width.
  const width = textWidth(context, text, font) + 40 * u;
  // Fully visible after a quarter of a second. Nothing here fades it out, so it shows for as long
  // as the caller keeps drawing it.
  context.globalAlpha = Math.min(1, 4 * ageS);
  context.fillStyle = "rgba(11, 7, 24, 0.96)";
  context.strokeStyle = color;
  context.lineWidth = 2 * u;
  drawBox(context, x + (w - width) / 2, y - 6 * u, width, 40 * u, 12 * u, true);
  drawText(context, text, x + w / 2, y + 15 * u, { font, color, align: "center" });
  context.restore();
}

function buttonLook(enabled: boolean, hot: boolean, color: string) {
  const white = (alpha: number) => `rgba(255, 255, 255, ${alpha})`;
  // Comes first, so a disabled button looks disabled even when it is hot.
  if (!enabled) return { fill: white(0.025), border: white(0.12), label: white(0.3), caption: white(0.25) };
  // A dark fill gets white text and a white border; a bright one gets ink.
  if (hot && isDark(color))
    return { fill: color, border: white(0.8), label: HUD_COLORS.white, caption: white(0.8) };
  if (hot) return { fill: color, border: color, label: HUD_COLORS.ink, caption: "rgba(11, 6, 20, 0.75)" };
  return { fill: white(0.07), border: color, label: HUD_COLORS.white, caption: HUD_COLORS.dimCream };
}

/** Takes #rrggbb. */
function isDark(color: string): boolean {
  const channel = (start: number) => Number.parseInt(color.slice(start, start + 2), 16);
  // Weighs the channels by how bright they look. `#A78BFA` gives 50.1 + 82 + 27.5, about 160, and
  // so counts as bright. Digits that cannot be read give NaN, which also counts as bright.
  return 0.3 * channel(1) + 0.59 * channel(3) + 0.11 * channel(5) < 110;
}

function strokeFaintly(context: Context, color: string, lineWidth: number, opacity: number): void {
  context.save();
  // Multiplies instead of setting, so a fade that the caller has applied still holds.
  context.globalAlpha *= opacity;
  strokePath(context, color, lineWidth);
  context.restore();
}
