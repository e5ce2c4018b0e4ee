/*
 * Puts a market's resolution into a short text and a longer explanation, or gives null where its
 * status isn't one of those under way. The dispute flag comes from the status or from an earlier
 * dispute, and a settlement time enters both texts only if it can be parsed.
 */
import type { ResolutionStatus, SettlementTimeBasis } from "#model/engine/venueData";
import { createDateFormat, formatDateTime } from "#ui/kit/formatters";

/** What a resolution's expected settlement time is reckoned from. */
const settlementBasisLabels: Record<SettlementTimeBasis, string> = {
  managed_proposal_expiration: "challenge window ends",
  proposal_expiration: "challenge window ends",
  liveness: "proposal window ends",
  dvm_round_estimate: "earliest UMA vote",
};

export interface ResolutionText {
  text: string;
  explanation: string;
  isDisputed: boolean;
}

/** The exchange's words for a resolution under way, and whether each means a dispute. */
const isDisputeByStatus = new Map([
  ["proposed", false],
  ["reproposed", false],
  ["challenged", true],
  ["disputed", true],
  ["arbitration", true],
]);

const shortTime = createDateFormat({
  month: "short",
  day: "numeric",
  hour: "2-digit",
  minute: "2-digit",
});

/** Null unless a resolution is under way. */
export function describeResolution(resolution: ResolutionStatus): ResolutionText | null {
  const { status, wasDisputed, extendedReview, expectedSettlementTime } = resolution;
  // `false` is a valid entry of the map, so the check below has to be for undefined, not for a
  // falsy value.
  const isDispute = isDisputeByStatus.get(status?.toLowerCase() ?? "");
  if (isDispute === undefined) return null;
  // A `reproposed` market that was disputed before still counts as disputed, though its status
  // alone says otherwise.
  const isDisputed = isDispute || wasDisputed === true;
  // A missing time makes an invalid date; `isDated` then keeps it from the formatter, which would
  // throw.
  const expected = new Date(expectedSettlementTime ?? "");
  const isDated = !Number.isNaN(expected.getTime());
  const dispute = wasDisputed ? " (disputed)" : "";
  const review = extendedReview ? " — under extended review" : "";
  const estimate = isDated ? ` ${explainEstimate(expected, resolution)}` : "";
  return {
    isDisputed,
    text: `${isDisputed ? "disputed" : "resolving"}${isDated ? ` · ~${shortTime.format(expected)}` : ""}`,
    explanation: `Resolution: ${status}${dispute}${review}.${estimate}`,
  };
}

function explainEstimate(expected: Date, { settlementTimeBasis: basis }: ResolutionStatus): string {
  // A basis without a label is shown in the engine's own word.
  const reckoned = basis ? ` (${settlementBasisLabels[basis] ?? basis})` : "";
  return `Polymarket estimates settlement around ${formatDateTime(expected.getTime())}${reckoned}. An estimate, not a deadline: a disputed vote can roll into a later round.`;
}
