/*
 * Lists a desk's latest calls under a header that counts them. The space below the header is
 * divided into equal rows, and each row shows a call's age, tool, text and outcome mark in fixed
 * columns. A desk without calls gets a note in place of the list. The desk's calls are taken from
 * the front, so they must come newest first.
 */
import { seatLabel } from "#model/agents/seats/seatRecord";
import { type AgentDesk, type DeskCall, totalOf } from "../rules/agentDesk";
import {
  display,
  GROUP_COLORS,
  MONITOR_COLORS,
  mono,
  paintEmptyNote,
  paintFreshRow,
  paintMonitorHeader,
  paintRowStripe,
  paintText,
  type Screen,
} from "./monitorKit";
import { ageText, deskCallText, OUTCOME_STYLES } from "./monitorTexts";

const MIN_ROW_HEIGHT = 34;
const TOOL_X = 70;

export function paintCallsMonitor(screen: Screen, desk: AgentDesk): void {
  const folded = desk.suppressed > 0 ? ` (+${desk.suppressed})` : "";
  const top = paintMonitorHeader(
    screen,
    seatLabel(desk.who),
    `TOOL CALLS · ${totalOf(desk)}${folded}`,
    desk.who.color,
  );
  if (desk.calls.length === 0) {
    // A client that has connected but called nothing gets its own wording.
    const title =
      desk.connectAt === null ? "No tool calls yet this session" : "Connected — no tool calls yet";
    paintEmptyNote(screen, top, title, "every call lands here the moment it is made");
    return;
  }

  const listHeight = screen.h - top - 8;
  // Rows are stretched to fill the list: 372 px hold ten rows of 37.2 px. A very low screen still
  // gets four, which are then lower than MIN_ROW_HEIGHT.
  const rows = Math.max(4, Math.floor(listHeight / MIN_ROW_HEIGHT));
  const rowHeight = listHeight / rows;
  for (const [index, call] of desk.calls.slice(0, rows).entries()) {
    const rowTop = top + 4 + index * rowHeight;
    // The stripe is painted only where the highlight wasn't, so the two don't overlap.
    if (!paintFreshRow(screen, call.at, rowTop, rowHeight, 0.22))
      paintRowStripe(screen, index, rowTop, rowHeight);
    paintCall(screen, call, rowTop + rowHeight / 2 + 1, rowHeight / 2);
  }
}

function paintCall(screen: Screen, call: DeskCall, y: number, size: number): void {
  const { w, now } = screen;
  const { mark, color, textColor } = OUTCOME_STYLES[call.outcome];
  // The tool's name may take 0.27 of the width, so 0.01 stays free before the text.
  const textX = TOOL_X + 0.28 * w;
  paintText(screen, ageText(call.at, now), 58, y, {
    font: mono(500, 0.9 * size),
    color: MONITOR_COLORS.muted,
    align: "right",
  });
  paintText(screen, call.tool || "call", TOOL_X, y, {
    font: mono(700, size),
    color: GROUP_COLORS[call.group],
    maxWidth: 0.27 * w,
  });
  paintText(screen, deskCallText(call), textX, y, {
    font: display(500, 0.92 * size),
    color: textColor,
    maxWidth: w - textX - 44,
  });
  paintText(screen, mark, w - 22, y, { font: display(700, size), color, align: "center" });
}
