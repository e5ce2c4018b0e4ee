/*
 * Paints the wall's five lists: desks, the stream of calls, open positions, signals and settled
 * bets. Each picks and sorts its rows from the shared source, then paints a header whose returned
 * height is where the rows begin. Positions, signals and settled bets go through one list painter,
 * which handles the row layout and the empty note and calls back for each row's content. The desks
 * and the calls lay out their own rows.
 */
import { seatLabel } from "#model/agents/seats/seatRecord";
import { isHeldPosition, isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { isMissing, isPositive, missingMark } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import { type ListStatus, loadingList } from "#ui/shell/store/appStoreValue";
import { signedUsd } from "../../kit/hud/hudFormatters";
import { pnlText } from "../../kit/session/settledMoney";
import type { StreamedCall } from "../rules/DeskBook";
import type { Approval, WallSource } from "../rules/Office";
import { parseTimeMs } from "../rules/parseTimeMs";
import {
  display,
  GROUP_COLORS,
  MODE_COLORS,
  MONITOR_COLORS,
  mono,
  PILL_COLORS,
  paintEmptyNote,
  paintFreshRow,
  paintMeasuredText,
  paintMonitorHeader,
  paintPill,
  paintRect,
  paintRowStripe,
  paintText,
  rowsThatFit,
  type Screen,
  signColor,
} from "./monitorKit";
import { ageText, agoText, centsFigure, deskCallText, joinKnown, OUTCOME_STYLES } from "./monitorTexts";

const { text, body, soft, muted, good, bad } = MONITOR_COLORS;
const align = "right";
const STREAM_LENGTH = 24;
const DECISION_TEXTS = { approved: "✅ approved", rejected: "✖ rejected", waiting: "🛎 needs you" };

export function paintWallAgents(screen: Screen, { book }: WallSource): void {
  const { w, h, now } = screen;
  // Sorts a copy, so the book's own list keeps its order. A desk that has never called counts as
  // time 0 and goes to the end.
  const desks = [...book.list()].sort((a, b) => (b.lastAt ?? 0) - (a.lastAt ?? 0));
  const top = paintMonitorHeader(screen, "YOUR AGENTS", formatCount(desks.length, "desk"), "#FBBF24");
  if (desks.length === 0)
    paintEmptyNote(screen, top, "No agents set up yet", "add one on the AI Agents page");

  // All desks are shown, so rows shrink instead of being cut off. With h = 512 and top = 60, eight
  // desks get 442 / 8 = 55.25 each; three would get 110.5 and are held at 62.
  const height = Math.min(62, (h - top - 10) / Math.max(4, desks.length));
  // Sizes follow the row's height, so that text still fits when many desks make the rows low.
  const figure = { font: mono(600, 0.3 * height), align } as const;
  for (const [index, { who, mode, ok, refused, lastAt }] of desks.entries()) {
    const rowTop = top + 6 + index * height;
    const y = rowTop + height / 2;
    paintRowStripe(screen, index, rowTop, height);
    paintRect(screen, 0, rowTop + 6, 5, height - 12, who.color);
    paintText(screen, seatLabel(who), 20, y, {
      font: display(700, 0.38 * height),
      color: text,
      maxWidth: 0.36 * w,
    });
    paintPill(screen, mode.toUpperCase(), 0.4 * w, y, { color: MODE_COLORS[mode], size: 0.24 * height });
    paintText(screen, `${ok} ok`, 0.66 * w, y, { ...figure, color: good });
    paintText(screen, `${refused} refused`, 0.82 * w, y, { ...figure, color: refused > 0 ? bad : muted });
    paintText(screen, agoText(lastAt, now), w - 16, y, { ...figure, color: muted });
  }
}

export function paintWallCalls(screen: Screen, { latest, book, approvals }: WallSource): void {
  const calls = book.stream(STREAM_LENGTH);
  // An account must have been read too: calls already in the book don't by themselves make the
  // wall live.
  const isLive = calls.length > 0 && Boolean(latest?.account);
  // Merges calls and approvals into one timeline, newest first. Both carry their time in `at`.
  const items = [...calls, ...approvals].sort((a, b) => b.at - a.at);
  const top = paintMonitorHeader(screen, "EVERY AGENT CALL", isLive ? "live" : "waiting", "#38BDF8");
  if (items.length === 0) {
    paintEmptyNote(
      screen,
      top,
      "Quiet floor — no agent has called yet",
      "calls appear here from every desk at once",
    );
  }

  const height = 40;
  // The cut comes after the sort, so the oldest entries are the ones dropped when space runs out.
  for (const [index, item] of items.slice(0, rowsThatFit(screen.h, top + 6, height)).entries()) {
    const rowTop = top + 6 + index * height;
    const y = rowTop + height / 2;
    paintFreshRow(screen, item.at, rowTop, height, 0.2);
    paintText(screen, ageText(item.at, screen.now), 58, y, { font: mono(500, 16), color: muted, align });
    // The `desk` field is what tells a call from an approval, so an approval must not get a field
    // of that name.
    if ("desk" in item) paintCall(screen, item, y);
    else paintApproval(screen, item, y);
  }
}

export function paintWallPositions(screen: Screen, { latest }: WallSource): void {
  const { w, now } = screen;
  // Stands in until there is a snapshot, so that the status can be read below without further
  // checks.
  const status = latest?.positionsStatus ?? loadingList;
  // `filter` makes a new array, which keeps the sort from reordering the snapshot. The largest
  // stakes come first, and an unknown cost counts as 0.
  const positions = (latest?.positions ?? [])
    .filter(isHeldPosition)
    .sort((a, b) => (b.costUsd ?? 0) - (a.costUsd ?? 0));
  // A part that isn't known yet is handed over as false instead of as text.
  const note = joinKnown(
    status.isLoaded && `${positions.length} open`,
    status.asOf !== null && `updated ${agoText(status.asOf, now)}`,
  );
  const top = paintMonitorHeader(screen, "OPEN POSITIONS · BOT", note, "#A78BFA");
  const list = { top, height: 52, status, emptyNote: "No open bot positions" };
  paintList(screen, positions, list, (position, y) => {
    const { direction, avgFillPriceCents, markPriceCents, livePnlUsd } = position;
    const prices = `${centsFigure(avgFillPriceCents)} → ${centsFigure(markPriceCents)}`;
    paintPill(screen, direction.toUpperCase(), 18, y, {
      color: PILL_COLORS[direction === "yes" ? "win" : "loss"],
      size: 16,
    });
    paintText(screen, positionTitle(position), 86, y, {
      font: display(600, 22),
      color: text,
      maxWidth: w - 420,
    });
    paintText(screen, prices, w - 150, y, { font: mono(600, 19), color: soft, align });
    paintText(screen, signedUsd(livePnlUsd, true), w - 18, y, {
      font: display(700, 22),
      color: signColor(livePnlUsd),
      align,
    });
  });
}

export function paintWallSignals(screen: Screen, { latest }: WallSource): void {
  const { w, now } = screen;
  const signals = newestFirst(latest?.signals ?? [], ({ createdAt }) => parseTimeMs(createdAt));
  const tracked = latest?.scannerStats?.marketsTracked;
  const top = paintMonitorHeader(
    screen,
    "SIGNALS",
    isMissing(tracked) ? "" : `${tracked} markets tracked`,
    "#EC4899",
  );
  const list = { top, height: 48, status: latest?.signalsStatus, emptyNote: "No signals yet" };
  paintList(screen, signals, list, (signal, y) => {
    const { source, title, ticker, direction, priceCents, dollarValue, traded, createdAt } = signal;
    // The last three characters are cut off, not rounded: "$250.75" becomes "$250".
    const bet = joinKnown(
      `${direction.toUpperCase()} ${centsFigure(priceCents)}`,
      isPositive(dollarValue) && signedUsd(dollarValue).slice(0, -".00".length),
    );
    // A signal that was traded shows what became of it, the others show their age.
    const status = traded
      ? tradeStatus(signal, latest?.positions ?? [])
      : { label: agoText(parseTimeMs(createdAt) || null, now), color: muted };
    paintText(screen, source.toUpperCase().slice(0, 6), 16, y, {
      font: mono(700, 17),
      color: source === "whale" ? "#C084FC" : "#F472B6",
    });
    // Painted before the title to learn its width. On a width of 1000, a bet 170 wide starts at
    // 680 and the title must end by 640; the minimum of 200 keeps that limit the same for all
    // short bets.
    const betWidth = paintMeasuredText(screen, bet, w - 150, y, { font: mono(600, 18), color: body, align });
    paintText(screen, title || ticker, 110, y, {
      font: display(500, 21),
      color: text,
      maxWidth: w - 270 - Math.max(200, betWidth),
    });
    paintText(screen, status.label, w - 16, y, { font: display(700, 17), color: status.color, align });
  });
}

export function paintWallSettled(screen: Screen, { latest }: WallSource): void {
  const { w } = screen;
  // A position can be resolved while its result is still missing. It is left out here, since the
  // row below would show it as a loss.
  const decided = (latest?.positions ?? []).filter(
    ({ resolved, outcomeCorrect }) => resolved && !isMissing(outcomeCorrect),
  );
  const settled = newestFirst(decided, ({ resolvedAt }) => parseTimeMs(resolvedAt));
  // The empty object lets both counts come out undefined when there is no account, and the note is
  // then left blank.
  const { todayWins, todayLosses } = latest?.account ?? {};
  const note = isMissing(todayWins) || isMissing(todayLosses) ? "" : `today ${todayWins}W / ${todayLosses}L`;
  const top = paintMonitorHeader(screen, "SETTLED · BOT", note, "#34D399");
  const list = { top, height: 48, status: latest?.positionsStatus, emptyNote: "Nothing settled yet" };
  paintList(screen, settled, list, (position, y) => {
    const isWin = position.outcomeCorrect === 1;
    paintText(screen, isWin ? "WIN" : "LOSS", 16, y, { font: display(800, 20), color: isWin ? good : bad });
    // Measured first for the same reason as the bet on a signal's row, here with a minimum of 140.
    const pnlWidth = paintMeasuredText(screen, pnlText(position), w - 16, y, {
      font: display(700, 22),
      color: signColor(position.pnlUsd),
      align,
    });
    paintText(screen, positionTitle(position), 90, y, {
      font: display(500, 21),
      color: text,
      maxWidth: w - 120 - Math.max(140, pnlWidth),
    });
  });
}

function tradeStatus({ id, source }: SignalRecord, positions: readonly BotPosition[]) {
  // The id must match together with the source, so that a position from another source with an
  // equal id isn't taken for this signal's. Without such a paper position the signal reads
  // "TRADED".
  const isSimulated = positions.some(
    (position) => isPaperPosition(position) && position.signalId === id && position.signalSource === source,
  );
  return isSimulated ? { label: "PAPER", color: MODE_COLORS.paper } : { label: "TRADED", color: good };
}

/** What was found in the user's wallet is not the bot's doing. */
function positionTitle({ signalSource, title, ticker }: BotPosition): string {
  return joinKnown(signalSource === "external" && "EXTERNAL", title || ticker);
}

interface ListOptions {
  top: number;
  height: number;
  /** Only a list that has been read is known to be empty. */
  status: Maybe<ListStatus>;
  emptyNote: string;
}

/** `paintRow` gets the middle of each row that fits. */
function paintList<Item>(
  screen: Screen,
  items: readonly Item[],
  { top, height, status, emptyNote }: ListOptions,
  paintRow: (item: Item, y: number) => void,
): void {
  // No return is needed after the note, as the loop has nothing to paint for an empty list.
  if (items.length === 0) paintEmptyNote(screen, top, status?.isLoaded ? emptyNote : missingMark);
  for (const [index, item] of items.slice(0, rowsThatFit(screen.h, top + 8, height)).entries()) {
    // With top = 60 and rows 48 high, the third row starts at 164 and `paintRow` gets 188.
    const rowTop = top + 8 + index * height;
    // Comes before the row's content, which would otherwise be painted over.
    paintRowStripe(screen, index, rowTop, height);
    paintRow(item, rowTop + height / 2);
  }
}

function paintCall(screen: Screen, call: StreamedCall, y: number): void {
  const { w } = screen;
  const { who } = call.desk;
  const { mark, color, textColor } = OUTCOME_STYLES[call.outcome];
  // `trim` removes the space that is left in front of the name when a seat has no emoji. The
  // columns are fixed: the name ends by 260, the tool by 470 and the text by w − 40, which leaves
  // the right edge to the mark.
  paintText(screen, `${who.emoji ?? ""} ${who.name}`.trim(), 70, y, {
    font: display(700, 18),
    color: who.color,
    maxWidth: 190,
  });
  paintText(screen, call.tool || "call", 270, y, {
    font: mono(700, 17),
    color: GROUP_COLORS[call.group],
    maxWidth: 200,
  });
  paintText(screen, deskCallText(call), 480, y, {
    font: display(500, 18),
    color: textColor,
    maxWidth: w - 520,
  });
  paintText(screen, mark, w - 20, y, { font: display(700, 19), color, align: "center" });
}

function paintApproval(screen: Screen, approval: Approval, y: number): void {
  // An approval without a decision is still waiting for the user. It has no tool or mark, so its
  // text may take the whole row.
  paintText(screen, `${DECISION_TEXTS[approval.decision ?? "waiting"]} · ${approval.text}`, 70, y, {
    font: display(700, 18),
    color: approval.mode === "live" ? "#FCA5A5" : "#FDE68A",
    maxWidth: screen.w - 90,
  });
}

/** Parses each time once: the ledger may hold thousands of rows. */
function newestFirst<Item>(items: readonly Item[], timeOf: (item: Item) => number): Item[] {
  // Pairing each item with its time keeps `timeOf` out of the comparisons, which far outnumber the
  // items in a long list. The pairs are a new array, so `items` keeps its order. `timeOf` must not
  // return NaN, which can't be ordered against other times.
  return items
    .map((item) => ({ item, at: timeOf(item) }))
    .sort((a, b) => b.at - a.at)
    .map(({ item }) => item);
}
