/*
 * Supplies the tabs, outcome labels and settlement wording for a trading record. The two label
 * tables are keyed by the engine's own types, so a value added there doesn't compile until it has
 * words here.
 */
import type { RecordOutcome } from "#model/engine/terminalPortfolio";
import type { SettlementTimeBasis } from "#model/engine/venueData";

export const trackTabs = [
  { id: "positions", label: "Positions" },
  { id: "orders", label: "Resting orders" },
  { id: "standing", label: "Standing instructions" },
  { id: "fills", label: "Fill ledger" },
  { id: "log", label: "Order log" },
  { id: "paper", label: "Paper" },
] as const;

/**
 * Derived from the list above, so a new tab is a valid id at once. Without `as const` there, this
 * would widen to `string`.
 */
export type TrackTab = (typeof trackTabs)[number]["id"];

export const settledOutcomeLabels: Record<RecordOutcome, { label: string; tone: string }> = {
  won: { label: "Won", tone: "tavrek-win" },
  lost: { label: "Lost", tone: "tavrek-loss" },
  closedOut: { label: "Closed out", tone: "tavrek-muted" },
  unknown: { label: "Unknown", tone: "tavrek-warn" },
};

/** What a resolution's expected settlement time is reckoned from. */
export const settlementBasisLabels: Record<SettlementTimeBasis, string> = {
  managed_proposal_expiration: "challenge window ends",
  proposal_expiration: "challenge window ends",
  liveness: "proposal window ends",
  dvm_round_estimate: "earliest UMA vote",
};
