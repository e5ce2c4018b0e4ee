import type { ModelPrice } from "../engine/ai";

/** What so many tokens cost at most, in dollars to the cent; null without a price. */
export function estimateAutopilotCost(tokens: number, prices: ModelPrice | null | undefined): number | null {
  const { inPerMTok, outPerMTok } = prices ?? {};
  if (typeof inPerMTok !== "number" || typeof outPerMTok !== "number") return null;
  if (!Number.isFinite(tokens) || tokens <= 0) return null;
  // Runs read far more than they write: nine tokens of ten are input.
  const usdPerMTok = (9 * inPerMTok + outPerMTok) / 10;
  return Math.round((tokens * usdPerMTok) / 10_000) / 100;
}
