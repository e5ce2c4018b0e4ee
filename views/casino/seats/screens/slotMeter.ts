/*
 * Paints the slot machine's meter: credits, bet and win across the top, a status line below them
 * and the paytable on the right. The state comes from the `SlotsGame`, but the win figure comes
 * from the `shownWin` callback, so the caller controls what is displayed. Blinking is worked out
 * from the time alone, and nothing on this screen can be clicked.
 */
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { MESSAGE_COLORS } from "../../games/session";
import { SLOT_PAYS, TWO_CHERRY_PAY } from "../../games/slots/reels";
import type { SlotsGame } from "../../games/slots/SlotsGame";
import { formatChips } from "../../hud/chipTexts";
import { HUD_COLORS } from "../../hud/hudColors";
import { hudFont, monoFont } from "../../hud/hudText";
import { paintSlotSymbol } from "../../textures/slotSymbols";
import type { ScreenContent } from "../parts/CanvasScreen";

type Context = CanvasRenderingContext2D;

const UNLIT_GREEN = "#14532d";
const READOUT = { labelY: 26, valueY: 60, size: 32, maxWidth: 94 };
const MIDDLE_X = 170;
const PAYTABLE = { x: 352, y: 20, rowPitch: 22.5, iconSize: 20, iconPitch: 22, rightX: 498 };
/**
 * One row for each symbol's three of a kind, then an extra row for two cherries.
 */
const PAY_ROWS = [
  ...Object.entries(SLOT_PAYS).map(([symbol, pays]) => ({ symbol, count: 3, pays })),
  { symbol: "cherry", count: 2, pays: TWO_CHERRY_PAY },
];

/** The credit meter and paytable of the machine at which the user sits. */
export function slotMeter(game: SlotsGame, shownWin: () => number): ScreenContent {
  // During a win it is lit for about 60% of each cycle of roughly half a second, and unlit for the
  // rest.
  const winColor = (time: number) =>
    game.win && Math.sin(12 * time) > -0.3 ? MESSAGE_COLORS.win : UNLIT_GREEN;
  const statusColor = (time: number) => {
    if (!game.win) return HUD_COLORS.cream;
    return Math.sin(10 * time) > 0 ? MESSAGE_COLORS.win : HUD_COLORS.gold;
  };
  return {
    // The colors are listed rather than the time, so blinking costs a repaint only when a color
    // flips.
    inputs: (time) => [game.chips, game.bet, game.spinning, shownWin(), winColor(time), statusColor(time)],
    // The layout is ignored: positions are fixed pixels, so the canvas must be large enough for
    // `PAYTABLE.rightX`.
    paint(context, _, time) {
      paintReadout(context, "CREDITS", game.chips, MIDDLE_X - 100, HUD_COLORS.gold);
      paintReadout(context, "BET", game.bet, MIDDLE_X, HUD_COLORS.amber);
      paintReadout(context, "WIN", shownWin(), MIDDLE_X + 100, winColor(time));
      drawText(context, statusText(game), MIDDLE_X, 114, {
        font: hudFont(25, 800),
        color: statusColor(time),
        align: "center",
      });
      drawText(context, "94% RETURN · PLAY CHIPS", MIDDLE_X, 154, {
        font: monoFont(14),
        color: HUD_COLORS.dimCream,
        align: "center",
      });
      paintPaytable(context);
      return [];
    },
  };
}

function statusText({ spinning, win, chips, bet }: SlotsGame): string {
  // Tested first, so a spin hides both a win and a lack of chips.
  if (spinning) return "GOOD LUCK";
  if (win) return `WINNER · ${formatChips(win.amount)}`;
  return chips < bet ? "SEE THE CASHIER" : "PULL OR PRESS SPIN";
}

function paintReadout(context: Context, label: string, chips: number, x: number, color: string): void {
  const text = formatChips(chips);
  const fullWidth = textWidth(context, text, hudFont(READOUT.size, 800));
  // Long figures shrink to fit and short ones never grow: a text 188 px wide is halved to size 16.
  const size = READOUT.size * Math.min(1, READOUT.maxWidth / fullWidth);
  drawText(context, label, x, READOUT.labelY, {
    font: monoFont(15),
    color: HUD_COLORS.dimCream,
    align: "center",
  });
  drawText(context, text, x, READOUT.valueY, { font: hudFont(size, 800), color, align: "center" });
}

function paintPaytable(context: Context): void {
  context.fillStyle = "#2a2140";
  // The panel starts 20 px left of the first icon's position and stops 4 px short of the canvas's
  // right edge.
  context.fillRect(PAYTABLE.x - 20, 4, context.canvas.width - PAYTABLE.x + 16, context.canvas.height - 8);
  for (const [row, { symbol, count, pays }] of PAY_ROWS.entries()) {
    const y = PAYTABLE.y + row * PAYTABLE.rowPitch;
    for (let icon = 0; icon < count; icon++) {
      // Restored after each icon, or the translations would add up.
      context.save();
      context.translate(PAYTABLE.x + icon * PAYTABLE.iconPitch, y);
      paintSlotSymbol(context, symbol, PAYTABLE.iconSize);
      context.restore();
    }
    drawText(context, `${pays}×`, PAYTABLE.rightX, y + 1, {
      font: hudFont(19, 700),
      color: HUD_COLORS.gold,
      align: "right",
    });
  }
}
