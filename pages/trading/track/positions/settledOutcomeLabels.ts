/*
 * Gives each outcome of a settled market the word shown for it and the CSS class that colours it.
 */
import type { RecordOutcome } from "#model/engine/terminalPortfolio";

export const settledOutcomeLabels: Record<RecordOutcome, { label: string; tone: string }> = {
  won: { label: "Won", tone: "tavrek-win" },
  lost: { label: "Lost", tone: "tavrek-loss" },
  closedOut: { label: "Closed out", tone: "tavrek-muted" },
  unknown: { label: "Unknown", tone: "tavrek-warn" },
};
