/*
 * Paints the sportsbook's two boards, the market list and the player's own bets, on a 2D canvas.
 * Both start with startBoard, which covers the whole canvas and returns a function from a row's
 * place to its rectangle; the header and rows go on top. All sizes follow from the width and
 * height passed in. Only the market board reports hit rectangles. No state is kept between calls
 * except what stays set on the context.
 */
import { roundRectPath } from "#ui/kit/canvas/shapes";
import { drawText, type TextLook } from "#ui/kit/canvas/text";
import { missingMark } from "#ui/kit/formatters";
import {
  BOARD_LOADING_NOTE,
  hoursLeft,
  type SportsbookRow,
  sideCents,
  sideLabel,
} from "../games/sportsbook/board";
import {
  americanOdds,
  closingText,
  ticketCentsText,
  updatedAgoText,
} from "../games/sportsbook/sportsbookTexts";
import {
  isOpenTicket,
  type SportsbookTicket,
  ticketPayout,
  ticketValueNow,
} from "../games/sportsbook/tickets";
import { formatChips } from "./chipTexts";
import { HUD_COLORS } from "./hudColors";
import type { HitRect, Rect } from "./hudLayout";
import { ellipsizeText, hudFont, monoFont, wrapDialogue } from "./hudText";

type Context = CanvasRenderingContext2D;

export interface MarketBoard {
  title: string;
  /** When the rows were read, in milliseconds since the epoch. */
  at: number | null;
  rows: readonly SportsbookRow[];
  /** The first row to show, and how many. */
  from: number;
  count: number;
  /** The index of the selected row. */
  sel?: number;
  /** From a row's index to how brightly it is lit, 0 to 1. */
  lit?: ReadonlyMap<number, number>;
  /** Whether the rows are returned as hit rectangles. */
  click?: boolean;
  note?: string | null;
}

const MARGIN = 6;
const HEADER_SHARE = 0.12;
/**
 * Clears the coloured bar at a row's left edge, which ends at x = 12.
 */
const TEXT_LEFT = 22;
/** The middles of a row's two lines, as shares of its height. */
const [FIRST_LINE, SECOND_LINE] = [0.36, 0.73];
/** Lettering is sized by a row's height, but by no less than this share of the width. */
const MIN_TEXT_UNIT = 0.083;
const MUTED = "#b4a9d6";
const [GREEN, RED, GREY] = ["#4ADE80", "#F87171", "#D1D5DB"];
const STRIPES = ["rgba(255, 255, 255, 0.055)", "rgba(255, 255, 255, 0.02)"] as const;
/**
 * Colours the bar of each ticket, and the result of a settled one.
 */
const STATUS_COLORS = { open: "#C4B5FD", won: GREEN, lost: RED, void: GREY };
const PRICE_BOXES = [
  { side: "yes", left: 0.62, color: GREEN, fill: "rgba(34, 197, 94, 0.14)" },
  { side: "no", left: 0.81, color: "#F9A8D4", fill: "rgba(236, 72, 153, 0.14)" },
] as const;

export function drawBoardHeader(
  context: Context,
  W: number,
  title: string,
  sub: string,
  color: string,
  height = 54,
): void {
  const strip = context.createLinearGradient(0, 0, W, 0);
  strip.addColorStop(0, color);
  strip.addColorStop(1, "#1e1b4b");
  context.fillStyle = strip;
  context.fillRect(0, 0, W, height);
  const middle = 0.53 * height;
  drawText(context, title, 18, middle, {
    font: hudFont(Math.round(0.52 * height), 800),
    color: HUD_COLORS.white,
  });
  drawText(context, sub, W - 18, middle, {
    font: monoFont(Math.round(0.32 * height), 500),
    color: "#ddd6fe",
    align: "right",
  });
}

export function drawMarketBoard(context: Context, W: number, H: number, board: MarketBoard): HitRect[] {
  const { rows, from, count } = board;
  // Has to come first, since it paints over the whole canvas.
  const rectOf = startBoard(context, W, H, count);
  drawMarketHeader(context, W, H, board);
  const shown = rows.slice(from, from + count);
  if (shown.length === 0) {
    // A page past the end of a filled list gets its own words; the board's note is for a list with
    // no rows.
    drawBoardNote(context, W, H, rows.length > 0 ? "no more markets" : (board.note ?? BOARD_LOADING_NOTE));
  }
  const hits = shown.map((row, place) => {
    // The index counts in the full list, the place only on this page: with from at 5, the third
    // row shown is index 7. Selection, light and hit id all go by the index.
    const [index, rect] = [from + place, rectOf(place)];
    const isSelected = index === board.sel;
    const lit = board.lit?.get(index) ?? 0;
    const fill = lit > 0 ? `rgba(251, 191, 36, ${0.1 + 0.3 * lit})` : stripeOf(place);
    // Selection wins over light: a selected row that is lit keeps the violet fill.
    fillRow(context, rect, isSelected ? "rgba(139, 92, 246, 0.36)" : fill, isSelected ? "#A78BFA" : null);
    drawMarket(context, row, closingText(hoursLeft(row, board.at)), rect, W);
    return { ...rect, id: `row:${index}`, enabled: true };
  });
  return board.click ? hits : [];
}

