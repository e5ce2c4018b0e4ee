/*
 * Paints a desk's status from top to bottom: who sits there, the counts of its calls, its orders
 * and the rules it works under. The upper parts stand at fixed fractions of the height. From the
 * orders on, each part returns the y at which the next one goes, so the rules move up when there
 * are few orders.
 */
import { missingMark } from "#ui/kit/formatters";
import { refusalReason } from "../../kit/beats/activityTexts";
import { signedUsd } from "../../kit/hud/hudFormatters";
import type { AgentDesk, DeskCall } from "../rules/agentDesk";
import {
  display,
  MODE_COLORS,
  MONITOR_COLORS,
  mono,
  paintGradient,
  paintMeasuredText,
  paintPill,
  paintRect,
  paintText,
  type Screen,
} from "./monitorKit";
import { ageText, agoText, clientText, joinKnown, OUTCOME_STYLES } from "./monitorTexts";

const MARGIN = 12;
const ORDERS_SHOWN = 4;
/**
 * Each `outcome` is used both as the desk's field that holds the count and as the key of its
 * colour.
 */
const COUNTS = [
  { label: "OK", outcome: "ok" },
  { label: "REFUSED", outcome: "refused" },
  { label: "ERRORS", outcome: "error" },
] as const;
const { text, body, soft, muted } = MONITOR_COLORS;
const align = "center";

/** The one upright screen of a desk. */
export function paintStatusMonitor(screen: Screen, desk: AgentDesk): void {
  const { h } = screen;
  paintIdentity(screen, desk);
  paintCounts(screen, desk, 0.35 * h);
  // The title is an argument, so it is painted first and hands its y to the orders. With h = 1000
  // and two orders: title at 480, orders from 525 to 609, the next title at 621 and the rules from
  // 666.
  const ordersEnd = paintOrders(screen, desk, paintSectionTitle(screen, desk, "ORDERS", 0.48 * h));
  paintRules(screen, desk, paintSectionTitle(screen, desk, "RULES", ordersEnd + 0.012 * h));
}

function paintIdentity(screen: Screen, desk: AgentDesk): void {
  const { w, h } = screen;
  const { who, mode } = desk;
  // The two digits added are the alpha in hex, so a seat's colour must be written as # and six hex
  // digits.
  paintGradient(screen, `${who.color}55`, `${who.color}00`, 0.32 * h);
  paintRect(screen, 0, 0, w, 5, who.color);
  paintText(screen, who.emoji ?? "🤖", w / 2, 0.09 * h, {
    font: display(400, 0.1 * h),
    color: "#ffffff",
    align,
  });
  paintText(screen, who.name, w / 2, 0.175 * h, {
    font: display(800, 0.05 * h),
    color: "#ffffff",
    align,
    maxWidth: w - 24,
  });
  paintPill(screen, mode.toUpperCase(), w / 2, 0.235 * h, {
    color: MODE_COLORS[mode],
    size: 0.026 * h,
    align,
  });
  paintText(screen, clientText(desk) || "no client has connected yet", w / 2, 0.285 * h, {
    font: mono(500, 0.024 * h),
    color: soft,
    align,
    maxWidth: w - 20,
  });
}

function paintCounts(screen: Screen, desk: AgentDesk, y: number): void {
  const { w, h, now } = screen;
  for (const [index, { label, outcome }] of COUNTS.entries()) {
    // The middle of each of three equal columns: 60, 160 and 260 on a width of 320.
    const x = 10 + ((index + 0.5) * (w - 20)) / COUNTS.length;
    paintText(screen, String(desk[outcome]), x, y, {
      font: display(800, 0.045 * h),
      color: OUTCOME_STYLES[outcome].color,
      align,
    });
    paintText(screen, label, x, y + 0.035 * h, { font: mono(600, 0.018 * h), color: muted, align });
  }
  paintText(screen, `last call ${agoText(desk.lastAt, now)}`, w / 2, y + 0.075 * h, {
    font: mono(500, 0.021 * h),
    color: muted,
    align,
  });
}

