import type { AnalysisLean } from "#model/engine/ai";
import type { ChartRange, RiskLevel } from "#model/engine/terminalMarkets";

export const marketRefreshMs = 4_000;

/** Of the user's position on the market page. */
export const positionHereRefreshMs = 12_000;

export const chartRanges: { id: ChartRange; label: string }[] = [
  { id: "1h", label: "1H" },
  { id: "6h", label: "6H" },
  { id: "1d", label: "1D" },
  { id: "1w", label: "1W" },
  { id: "max", label: "MAX" },
];

/** What the AI's reading makes of a market's price. */
export const valuationLabels: Record<AnalysisLean, string> = {
  cheap: "Looks cheap",
  rich: "Looks rich",
  fair: "Looks about right",
  no_view: "No view",
};

/** The tone of the `tavrek-pill` that shows the AI's view of a price. */
export const valuationClasses: Record<AnalysisLean, string> = {
  cheap: "is-win",
  rich: "is-loss",
  fair: "",
  no_view: "is-dim",
};

/** The tone of a risk level's `tavrek-pill`. */
export const riskLevelClasses: Record<RiskLevel, string> = {
  ok: "is-win",
  watch: "is-warn",
  risk: "is-loss",
  unknown: "is-dim",
};

/** Below this number of resolved checks, a market's resolution risk has no score. */
export const minRiskChecks = 4;

export const missingRiskScoreText = `Fewer than ${minRiskChecks} checks resolved, so no score is shown.`;
