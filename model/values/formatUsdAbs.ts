/** An amount without its sign, with two decimals: $12.50 for -12.5. */
export function formatUsdAbs(usd: number): string {
  return `$${Math.abs(usd).toFixed(2)}`;
}
