/*
 * Paints two canvas boards, one listing recent lines of talk and one showing up to six scored rows
 * with bars. New lines go into a capped list and mark the history as stale; update repaints it at
 * intervals, so a burst of lines costs one redraw. A new score view is painted at once. Both
 * painters are built from the current fields at each redraw, so a field has to change before
 * redraw is called.
 */
import { clamp } from "#model/values/clamp";
import { circlePath, fillBlock, fillDisc, framePath, strokePath } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { pushCapped } from "../../kit/pushCapped";
import { cutText } from "../../kit/shortMarketLabel";
import type { Painter } from "../../kit/stage/paintedTexture";
import { accuracyBoard, type ScoreBoardView, type ScoreLine, type ScoreTone } from "../seats/scoreBoards";
import { CanvasBoard, GOLD, verticalGradient } from "./paintingKit";
import { serifItalic } from "./serifFont";

const HISTORY_LINES = 8;
const HISTORY_REPAINT_S = 0.3;
/**
 * On the 640 px board a row takes (640 - 128) / 6, about 85 px, so the sixth ends near y 636.
 * Changing the count or the top shifts that end.
 */
const SCORE_ROWS = 6;
const SCORE_TOP = 124;
const NAME = { left: 96, maxWidth: 330, minPx: 20 };
const BAR = { left: 450, width: 300, height: 22 };
const CREAM = "#F1E6CC";

const gold = (alpha: number) => `rgba(201, 165, 90, ${alpha})`;
const chalk = (alpha: number) => `rgba(230, 220, 200, ${alpha})`;

const VALUE_COLORS: Record<ScoreTone, string> = {
  none: gold(0.45),
  good: "#86EFAC",
  bad: "#FCA5A5",
  neutral: CREAM,
};

/** The two boards on the back wall: what was said lately, and who has been right. */
export class WallBoards {
  readonly #historyLines: string[] = [];
  #scoreView = accuracyBoard([]);
  #isHistoryStale = false;
  #untilHistory = 0;

