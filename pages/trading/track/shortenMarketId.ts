const SHOWN_CHARACTERS = 16;

/** Stands in for a market's title. */
export function shortenMarketId(conditionId: string): string {
  return `${conditionId.slice(0, SHOWN_CHARACTERS)}…`;
}