/** Why a board is empty, on as many lines as it takes: the end says what to do about it. */
export function drawBoardNote(context: Context, W: number, H: number, note: string): void {
  const size = Math.round(0.06 * H);
  const font = hudFont(size, 700);
  // Set before wrapping, because text is measured in the context's current font.
  context.font = font;
  const lines = wrapDialogue(context, note, W - 36);
  for (const [index, line] of lines.entries()) {
    // Spreads the lines evenly about 0.54 of the height. Three lines lie at −1.4, 0 and +1.4 times
    // the type size from it.
    const y = 0.54 * H + 1.4 * size * (index - (lines.length - 1) / 2);
    drawText(context, line, W / 2, y, { font, color: HUD_COLORS.cream, align: "center" });
  }
}

/** All that changes on a market board from second to second, as long as no row is lit. */
export function drawMarketHeader(
  context: Context,
  W: number,
  H: number,
  { title, at }: Pick<MarketBoard, "title" | "at">,
): void {
  drawBoardHeader(context, W, title, updatedAgoText(at), "#5b21b6", headerHeight(H));
}

/** `tickets` are in the order in which they were bought. */
export function drawYourBets(
  context: Context,
  W: number,
  H: number,
  tickets: readonly SportsbookTicket[],
  rows: readonly SportsbookRow[],
  most = 7,
): void {
  // Newest first. filter has made a new array, so reversing it leaves the caller's tickets in
  // order.
  const open = tickets.filter(isOpenTicket).reverse();
  const settled = tickets.filter((ticket) => !isOpenTicket(ticket)).reverse();
  const riding = open.reduce((sum, { stake }) => sum + stake, 0);
  const sub = open.length > 0 ? `${open.length} open · ${formatChips(riding)} chips riding` : "play chips";
  const rectOf = startBoard(context, W, H, most);
  drawBoardHeader(context, W, "YOUR BETS", sub, "#be185d", headerHeight(H));
  if (tickets.length === 0) {
    const hint = "sit at a betting window or the kiosk and place one";
    drawText(context, "No tickets yet", W / 2, H / 2, {
      font: hudFont(0.075 * H, 700),
      color: HUD_COLORS.cream,
      align: "center",
    });
    drawText(context, hint, W / 2, 0.6 * H, {
      font: monoFont(Math.min(0.04 * H, W / 34), 500),
      color: MUTED,
      align: "center",
    });
  }
  // Open tickets come first, so settled ones are the first to drop off a full board. With six open
  // and four settled, only the newest settled one is shown.
  for (const [place, ticket] of [...open, ...settled].slice(0, most).entries()) {
    const rect = rectOf(place);
    const [first, second] = [rect.y + FIRST_LINE * rect.h, rect.y + SECOND_LINE * rect.h];
    const [large, small] = [0.34 * rect.h, 0.25 * rect.h];
    fillRow(context, rect, stripeOf(place), STATUS_COLORS[ticket.status]);
    const pick = `${ticket.label} @ ${ticketCentsText(ticket.priceCents)}`;
    drawFitted(context, pick, TEXT_LEFT, first, 0.42 * W, {
      font: hudFont(large, 800),
      color: HUD_COLORS.white,
    });
    drawFitted(context, ticket.title, TEXT_LEFT, second, 0.56 * W, {
      font: monoFont(small, 500),
      color: MUTED,
    });
    const { result, resultColor, detail, detailColor } = standingOf(ticket, rows);
    drawText(context, result, W - 18, first, {
      font: hudFont(large, 800),
      color: resultColor,
      align: "right",
    });
    drawText(context, detail, W - 18, second, {
      font: monoFont(small, 500),
      color: detailColor,
      align: "right",
    });
  }
}

/** Paints the background. Returns where each of `count` rows lies. */
function startBoard(context: Context, W: number, H: number, count: number) {
  const header = headerHeight(H);
  context.fillStyle = "#0d0a1c";
  context.fillRect(0, 0, W, H);
  // Rows share the height by the count asked for, not by how many there are, so a short list
  // leaves space below. A height of 500 with 7 rows gives (500 − 60 − 12) / 7, about 61 each.
  const h = (H - header - 2 * MARGIN) / count;
  return (place: number): Rect => ({ x: MARGIN, y: header + MARGIN + place * h, w: W - 2 * MARGIN, h });
}

