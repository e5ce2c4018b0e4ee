/*
 * Turns seats or persona records into ranked, display-ready lines for the wall board. Forecasters
 * are ranked by skill against the market and personas by the share of calls that were right. Both
 * kinds share one line shape, in which a null bar marks someone without a result, who sorts last.
 */
import type { ScoreVerdict } from "#model/engine/ai";
import { clamp } from "#model/values/clamp";
import { missingMark } from "#ui/kit/formatters";
import { finiteOrNull } from "../../kit/session/sessionFigures";
import { POKER_PERSONAS } from "../cast/personas";
import type { MemberId } from "../cast/tableMembers";
import type { Forecaster } from "./forecasterRoster";
import type { TableSeat } from "./tableSeats";

export type ScoreTone = "good" | "bad" | "neutral" | "none";

export interface ScoreLine {
  name: string;
  color: string;
  sub?: string;
  value: string;
  /** From 0 to 1, or from −1 when `signed`. */
  bar: number | null;
  signed?: boolean;
  tone: ScoreTone;
}

/** What the board on the wall shows. */
export interface ScoreBoardView {
  title: string;
  caption: string;
  lines: ScoreLine[];
}

/** How often a persona's own rule was right, of `n` settled trades. */
export interface ScoreRow {
  id: MemberId;
  right: number;
  n: number;
}

const TITLE = "WHO CALLED IT?";
const GOOD_ACCURACY = 0.55;
const BAD_ACCURACY = 0.45;

const VERDICT_TONES: Record<ScoreVerdict, ScoreTone> = {
  "agent-better": "good",
  "market-better": "bad",
  indistinguishable: "neutral",
  "too-few": "neutral",
};

export function skillBoard(seats: readonly TableSeat[]): ScoreBoardView {
  // A finite floor keeps the comparison sound: two missing skills differ by 0 and hold their
  // order, where two infinities would give NaN.
  const rank = ({ forecaster }: TableSeat) => skillOf(forecaster) ?? -Number.MAX_VALUE;
  const lines = seats.toSorted((a, b) => rank(b) - rank(a)).map(skillLine);
  return { title: TITLE, caption: "skill vs market · settled", lines };
}

export function accuracyBoard(rows: readonly ScoreRow[]): ScoreBoardView {
  // The −1 puts a missing bar below an accuracy of 0.
  const lines = rows.map(accuracyLine).sort((a, b) => (b.bar ?? -1) - (a.bar ?? -1));
  return { title: TITLE, caption: "call accuracy · settled trades", lines };
}

export function skillOf({ score }: Forecaster): number | null {
  return finiteOrNull(score?.skill);
}

/** Takes 0.12 for "+12%". */
export function skillText(skill: number): string {
  // The sign is written apart from the digits, hence the absolute value below: −0.7 becomes
  // "−70%".
  const sign = skill > 0 ? "+" : skill < 0 ? "−" : "";
  return `${sign}${Math.round(Math.abs(skill * 100))}%`;
}

function skillLine({ forecaster, label }: TableSeat): ScoreLine {
  const { who, score } = forecaster;
  const skill = skillOf(forecaster);
  const line = { name: label, color: who.color, sub: recordText(forecaster), signed: true };
  if (skill === null || !score) return { ...line, value: missingMark, bar: null, tone: "none" };
  // A verdict outside the table falls back to neutral.
  const tone = VERDICT_TONES[score.verdict] ?? "neutral";
  // Doubled, so the bar is full at a skill of 0.5 either way: 0.12 gives 0.24, and −0.7 is held at
  // −1.
  return { ...line, value: skillText(skill), bar: clamp(skill * 2, -1, 1), tone };
}

function recordText({ score, calls }: Forecaster): string {
  // The paired score is preferred, and the plain one stands in when it is null or absent.
  const brier = finiteOrNull(score?.brierAgentPaired ?? score?.brierAgent);
  if (!score || brier === null) return `nothing settled yet · ${calls.size} open`;
  const market = finiteOrNull(score.brierMarket);
  const versus = market === null ? "" : ` vs mkt ${market.toFixed(3)}`;
  return `Brier ${brier.toFixed(3)}${versus} · ${score.nPaired ?? 0} settled`;
}

function accuracyLine({ id, right, n }: ScoreRow): ScoreLine {
  const { name, color } = POKER_PERSONAS[id];
  // Returns before the division, which would give NaN for 0 of 0.
  if (n === 0) return { name, color, value: missingMark, bar: null, tone: "none" };
  const accuracy = right / n;
  // Judged on the unrounded share, so 0.546 reads "55%" but is neutral. Exactly 0.45 is neutral
  // too.
  const tone = accuracy >= GOOD_ACCURACY ? "good" : accuracy < BAD_ACCURACY ? "bad" : "neutral";
  return { name, color, value: `${Math.round(accuracy * 100)}%`, bar: accuracy, tone };
}
