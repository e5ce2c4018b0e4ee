/*
 * Shows the market an agent last touched: its title, the agent's fair value beside the market's
 * mid price, both as markers on a bar from 0 to 100 cents, and the edge in a footer. The parts are
 * placed from top to bottom, each from the baseline the one before it ended on, so a title of two
 * lines pushes the rest down. Without a market, or without either price, it stops early with a
 * note.
 */
import type { Maybe } from "#model/engine/maybe";
import { clamp } from "#model/values/clamp";
import { isMissing } from "#ui/kit/formatters";
import { drawBox } from "../../kit/hud/drawBox";
import type { AgentDesk, LastMarket } from "../rules/agentDesk";
import {
  display,
  MONITOR_COLORS,
  mono,
  paintEmptyNote,
  paintMonitorHeader,
  paintRect,
  paintText,
  type Screen,
  signColor,
  wrapText,
} from "./monitorKit";
import { agoText, centsFigure, signedCentsFigure } from "./monitorTexts";

const MARGIN = 16;
/**
 * Overrides paintText's default of "middle", so each y handed to paintText here is the line a text
 * stands on.
 */
const baseline = "alphabetic";
const { text, soft, muted, faint } = MONITOR_COLORS;

export function paintMarketMonitor(screen: Screen, { market, who }: AgentDesk): void {
  const { w, h, now } = screen;
  const top = paintMonitorHeader(screen, "LAST MARKET", market ? agoText(market.at, now) : "", who.color);
  if (!market) {
    paintEmptyNote(screen, top, "No market touched yet", "a market read or forecast shows here");
    return;
  }

  const y = paintTitle(screen, market, top + 0.11 * h) + 4;
  // One known price is enough to go on; the other then shows the missing mark and gets no marker.
  if (isMissing(market.fairCents) && isMissing(market.midCents)) {
    paintText(screen, `read with ${market.tool || "a tool"} · no forecast on it`, MARGIN, y + 0.1 * h, {
      font: mono(500, 0.055 * h),
      color: muted,
      baseline,
      maxWidth: w - 2 * MARGIN,
    });
    return;
  }

  const columns = [
    { x: MARGIN, label: "ITS FAIR VALUE", labelColor: who.color, cents: market.fairCents, color: who.color },
    { x: w / 2, label: "MARKET MID", labelColor: soft, cents: market.midCents, color: text },
  ];
  for (const { x, label, labelColor, cents, color } of columns) {
    paintText(screen, label, x, y + 0.06 * h, { font: mono(600, 0.045 * h), color: labelColor, baseline });
    paintText(screen, centsFigure(cents), x, y + 0.22 * h, { font: display(800, 0.16 * h), color, baseline });
  }

  const barTop = y + 0.32 * h;
  screen.context.fillStyle = faint;
  drawBox(screen.context, MARGIN, barTop, w - 2 * MARGIN, 0.03 * h, 0.015 * h);
  // The fair value's marker comes second, so it stays visible when both prices are the same. The
  // arrows sit on opposite sides of the bar for the same reason.
  paintMarker(screen, market.midCents, text, barTop, "under");
  paintMarker(screen, market.fairCents, who.color, barTop, "over");
  paintFooter(screen, market, barTop + 0.17 * h);
}

/** Returns the baseline after its last line. */
function paintTitle(screen: Screen, { title, conditionId }: LastMarket, firstBaseline: number): number {
  const { context, w, h } = screen;
  const font = display(700, 0.075 * h);
  // wrapText measures in the context's current font, so this has to come before it.
  context.font = font;
  // A market without a title is named by the first ten and last six characters of its id.
  const lines = wrapText(
    context,
    title || `${conditionId.slice(0, 10)}…${conditionId.slice(-6)}`,
    w - 2 * MARGIN,
    2,
  );
  for (const [index, line] of lines.entries()) {
    paintText(screen, line, MARGIN, firstBaseline + 0.09 * h * index, { font, color: text, baseline });
  }
  return firstBaseline + 0.09 * h * lines.length;
}

function paintMarker(
  screen: Screen,
  cents: Maybe<number>,
  color: string,
  barTop: number,
  arrow: "over" | "under",
): void {
  if (isMissing(cents)) return;
  const { context, w, h } = screen;
  // At a width of 576, 62 cents lands at 16 + 0.62 * 544 = 353.28. The limits of 1 and 99 keep a
  // marker off the very ends of the bar.
  const x = MARGIN + (clamp(cents, 1, 99) / 100) * (w - 2 * MARGIN);
  const base = barTop + (arrow === "over" ? -0.035 : 0.065) * h;
  // Four pixels wide around x, and longer than the bar is thick by 0.03 of the height on both
  // sides.
  paintRect(screen, x - 2, barTop - 0.03 * h, 4, 0.09 * h, color);
  context.beginPath();
  context.moveTo(x - 6, base);
  context.lineTo(x + 6, base);
  // The tip points at the bar: down from above, up from below.
  context.lineTo(x, base + (arrow === "over" ? 7 : -7));
  // Fills with the color that paintRect left on the context, so nothing may change fillStyle in
  // between.
  context.fill();
}

function paintFooter(
  screen: Screen,
  { edgeCents, fairCents, side, forecastAt }: LastMarket,
  y: number,
): void {
  const { w, h, now } = screen;
  const style = { font: display(700, 0.06 * h), color: signColor(edgeCents), baseline } as const;
  // An edge of zero is shown too, as +0.0¢. With only the market's price known, the left side
  // stays empty.
  if (!isMissing(edgeCents)) {
    const sideText = side ? ` on ${side.toUpperCase()}` : "";
    paintText(screen, `edge ${signedCentsFigure(edgeCents)}${sideText} after fees`, MARGIN, y, style);
  } else if (!isMissing(fairCents)) {
    paintText(screen, "no side offered at that price", MARGIN, y, style);
  }
  // The forecast has its own time, apart from the header's, which is that of the last touch of any
  // kind.
  const age = forecastAt === null ? "no forecast yet" : `forecast ${agoText(forecastAt, now)}`;
  paintText(screen, age, w - MARGIN, y, {
    font: mono(500, 0.045 * h),
    color: muted,
    align: "right",
    baseline,
  });
}