/** Returns where the next line goes, like `paintOrders`. */
function paintSectionTitle(screen: Screen, { who }: AgentDesk, title: string, y: number): number {
  const { w, h } = screen;
  paintText(screen, title, MARGIN, y, { font: mono(700, 0.022 * h), color: who.color });
  paintRect(screen, MARGIN, y + 0.017 * h, w - 2 * MARGIN, 1, "rgba(255,255,255,0.08)");
  return y + 0.045 * h;
}

function paintOrders(screen: Screen, { orders }: AgentDesk, y: number): number {
  const { h } = screen;
  if (orders.length === 0) {
    paintText(screen, "none this session", MARGIN, y, { font: display(500, 0.022 * h), color: muted });
    return y + 0.045 * h;
  }
  const shown = orders.slice(0, ORDERS_SHOWN);
  for (const [index, order] of shown.entries()) paintOrder(screen, order, y + 0.042 * h * index);
  // Counts the rows painted, not all orders, so that no gap is left below a short list.
  return y + 0.042 * h * shown.length;
}

function paintOrder(screen: Screen, { outcome, tool, mode, reason, summary, at }: DeskCall, y: number): void {
  const { w, h, now } = screen;
  const { mark, color } = OUTCOME_STYLES[outcome];
  // A preview is named as such whatever its mode; the colour still follows the mode.
  const kind = tool === "preview_order" ? "PREVIEW" : (mode?.toUpperCase() ?? missingMark);
  paintText(screen, mark, MARGIN, y, { font: display(700, 0.022 * h), color });
  paintText(screen, kind, 36, y, {
    font: mono(700, 0.019 * h),
    color: mode === "live" ? "#FCA5A5" : "#93C5FD",
  });
  // Painted before the summary, which may only take what the age leaves free: it starts at 100 and
  // ends at least 4 pixels before the age.
  const ageWidth = paintMeasuredText(screen, ageText(at, now), w - MARGIN, y, {
    font: mono(500, 0.018 * h),
    color: muted,
    align: "right",
  });
  // A refused order shows why it was refused in place of its summary.
  paintText(screen, outcome === "refused" ? refusalReason(reason) : (summary ?? ""), 100, y, {
    font: display(500, 0.021 * h),
    color: body,
    maxWidth: w - 116 - ageWidth,
  });
}

function paintRules(screen: Screen, { caps, rules }: AgentDesk, y: number): void {
  const { w, h } = screen;
  const maxWidth = w - 2 * MARGIN;
  // A cap of zero or less means that there is no cap, so it is put in words and not as "$0".
  const capsLine = joinKnown(
    caps.maxOrderUsd > 0 ? `≤ ${capText(caps.maxOrderUsd)}/order` : "no order cap",
    caps.dailySpendUsd > 0 ? `${capText(caps.dailySpendUsd)}/day` : "no daily cap",
    `edge ≥ ${caps.minEdgeCents}¢`,
  );
  paintText(screen, capsLine, MARGIN, y, { font: mono(600, 0.021 * h), color: text, maxWidth });

  const [first, step] = [y + 0.04 * h, 0.038 * h];
  const lines = rules.length > 0 ? rules : ["no rules of its own"];
  // Lines beyond the bottom are dropped: with h = 1000 and y = 666 the first is at 706, and 294 /
  // 38 gives room for 7. At least one is painted.
  for (const [index, line] of lines.slice(0, Math.max(1, Math.floor((h - first) / step))).entries()) {
    paintText(screen, `· ${line}`, MARGIN, first + index * step, {
      font: display(500, 0.021 * h),
      color: soft,
      maxWidth,
    });
  }
}

function capText(usd: number): string {
  // Only whole dollars are shortened: an ending of ".00" goes, one of ".50" stays.
  return signedUsd(usd).replace(/\.00$/, "");
}
