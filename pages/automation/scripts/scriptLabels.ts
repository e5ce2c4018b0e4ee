import type { ScriptFindingSeverity, ScriptState, ScriptStatus } from "#model/engine/scripts";
import type { ScriptRisk } from "#model/scripts/scriptKnobs";
import type { PillTone } from "#ui/kit/Pill";

/** The ranges of a script's backtest, in days. */
export const scriptBacktestDays = [7, 14, 30, 60] as const;

const scriptStateLabels: Record<ScriptState, { label: string; tone: string }> = {
  off: { label: "off", tone: "tavrek-missing" },
  blocked: { label: "BLOCKED", tone: "tavrek-warn" },
  error: { label: "ERROR", tone: "tavrek-loss" },
  starting: { label: "starting…", tone: "tavrek-muted" },
  running: { label: "RUNNING", tone: "tavrek-win" },
};

export function stateLabelOf(status: ScriptStatus | undefined) {
  const state = status?.state ?? "off";
  // A newer engine's word: "off" would say that nothing runs.
  return scriptStateLabels[state] ?? { label: state, tone: "tavrek-muted" };
}

/** The tone of the pill that marks an audit's finding. */
export const severityClasses: Record<ScriptFindingSeverity, PillTone> = {
  critical: "loss",
  warning: "warn",
  info: "neutral",
};

export const riskLevelLabels: Record<ScriptRisk, string> = {
  low: "Cautious",
  medium: "Standard",
  high: "Aggressive",
};
