/*
 * Decides whether flattening can be offered and, if not, words the reason for the user. It looks
 * at paper mode first, then for a single position that is not settled.
 */
import type { WalletPosition } from "#model/engine/terminalPortfolio";

/** Null when there is something to sell. */
export function whyNotFlatten(
  isPaper: boolean,
  positions: readonly Pick<WalletPosition, "settled">[],
): string | null {
  // Comes before the positions, so paper mode refuses even a wallet full of open ones.
  if (isPaper) {
    return "Paper mode is on — nothing here would reach the exchange. Turn it off in Settings to flatten for real.";
  }
  if (positions.some(({ settled }) => !settled)) return null;
  return positions.length > 0
    ? "Nothing to sell — every position in the wallet is settled. A resolved market is closed on the exchange: a loser is worth $0 and a winner is redeemed rather than sold."
    : "Nothing to sell — the wallet holds no open positions.";
}