/**
 * Shared by the rows' layout and the header, so a header painted again on its own covers just its
 * strip.
 */
function headerHeight(H: number): number {
  return Math.round(HEADER_SHARE * H);
}

function drawMarket(context: Context, row: SportsbookRow, closing: string, { y, h }: Rect, W: number): void {
  // From the text's left edge to the first price box, less a gap of 12.
  const room = 0.62 * W - 34;
  // On a board 400 wide, lettering is sized as if rows were at least 33 high, even when they are
  // lower. The lines' positions still follow the real height.
  const unit = Math.max(h, MIN_TEXT_UNIT * W);
  const facts = `vol 24h ${volumeText(row.volume24hUsd)} · ${closing}`;
  drawFitted(context, row.title, TEXT_LEFT, y + FIRST_LINE * h, room, {
    font: hudFont(0.3 * unit, 700),
    color: HUD_COLORS.white,
  });
  drawText(context, facts, TEXT_LEFT, y + SECOND_LINE * h, { font: monoFont(0.2 * unit, 500), color: MUTED });
  // Each box is 0.18 of the width, so the first ends at 0.80, just before the second starts at
  // 0.81.
  for (const { side, left, color, fill } of PRICE_BOXES) {
    const width = 0.18 * W;
    const centre = left * W + width / 2;
    const cents = sideCents(row, side);
    // A side without a price gets a grey box and a faint mark in place of the odds.
    context.fillStyle = cents === null ? STRIPES[0] : fill;
    roundRectPath(context, left * W, y + 0.08 * h, width, 0.84 * h, 0.12 * h);
    context.fill();
    drawFitted(context, sideLabel(row, side), centre, y + 0.28 * h, width - 10, {
      font: monoFont(0.18 * unit),
      color: HUD_COLORS.cream,
      align: "center",
    });
    const price = cents === null ? missingMark : `${ticketCentsText(cents)} ${americanOdds(cents)}`;
    const priceColor = cents === null ? "rgba(255, 255, 255, 0.3)" : color;
    drawText(context, price, centre, y + 0.66 * h, {
      font: hudFont(0.3 * unit, 800),
      color: priceColor,
      align: "center",
    });
  }
}

/**
 * Words and colours for the right side of a ticket's row. A settled ticket tells what came of it;
 * an open one shows stake and possible payout, and below them its present worth.
 */
function standingOf(ticket: SportsbookTicket, rows: readonly SportsbookRow[]) {
  const { status, stake, paid, priceCents } = ticket;
  if (status !== "open") {
    const verb = { won: "paid", void: "refunded", lost: "lost" }[status];
    // A lost ticket names the stake that is gone, the others the chips that came back.
    const detail = `${verb} ${formatChips(status === "lost" ? stake : paid)}`;
    return { result: status.toUpperCase(), resultColor: STATUS_COLORS[status], detail, detailColor: MUTED };
  }
  const result = `${formatChips(stake)} → ${formatChips(ticketPayout(stake, priceCents))}`;
  const worth = ticketValueNow(ticket, rows);
  // With no present value to be had from the rows, the ticket just waits.
  if (!worth)
    return { result, resultColor: HUD_COLORS.gold, detail: "waiting on the result", detailColor: MUTED };
  const [arrow, detailColor] =
    worth.now > priceCents ? ["▲", GREEN] : worth.now < priceCents ? ["▼", RED] : ["=", GREY];
  const detail = `now ${ticketCentsText(worth.now)} ${arrow} · worth ~${formatChips(worth.value)}`;
  return { result, resultColor: HUD_COLORS.gold, detail, detailColor };
}

function volumeText(usd: number | null): string {
  if (usd === null) return missingMark;
  // 2,340,000 becomes $2.3M and 45,600 becomes $46K. Below 500 it reads $0K.
  return usd >= 1e6 ? `$${(usd / 1e6).toFixed(1)}M` : `$${Math.round(usd / 1000)}K`;
}

function stripeOf(place: number): string {
  return STRIPES[place % 2 === 0 ? 0 : 1];
}

function fillRow(context: Context, { x, y, w, h }: Rect, fill: string, barColor: string | null): void {
  context.fillStyle = fill;
  // One pixel is left free above and below, which makes a gap of two between rows.
  context.fillRect(x, y + 1, w, h - 2);
  if (!barColor) return;
  context.fillStyle = barColor;
  context.fillRect(x, y + 1, 6, h - 2);
}

function drawFitted(
  context: Context,
  text: string,
  x: number,
  y: number,
  width: number,
  look: TextLook,
): void {
  // ellipsizeText measures in the context's current font, so the font has to be set before the
  // text is cut to the width.
  context.font = look.font;
  drawText(context, ellipsizeText(context, text, width), x, y, look);
}
