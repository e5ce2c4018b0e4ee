/*
 * Paints the dialogue box at the foot of the canvas: the speaker's badge and title, the line being
 * typed, the options to choose from and a footer of key hints. The session decides what appears,
 * and nothing here changes it. The line is wrapped first, because the box's height, and with it
 * the place of everything inside, follows from the number of wrapped lines. The rectangles
 * returned are those painted, so a caller can match a click to an option by its index.
 */
import { fillBlock } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import type { TalkOption, TalkSession } from "../talk/TalkSession";
import { HUD_COLORS } from "./hudColors";
import type { HudLayout, Rect } from "./hudLayout";
import { hudFont, wrapDialogue } from "./hudText";
import { drawBadge, drawBlinkArrow, drawOutlinedText, drawPixelFrame } from "./pixelPainters";

type Context = CanvasRenderingContext2D;

export interface DialogueLayout extends HudLayout {
  /** The speaker's. */
  color: string;
  /** Seconds, for what blinks. */
  t: number;
}

const PADDING = 24;
const LINE_SIZE = 19;
const LINE_PITCH = 27;
const OPTION_PITCH = 30;

/** Returns the options' rectangles in their order; none unless the user is to choose. */
export function drawDialogue(context: Context, layout: DialogueLayout, talk: TalkSession): Rect[] {
  const { W, H, u, color, t } = layout;
  const isChoosing = talk.mode === "choose";
  const options = isChoosing ? talk.options : [];
  const width = Math.min(W - 48 * u, 900 * u);
  const innerWidth = width - 2 * PADDING * u;
  context.save();
  // Must precede `wrapDialogue`, which measures in the context's current font.
  context.font = hudFont(Math.round(LINE_SIZE * u), 700);
  const lines = wrapDialogue(context, talk.line, innerWidth);
  const menuHeight = isChoosing ? 12 + options.length * OPTION_PITCH : 0;
  const height = (PADDING + 22 + lines.length * LINE_PITCH + menuHeight + 28) * u;
  // The bottom edge is fixed, so a longer line or menu makes the box grow upwards.
  const [left, bottom] = [(W - width) / 2, H - 30 * u];
  const [textLeft, top] = [left + PADDING * u, bottom - height];

  drawPixelFrame(context, left, top, width, height, u, color, 0.94);
  drawSpeaker(context, talk, left + 14 * u, top - 14 * u, layout);

  let typed = isChoosing ? talk.line.length : Math.floor(talk.shown);
  const lineColor = isChoosing ? "rgba(255, 255, 255, 0.6)" : HUD_COLORS.white;
  for (const [index, line] of lines.entries()) {
    const y = top + (36 + index * LINE_PITCH) * u;
    if (typed > 0)
      drawOutlinedText(context, line.slice(0, typed), textLeft, y, LINE_SIZE * u, lineColor, { u });
    // The 1 stands for the blank or break lost in wrapping. With 6 characters shown of "One\nTwo",
    // the first line uses 3 + 1 and leaves 2, so "Tw" follows.
    typed -= line.length + 1;
  }

  // Half a pitch below the last line's y, plus 8: with one line, 36 + 13.5 + 8 = 57.5 units under
  // the top edge.
  const menuTop = top + (36 + (lines.length - 0.5) * LINE_PITCH + 8) * u;
  const rects = options.map((option, index) => {
    const rect = {
      x: textLeft - 8 * u,
      y: menuTop + index * OPTION_PITCH * u,
      w: innerWidth + 16 * u,
      h: 28 * u,
    };
    drawOption(context, option, index, index === talk.sel, rect, layout);
    return rect;
  });

  // Blinks once the line is fully typed, when there is nothing to choose.
  if (!isChoosing && !talk.typing)
    drawBlinkArrow(context, left + width - 32 * u, bottom - 30 * u, "down", u, t);
  drawOutlinedText(context, footerOf(talk), textLeft, bottom - 20 * u, 10 * u, HUD_COLORS.dimCream, {
    pixel: true,
  });
  context.restore();
  return rects;
}

function drawSpeaker(
  context: Context,
  { persona }: TalkSession,
  x: number,
  y: number,
  layout: DialogueLayout,
): void {
  const { u, color } = layout;
  // The badge is as wide as its name needs, so the title starts from the width that `drawBadge`
  // returns.
  const titleLeft = x + drawBadge(context, x, y, persona.name.toUpperCase(), color, u) + 10 * u;
  // The title lies on the frame's edge, which would strike it through.
  const font = hudFont(11 * u);
  const titleWidth = textWidth(context, persona.title, font);
  fillBlock(context, titleLeft - 6 * u, y + 4 * u, titleWidth + 14 * u, 18 * u, "#1e1640");
  drawText(context, persona.title, titleLeft, y + 13.5 * u, { font, color: "rgba(239, 230, 207, 0.85)" });
}

function drawOption(
  context: Context,
  { text, asked }: TalkOption,
  index: number,
  isSelected: boolean,
  rect: Rect,
  { u, t }: DialogueLayout,
): void {
  const [textLeft, middle] = [rect.x + 8 * u, rect.y + rect.h / 2];
  if (isSelected) {
    context.fillStyle = "rgba(253, 230, 138, 0.12)";
    context.fillRect(rect.x, rect.y, rect.w, rect.h);
    drawBlinkArrow(context, textLeft - 2 * u, middle - 1.5 * u, "right", u, t);
  }
  // An option already asked stays dim even when selected; the band and the arrow still mark it.
  const color = asked ? "rgba(255, 255, 255, 0.5)" : isSelected ? HUD_COLORS.gold : HUD_COLORS.white;
  drawOutlinedText(context, `${index + 1}.`, textLeft + 18 * u, middle + u, 13 * u, color, {
    u,
    pixel: true,
  });
  drawOutlinedText(context, text, textLeft + 50 * u, middle + u, 17 * u, color, { u });
}

function footerOf({ mode, typing }: TalkSession): string {
  if (mode === "choose") return "1-9 OR CLICK · ESC OR MOVE TO LEAVE";
  return typing ? "E SKIP" : "E CONTINUE · ESC OR MOVE TO LEAVE";
}
