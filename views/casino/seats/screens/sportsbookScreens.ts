/*
 * Turns one sportsbook desk into three canvas screens: the market list, the bet slip and the
 * tickets. For each screen, `inputs` lists the values its picture depends on, and `paint` draws it
 * and returns the areas that take a click. The painters only read the desk; a click leaves here as
 * the id of a hit area, such as "place" or "less". On the slip a single `hits` array is handed
 * from helper to helper, so each one adds its own buttons to it.
 */
import type { ContractSide } from "#model/engine/terminalMarkets";
import { clamp } from "#model/values/clamp";
import { drawText } from "#ui/kit/canvas/text";
import { MESSAGE_COLORS } from "../../games/session";
import {
  BOARD_LOADING_NOTE,
  hoursLeft,
  SPORTSBOOK_PAGE_ROWS,
  type SportsbookRow,
  sideCents,
  sideLabel,
} from "../../games/sportsbook/board";
import type { SportsbookDesk } from "../../games/sportsbook/SportsbookDesk";
import {
  americanOdds,
  closingText,
  ticketCentsText,
  updatedAgoText,
} from "../../games/sportsbook/sportsbookTexts";
import { countOpenTickets, ticketPayout } from "../../games/sportsbook/tickets";
import { drawBoardHeader, drawBoardNote, drawMarketBoard, drawYourBets } from "../../hud/boardPainters";
import { formatChips } from "../../hud/chipTexts";
import { HUD_COLORS } from "../../hud/hudColors";
import type { HitRect, HudLayout } from "../../hud/hudLayout";
import { ellipsizeText, hudFont, monoFont, wrapDialogue } from "../../hud/hudText";
import { drawButton } from "../../hud/screenPainters";
import type { ScreenContent } from "../parts/CanvasScreen";
import { messageInput, paintMessage } from "./messageBanner";

type Context = CanvasRenderingContext2D;

/**
 * Share of the canvas height taken by the header. The slip's header and the height of the list's
 * page buttons both come from it.
 */
const HEADER_SHARE = 0.12;
const MARGIN = 32;
const BUTTON_SCALE = { u: 2.8 };
const PAGE_BUTTON_SCALE = { u: 2 };
/**
 * In pixels: a pitch of 78 with a width of 70 leaves a gap of 8 between the buttons. The inset is
 * kept both above and below them.
 */
const PAGE_BUTTON = { width: 70, pitch: 78, inset: 12 };
/** From the top of the slip. */
const SLIP_Y = { title: 118, titlePitch: 46, closes: 210, sides: 242, stake: 366, banner: 463, place: 520 };
/**
 * The order sets the place on the slip: the first side goes left, the second right.
 */
const SLIP_SIDES: readonly { id: string; side: ContractSide; color: string }[] = [
  { id: "sideA", side: "yes", color: "#4ADE80" },
  { id: "sideB", side: "no", color: "#F472B6" },
];

/** The market list, the bet slip and the user's tickets. */
export function sportsbookScreens(desk: SportsbookDesk): ScreenContent[] {
  return [
    {
      // The age goes in as its wording, not as a timestamp, so the list is painted again when the
      // text changes even if the board is still the same.
      inputs: () => [desk.board, desk.sel, updatedAgoText(desk.board.at)],
      paint: (context, layout) => paintList(context, layout, desk),
    },
    {
      // A value that the slip shows must make a difference here, or the old picture stays up after
      // it changes.
      inputs: () => [
        desk.board,
        desk.sel,
        desk.side,
        desk.stake,
        desk.chips,
        desk.isClosed,
        messageInput(desk.msg),
      ],
      paint: (context, layout) => paintSlip(context, layout, desk),
    },
    {
      // A new ticket changes the length and a settled one the number of open tickets, so the array
      // itself need not be compared.
      inputs: () => [desk.board, desk.tickets.length, countOpenTickets(desk.tickets)],
      paint(context, { W, H }) {
        drawYourBets(context, W, H, desk.tickets, desk.board.rows);
        return [];
      },
    },
  ];
}

function paintList(context: Context, { W, H }: HudLayout, { board, sel }: SportsbookDesk): HitRect[] {
  const [total, count] = [board.rows.length, SPORTSBOOK_PAGE_ROWS];
  // Keeps the selection near the middle of the page without running past either end. With 11
  // markets and 9 to a page, row 0 gives clamp(-4, 0, 2) = 0 and row 10 gives clamp(6, 0, 2) = 2,
  // titled "3–11 of 11". The inner maximum keeps the upper bound at 0 when the list is shorter
  // than a page.
  const from = clamp(sel - Math.floor(count / 2), 0, Math.max(0, total - count));
  const title = total > 0 ? `MARKETS ${from + 1}–${Math.min(total, from + count)} of ${total}` : "MARKETS";
  const hits = drawMarketBoard(context, W, H, { ...board, title, from, count, sel, click: true });
  if (total <= count) return hits;

  const { width, pitch, inset } = PAGE_BUTTON;
  const buttons = [
    { id: "up", label: "▲", enabled: from > 0 },
    { id: "down", label: "▼", enabled: from + count < total },
  ];
  // The buttons join the rows' hit areas in the same array, so one list serves the whole screen.
  for (const [place, button] of buttons.entries()) {
    const x = 0.48 * W + place * pitch;
    const h = HEADER_SHARE * H - 2 * inset;
    drawButton(context, PAGE_BUTTON_SCALE, hits, { ...button, x, y: inset, w: width, h, small: true });
  }
  return hits;
}

