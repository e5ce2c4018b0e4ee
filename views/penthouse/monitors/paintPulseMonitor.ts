/*
 * Draws a desk's recent calls as stacked bars, one per bucket of `desk.pulse`, oldest at the left.
 * The bucket totals serve twice: the last ones give the rate in the header, and the highest sets
 * the scale of the bars. The header has to be painted first, because the chart hangs from the
 * height it returns.
 */
import { type AgentDesk, pulseBuckets, totalOf } from "../rules/agentDesk";
import { MONITOR_COLORS, mono, paintMonitorHeader, paintRect, paintText, type Screen } from "./monitorKit";
import { agoText, clientText, joinKnown, OUTCOME_STYLES } from "./monitorTexts";

const MARGIN = 14;
const RATE_MINUTES = 5;
/** A quiet desk's bars stay short. */
const MIN_SCALE = 3;
const STACK_ORDER = ["ok", "refused", "error"] as const;

export function paintPulseMonitor(screen: Screen, desk: AgentDesk): void {
  const { w, h, now } = screen;
  const buckets = pulseBuckets(desk.pulse, now);
  const totals = buckets.map(totalOf);
  // Totals of 2, 0, 1, 4 and 3 give 10 / 5, shown as "2.0 calls/min"; from 10 up the decimal goes.
  const rate = totals.slice(-RATE_MINUTES).reduce((sum, total) => sum + total) / RATE_MINUTES;
  const note = `${rate.toFixed(rate >= 10 ? 0 : 1)} calls/min`;
  const top = paintMonitorHeader(screen, "ACTIVITY · last 30 min", note, desk.who.color) + 10;

  const bottom = h - 26;
  const width = w - 2 * MARGIN;
  for (const third of [1, 2]) {
    paintRect(screen, MARGIN, top + ((bottom - top) * third) / 3, width, 1, "rgba(255,255,255,0.05)");
  }
  const barWidth = width / buckets.length;
  const heightPerCall = (bottom - top) / Math.max(MIN_SCALE, ...totals);
  for (const [index, bucket] of buckets.entries()) {
    // Starts anew for each bar and climbs, so errors end up on top.
    let y = bottom;
    for (const outcome of STACK_ORDER) {
      const height = bucket[outcome] * heightPerCall;
      if (height === 0) continue;
      y -= height;
      paintRect(
        screen,
        MARGIN + index * barWidth + 1,
        y,
        barWidth - 2,
        height,
        OUTCOME_STYLES[outcome].color,
      );
    }
  }

  const footer = { font: mono(500, 13), color: MONITOR_COLORS.muted };
  const lastCall = joinKnown(`last call ${agoText(desk.lastAt, now)}`, clientText(desk));
  paintText(screen, "−30m", MARGIN, h - 12, footer);
  paintText(screen, lastCall, w - MARGIN, h - 12, { ...footer, align: "right", maxWidth: width - 48 });
}
