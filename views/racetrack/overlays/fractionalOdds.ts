import { clamp } from "#model/values/clamp";

/** The odds that a board offers, unreduced where a board would write them so. */
const ODDS_LADDER = `1-9 1-6 1-5 1-4 2-7 1-3 2-5 1-2 4-7 4-6 4-5 1-1 6-5 6-4 7-4 2-1
  5-2 3-1 7-2 4-1 5-1 6-1 8-1 10-1 12-1 16-1 20-1 25-1 33-1 50-1 99-1`
  .split(/\s+/)
  .map((text) => {
    const [won = 1, staked = 1] = text.split("-").map(Number);
    return { text: won === staked ? "EVS" : text, logOdds: Math.log(won / staked) };
  });

/** The nearest odds on the ladder: 40¢ is "6-4", 50¢ "EVS". */
export function fractionalOdds(priceCents: number): string {
  const price = clamp(priceCents, 1, 99);
  const fair = Math.log((100 - price) / price);
  return ODDS_LADDER.reduce((best, odds) =>
    Math.abs(odds.logOdds - fair) < Math.abs(best.logOdds - fair) ? odds : best,
  ).text;
}
