import type { SettlementTimeBasis } from "../../../model/engine/venueData";

/** What a resolution's expected settlement time is reckoned from. */
export const settlementBasisLabels: Record<SettlementTimeBasis, string> = {
  managed_proposal_expiration: "challenge window ends",
  proposal_expiration: "challenge window ends",
  liveness: "proposal window ends",
  dvm_round_estimate: "earliest UMA vote",
};
