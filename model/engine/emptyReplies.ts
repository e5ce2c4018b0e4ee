import type { AiAnalysis } from "./ai";
import type { CrossVenueMatch } from "./terminalMarkets";

/** An analysis that found nothing, without who was asked and when. */
export function emptyAnalysis(): Omit<AiAnalysis, "provider" | "model" | "askedAt"> {
  return {
    ok: false,
    latencyMs: null,
    webSearch: false,
    sources: [],
    summary: null,
    resolutionNotes: [],
    drivers: [],
    unknowns: [],
    reasoning: [],
    lean: null,
    confidence: null,
    redactions: 0,
    reason: null,
    fix: null,
  };
}

/** A comparison that matched nothing, without what was asked and when. */
export function emptyCrossVenue(): Omit<CrossVenueMatch, "conditionId" | "interval" | "fetchedAt"> {
  return {
    polymarket: null,
    kalshi: null,
    match: null,
    spreadCents: null,
    spreadNote: null,
    series: [],
    overlapPeriods: 0,
    historyNote: null,
    venueNote: "",
    caveats: [],
    note: null,
  };
}