function paintSlip(context: Context, { W, H }: HudLayout, desk: SportsbookDesk): HitRect[] {
  const { row } = desk;
  const headerHeight = Math.round(HEADER_SHARE * H);
  drawBoardHeader(context, W, "BET SLIP", "", "#6d28d9", headerHeight);
  // Drawn before the check for a row, so the balance is in sight even when there is no market to
  // bet on.
  const chips = `${formatChips(desk.chips)} chips`;
  drawText(context, chips, W - 18, 0.53 * headerHeight, {
    font: hudFont(34, 700),
    color: HUD_COLORS.gold,
    align: "right",
  });
  const width = W - 2 * MARGIN;
  // Without a selected market the slip shows the board's own reason, or the loading note if it has
  // none, and nothing on it can be clicked.
  if (!row) {
    drawBoardNote(context, W, H, desk.board.note ?? BOARD_LOADING_NOTE);
    return [];
  }

  const hits: HitRect[] = [];
  // A closed market says so whatever the hours left come to. The hours are counted from the
  // board's own time.
  const closing = desk.isClosed ? "closed" : closingText(hoursLeft(row, desk.board.at));
  const source = desk.board.isPractice ? "simulated practice price" : "Polymarket's live price";
  paintMarket(context, width, row, `${closing} · ${source}`);
  paintSides(context, width, row, desk.side, hits);
  paintStake(context, width, row, desk, hits);
  // A ticket needs an open market, a price for the chosen side and enough chips. A balance equal
  // to the stake is enough.
  const enabled = !desk.isClosed && sideCents(row, desk.side) !== null && desk.chips >= desk.stake;
  drawButton(context, BUTTON_SCALE, hits, {
    id: "place",
    label: "PLACE TICKET",
    x: MARGIN,
    y: SLIP_Y.place,
    w: width,
    h: 96,
    enabled,
    hot: enabled,
    key: "Enter",
  });
  paintMessage(context, 1.4, { x: MARGIN, y: SLIP_Y.banner, w: width }, desk.msg);
  return hits;
}

function paintMarket(context: Context, width: number, row: SportsbookRow, note: string): void {
  const font = hudFont(40, 700);
  // Text is measured in the context's current font, so it has to be set before the title is
  // wrapped and shortened.
  context.font = font;
  // The title gets two lines at most: everything after the first wrapped line is joined into the
  // second and cut with an ellipsis if too wide. A short title leaves the second line empty, and
  // an empty one leaves both empty.
  const [first = "", ...rest] = wrapDialogue(context, row.title, width);
  for (const [index, line] of [first, rest.join(" ")].entries()) {
    const y = SLIP_Y.title + index * SLIP_Y.titlePitch;
    drawText(context, ellipsizeText(context, line, width), MARGIN, y, { font, color: HUD_COLORS.white });
  }
  drawText(context, note, MARGIN, SLIP_Y.closes, { font: monoFont(26), color: HUD_COLORS.dimCream });
}

function paintSides(
  context: Context,
  width: number,
  row: SportsbookRow,
  chosen: ContractSide,
  hits: HitRect[],
): void {
  // The gap between the buttons equals the outer margin. On a canvas 1024 wide, `width` is 960 and
  // each button 464, placed at 32 and 528, so the right one ends at 992, a margin from the edge.
  const buttonWidth = (width - MARGIN) / 2;
  for (const [place, { id, side, color }] of SLIP_SIDES.entries()) {
    // A side may have no price. Its button then says so and is disabled, while the other side
    // stays usable.
    const cents = sideCents(row, side);
    const key = cents === null ? "no price" : `${ticketCentsText(cents)} · ${americanOdds(cents)}`;
    // 15 × 2.8 gives 42 px, the size at which the label is measured before it is cut to fit.
    context.font = hudFont(15 * BUTTON_SCALE.u, 700);
    const label = ellipsizeText(context, sideLabel(row, side), buttonWidth - MARGIN);
    drawButton(context, BUTTON_SCALE, hits, {
      id,
      label,
      x: MARGIN + place * (buttonWidth + MARGIN),
      y: SLIP_Y.sides,
      w: buttonWidth,
      h: 104,
      color,
      key,
      hot: side === chosen,
      enabled: cents !== null,
    });
  }
}

function paintStake(
  context: Context,
  width: number,
  row: SportsbookRow,
  desk: SportsbookDesk,
  hits: HitRect[],
): void {
  const stepper = { y: SLIP_Y.stake, w: 80, h: 80 };
  const middle = stepper.y + stepper.h / 2;
  drawText(context, "STAKE", MARGIN, middle, { font: monoFont(28), color: HUD_COLORS.dimCream });
  // The minus button spans 150 to 230 and the plus button 400 to 480, so the stake centred at 315
  // sits halfway between them. Move all three together.
  drawButton(context, BUTTON_SCALE, hits, { ...stepper, id: "less", label: "−", x: 150 });
  drawText(context, formatChips(desk.stake), 315, middle, {
    font: hudFont(52, 800),
    color: HUD_COLORS.gold,
    align: "center",
  });
  drawButton(context, BUTTON_SCALE, hits, { ...stepper, id: "more", label: "+", x: 400 });

  const cents = sideCents(row, desk.side);
  // The stake can still be changed without a price; only the payout lines are left out.
  if (cents === null) return;
  const right = MARGIN + width;
  const returns = `returns ${formatChips(ticketPayout(desk.stake, cents))}`;
  drawText(context, returns, right, middle - 16, {
    font: hudFont(42, 800),
    color: MESSAGE_COLORS.win,
    align: "right",
  });
  const font = monoFont(26);
  // Set before measuring, so that the 340 px limit applies to the font the line is drawn in.
  context.font = font;
  const label = ellipsizeText(context, sideLabel(row, desk.side), 340);
  drawText(context, `if ${label} wins`, right, middle + 26, {
    font,
    color: HUD_COLORS.dimCream,
    align: "right",
  });
}