  /**
   * CanvasBoard paints in its constructor, so the fields these callbacks read must be declared
   * above the boards.
   */
  readonly history = new CanvasBoard(704, 448, (...canvas) => paintHistory(this.#historyLines)(...canvas));
  readonly score = new CanvasBoard(1024, 640, (...canvas) => paintScore(this.#scoreView)(...canvas));

  feed(line: string): void {
    pushCapped(this.#historyLines, line, HISTORY_LINES);
    this.#isHistoryStale = true;
  }

  setScore(view: ScoreBoardView): void {
    this.#scoreView = view;
    this.score.redraw();
  }

  update(dt: number): void {
    this.#untilHistory -= dt;
    // The countdown also runs while nothing is stale, so a line after a quiet spell shows at the
    // next update, while those close behind it wait out the 0.3.
    if (!this.#isHistoryStale || this.#untilHistory > 0) return;
    this.#isHistoryStale = false;
    this.#untilHistory = HISTORY_REPAINT_S;
    this.history.redraw();
  }
}

function paintHistory(lines: readonly string[]): Painter {
  return (context, width, height) => {
    fillBlock(context, 0, 0, width, height, "#0d1512");
    framePath(context, width, height, 14);
    strokePath(context, gold(0.4), 2);
    drawText(context, "Hand history", 34, 50, { font: serifItalic(40), color: GOLD });
    const captionFont = fontSpec(600, 18, FONT_MONO);
    drawText(context, "table talk · live", width - 34, 52, {
      font: captionFont,
      color: gold(0.6),
      align: "right",
    });

    const font = fontSpec(500, 22, FONT_MONO, true);
    if (lines.length === 0)
      drawText(context, "waiting for the first hand…", 34, 110, { font, color: chalk(0.4) });
    for (const [row, line] of lines.entries()) {
      // Later lines are brighter: with four, the alphas run 0.5875, 0.725, 0.8625 and 1. Lines
      // starting with # keep one colour.
      const color = line.startsWith("#") ? "#F2D58E" : chalk(0.45 + (0.55 * (row + 1)) / lines.length);
      drawText(context, cutText(line, 44), 34, 104 + 41 * row, { font, color, maxWidth: width - 68 });
    }
  };
}

function paintScore({ title, caption, lines }: ScoreBoardView): Painter {
  return (context, width, height) => {
    verticalGradient({ 0: "#0f2620", 1: "#08130f" })(context, width, height);
    framePath(context, width, height, 14);
    strokePath(context, gold(0.45), 2);
    const captionLook = {
      font: fontSpec(600, 22, FONT_MONO),
      color: gold(0.7),
      align: "right",
    } as const;
    drawText(context, caption, width - 36, 64, captionLook);
    // measureText uses the context's current font, so this relies on the caption having just been
    // drawn. The 96 is two 36 px margins and a 24 px gap.
    const maxWidth = width - 96 - context.measureText(caption).width;
    drawText(context, title, 36, 62, { font: serifItalic(58), color: "#E6C77E", maxWidth });

    const rowHeight = (height - 128) / SCORE_ROWS;
    for (const [row, line] of lines.slice(0, SCORE_ROWS).entries()) {
      const y = SCORE_TOP + (row + 0.5) * rowHeight;
      context.fillStyle = gold(0.06);
      if (row % 2 === 0) context.fillRect(24, y - rowHeight / 2 + 4, width - 48, rowHeight - 8);
      paintName(context, line, y);
      paintBar(context, line, y);
      const font = fontSpec(700, 48, FONT_MONO);
      drawText(context, line.value, width - 36, y + 2, {
        font,
        color: VALUE_COLORS[line.tone],
        align: "right",
      });
    }
  };
}

function paintName(context: CanvasRenderingContext2D, { name, color, sub }: ScoreLine, y: number): void {
  fillDisc(context, 58, y, 20, color);
  context.setLineDash([6, 6]);
  circlePath(context, 58, y, 15);
  strokePath(context, "rgba(240, 232, 214, 0.85)", 4);
  // The dash pattern stays on the context, so without this reset later strokes, such as the
  // board's frame at the next redraw, would be dashed.
  context.setLineDash([]);

  const { left, maxWidth, minPx } = NAME;
  let px = sub ? 32 : 42;
  // Shrinks in steps of 2 from 32 or 42 down to 20; a name still too wide there is left to
  // drawText's maxWidth.
  while (px > minPx && textWidth(context, name, fontSpec(700, px, FONT_DISPLAY)) > maxWidth) px -= 2;
  drawText(context, name, left, sub ? y - 12 : y + 2, {
    font: fontSpec(700, px, FONT_DISPLAY),
    color: CREAM,
    maxWidth,
  });
  if (sub)
    drawText(context, cutText(sub, 40), left, y + 22, {
      font: fontSpec(500, 19, FONT_MONO),
      color: gold(0.75),
    });
}

function paintBar(context: CanvasRenderingContext2D, { bar, signed, color }: ScoreLine, y: number): void {
  const { left, width, height } = BAR;
  const top = y - height / 2;
  context.fillStyle = gold(0.12);
  context.fillRect(left, top, width, height);
  // Null leaves the empty track, whereas 0 on a signed row still gets its centre mark.
  if (bar === null) return;
  if (!signed) {
    context.fillStyle = color;
    context.fillRect(left, top, width * clamp(bar, 0, 1), height);
    return;
  }
  const middle = left + width / 2;
  context.fillStyle = bar >= 0 ? "#4ADE80" : "#F87171";
  // A negative width makes fillRect grow leftwards: -0.4 gives -60 px, covering 540 to 600. The
  // centre mark comes after, so the bar can't hide it.
  context.fillRect(middle, top, (width / 2) * clamp(bar, -1, 1), height);
  context.fillStyle = "rgba(241, 230, 204, 0.6)";
  context.fillRect(middle - 1, y - 15, 2, 30);
}
