/** Off by more than this, a sum needs an explanation. */
const COHERENT_CENTS = 4;
/** Off by more than this, something is wrong. */
const SUSPICIOUS_CENTS = 12;

/** Compares what all outcomes of a group cost together with the 100¢ that the one winner pays. */
export function judgeLegSum(legs: number, sumCents: number): { tone: "info" | "warn"; text: string } {
  // Prices are no finer than a hundredth of a cent; the rest is what arithmetic adds.
  const offCents = Math.round(Math.abs(sumCents - 100) * 100) / 100;
  const ending =
    offCents > COHERENT_CENTS
      ? ` — this one is ${offCents.toFixed(1)}¢ off, meaning it is either mispriced or some legs are unpriced.`
      : ".";
  return {
    tone: offCents > SUSPICIOUS_CENTS ? "warn" : "info",
    text: `The ${legs} legs sum to ${sumCents.toFixed(1)}¢. Exactly one wins, so a coherent group sits near 100¢${ending}`,
  };
}
