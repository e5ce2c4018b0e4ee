/*
 * Turns the current account's unredeemed winnings into a banner, or into nothing. Flag, amount and
 * count come from one account snapshot, so they belong to the same reading.
 */
import { Banner } from "#ui/kit/Banner";
import { formatUsd } from "#ui/kit/formatters";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";

/** Money that was won but can't be traded with yet. */
export function WinningsBanner() {
  const account = useCurrentAccount();
  // A missing account fails this test too, so the lines below can read its fields without a null
  // check.
  if (!account?.unredeemedWinningsStale) return null;
  return (
    <Banner title={`${formatUsd(account.unredeemedWinningsUsd)} in winnings waiting to be redeemed`}>
      Your won {account.unredeemedWinningsCount === 1 ? "position is" : "positions are"} still held as outcome
      tokens, so the bot can’t size trades with that cash. Turn on{" "}
      <strong className="tavrek-ink">Auto-Redeem</strong> in Polymarket (Settings → Trading), or redeem on
      polymarket.com — your balance updates automatically once the winnings are redeemed.
    </Banner>
  );
}
