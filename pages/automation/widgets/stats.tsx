/*
 * Renders labelled figures in three layouts: inline, stacked and as a tile for a grid. They all
 * hand their value to `StatValue`, which alone decides on the color, so a figure looks alike in
 * each of them. Callers format the value beforehand and can get the accent for a signed number
 * from `signAccent`.
 */
import type { ReactNode } from "react";
import type { Maybe } from "#model/engine/maybe";
import { joinClasses } from "#ui/glass/joinClasses";
import { isMissing, missingMark } from "#ui/kit/formatters";
import "./stats.css";

export type StatAccent = "good" | "bad";

interface StatProps {
  label: ReactNode;
  value: ReactNode;
  accent?: StatAccent;
}

/**
 * Calls the accent `tone`, and passes it on to `StatValue` as `accent`.
 */
interface BacktestStatProps extends Omit<StatProps, "accent"> {
  sub?: ReactNode;
  tone?: StatAccent;
}

const accentClasses: Record<StatAccent, string> = { good: "tavrek-win", bad: "tavrek-loss" };

/** Zero counts as good; a missing figure has no color. */
export function signAccent(value: Maybe<number>): StatAccent | undefined {
  if (isMissing(value)) return undefined;
  // So 0 and 12 give "good", and -0.5 gives "bad".
  return value >= 0 ? "good" : "bad";
}

export function InlineStat({ label, value, accent }: StatProps) {
  return (
    <span className="engine-inline-stat">
      <span className="tavrek-muted">{label}</span> <StatValue value={value} accent={accent} />
    </span>
  );
}

export function StackedStat({ label, value, accent }: StatProps) {
  return (
    <div className="engine-stacked-stat">
      <span className="tavrek-label">{label}</span>
      <StatValue value={value} accent={accent} />
    </div>
  );
}

export function BacktestStat({ label, value, sub, tone }: BacktestStatProps) {
  return (
    <div className="tavrek-box engine-stacked-stat is-tile">
      <span className="tavrek-label">{label}</span>
      <StatValue value={value} accent={tone} />
      {sub && <span className="tavrek-hint">{sub}</span>}
    </div>
  );
}

/** Lays `BacktestStat` tiles side by side, as many to a row as fit. */
export function BacktestStatGrid({ children }: { children: ReactNode }) {
  return <div className="engine-stat-grid">{children}</div>;
}

function StatValue({ value, accent }: Omit<StatProps, "label">) {
  // Checked before the accent, so a missing figure never looks like a gain or a loss, even if the
  // caller passed one. It works only if the value is `missingMark` itself, not text that contains
  // it.
  if (value === missingMark) return <span className="tavrek-num tavrek-missing">{value}</span>;
  return (
    <span className={joinClasses("tavrek-num", accent ? accentClasses[accent] : "engine-stat-plain")}>
      {value}
    </span>
  );
}
