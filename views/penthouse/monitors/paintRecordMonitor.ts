/*
 * Shows how well a desk forecasts: a block with its score, then a list of single forecasts. The
 * header returns the height from which both are laid out, and the list moves up into the score's
 * place when there is none. Sizes are fractions of the screen's height, so the layout scales with
 * it.
 */
import type { AgentScore, ScoreVerdict } from "#model/engine/ai";
import type { Maybe } from "#model/engine/maybe";
import { isMissing, missingMark } from "#ui/kit/formatters";
import { countText } from "../../kit/hud/hudFormatters";
import type { AgentDesk, DeskForecast } from "../rules/agentDesk";
import type { DeskBook } from "../rules/DeskBook";
import {
  display,
  MONITOR_COLORS,
  mono,
  PILL_COLORS,
  paintEmptyNote,
  paintMeasuredText,
  paintMonitorHeader,
  paintPill,
  paintText,
  type Screen,
  signColor,
} from "./monitorKit";
import { centsFigure } from "./monitorTexts";

const MARGIN = 16;
const { text, body, muted, good, bad } = MONITOR_COLORS;

const VERDICT_LABELS: Record<ScoreVerdict, { label: string; color: string }> = {
  "agent-better": { label: "BEATING THE MARKET", color: PILL_COLORS.win },
  "market-better": { label: "MARKET IS AHEAD", color: PILL_COLORS.loss },
  indistinguishable: { label: "TOO CLOSE TO CALL", color: PILL_COLORS.flat },
  "too-few": { label: "NEEDS MORE SETTLED", color: PILL_COLORS.flat },
};

export function paintRecordMonitor(
  screen: Screen,
  { score, forecasts, who }: AgentDesk,
  board: DeskBook["board"],
): void {
  const { h } = screen;
  const top = paintMonitorHeader(
    screen,
    "FORECAST RECORD",
    score ? `${countText(score.n)} settled` : "",
    who.color,
  );
  if (!score && forecasts.length === 0) {
    // Null and undefined differ here: a null board gets the missing mark, an undefined one counts
    // as still being read. Only a board that is there lets the screen say that nothing was
    // recorded.
    if (!board) paintEmptyNote(screen, top, board === null ? missingMark : "Reading the scoreboard…");
    else
      paintEmptyNote(
        screen,
        top,
        "No forecasts recorded yet",
        "record_forecast calls are scored when markets settle",
      );
    return;
  }

  if (score) paintScore(screen, score, top + 12);
  const listTop = top + 12 + (score ? 0.29 * h : 0);
  const rowHeight = 0.095 * h;
  // With h = 400, top = 50 and a score, the list starts at 62 + 116 = 178 and rows are 38 high, so
  // 216 / 38 leaves 5 whole rows. One row is painted even where none fits.
  const rows = Math.max(1, Math.floor((h - listTop - 6) / rowHeight));
  for (const [index, forecast] of forecasts.slice(0, rows).entries()) {
    paintForecast(screen, forecast, listTop + (index + 0.5) * rowHeight, rowHeight, who.color);
  }
}

function paintScore(screen: Screen, score: AgentScore, top: number): void {
  const { w, h } = screen;
  const columns = [
    { label: "SETTLED", figure: countText(score.n), color: text },
    { label: "PENDING", figure: countText(score.pending), color: text },
    { label: "SKILL", figure: skillFigure(score.skill), color: signColor(score.skill) },
  ];
  const baseline = "alphabetic";
  for (const [index, { label, figure, color }] of columns.entries()) {
    // Left edges of equal columns: a width of 512 puts them at 16, 176 and 336.
    const x = MARGIN + (index * (w - 2 * MARGIN)) / columns.length;
    paintText(screen, label, x, top + 0.05 * h, { font: mono(600, 0.045 * h), color: muted, baseline });
    paintText(screen, figure, x, top + 0.16 * h, { font: display(800, 0.11 * h), color, baseline });
  }

  const y = top + 0.23 * h;
  // A verdict that has no entry in the table falls back to the most cautious label instead of
  // failing on the destructuring.
  const { label, color } = VERDICT_LABELS[score.verdict] ?? VERDICT_LABELS["too-few"];
  paintPill(screen, label, MARGIN, y, { color, size: 0.042 * h });
  paintText(screen, brierText(score), w - MARGIN, y, {
    font: mono(500, 0.042 * h),
    color: muted,
    align: "right",
  });
}

function paintForecast(
  screen: Screen,
  forecast: DeskForecast,
  y: number,
  height: number,
  seatColor: string,
): void {
  const { w } = screen;
  const { word, color } = describeOutcome(forecast.outcome);
  const figures = `${centsFigure(forecast.fairValueCents)} / ${centsFigure(forecast.marketMidCents)}`;
  // The word and the figures are painted before the title, since their measured widths decide
  // where it starts and how long it may get.
  const wordWidth = paintMeasuredText(screen, word, MARGIN, y, { font: display(700, 0.5 * height), color });
  const figuresWidth = paintMeasuredText(screen, figures, w - MARGIN, y, {
    font: mono(600, 0.44 * height),
    color: seatColor,
    align: "right",
  });
  // Titles line up at 72 as long as the word is at most 50 wide; a wider word pushes its own title
  // to the right.
  paintText(screen, forecast.title || forecast.conditionId, Math.max(72, MARGIN + wordWidth + 6), y, {
    font: display(500, 0.46 * height),
    color: body,
    maxWidth: w - 2 * MARGIN - figuresWidth - 70,
  });
}

function describeOutcome(outcome: Maybe<number>): { word: string; color: string } {
  if (isMissing(outcome)) return { word: "•", color: muted };
  // Has to come before the last line, where whatever isn't exactly 1 becomes a NO.
  if (outcome === 0.5) return { word: "50/50", color: muted };
  return outcome === 1 ? { word: "YES", color: good } : { word: "NO", color: bad };
}

/** Zero counts as a gain, as in its colour. */
function skillFigure(skill: Maybe<number>): string {
  // The sign is put on by hand and the number comes from the absolute value, so −0.126 reads
  // "−13%" with a true minus sign.
  return isMissing(skill) ? missingMark : `${skill < 0 ? "−" : "+"}${Math.round(Math.abs(skill) * 100)}%`;
}

/** Over the markets that had a quote, where that is known: only there can the two be compared. */
function brierText({ brierAgentPaired, brierAgent: brierOfAll, brierMarket }: AgentScore): string {
  // `??` and not `||`, because a Brier score of 0 is a perfect one and must not be replaced by the
  // other figure.
  const brierAgent = brierAgentPaired ?? brierOfAll;
  if (isMissing(brierAgent)) return `brier ${missingMark}`;
  return `brier ${brierAgent.toFixed(3)} vs mkt ${isMissing(brierMarket) ? missingMark : brierMarket.toFixed(3)}`;
}
