/*
 * Warns about two things that keep money from moving: a region where Polymarket limits trading,
 * and winnings not yet redeemed. Both banners read the current account and render nothing when it
 * gives no cause. For the region, regionLimit reduces the account to one limit, which picks the
 * banner from a table.
 */
import { Banner, type BannerProps } from "#ui/kit/Banner";
import { formatUsd } from "#ui/kit/formatters";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { type RegionLimit, regionLimit } from "./regionLimit";

/**
 * Two of the limits share this title and the text below; only their first sentence differs,
 * telling how the block was noticed.
 */
const blockedTitle = "Polymarket doesn’t allow trading from your region";
const blockedText =
  "Market data still flows, so everything else looks normal, but no order can fill from here. Trading on Polymarket is only allowed where it is legal for you.";

/**
 * The Record type demands an entry for each limit, so a new one doesn't compile until it has a
 * banner.
 */
const banners: Record<RegionLimit, BannerProps> = {
  refused: {
    tone: "loss",
    title: blockedTitle,
    children: `Recent orders were refused with Polymarket’s region restriction. ${blockedText}`,
  },
  blocked: {
    tone: "loss",
    title: blockedTitle,
    children: `Polymarket’s region check says this connection is in a blocked region. ${blockedText}`,
  },
  close_only: {
    title: "Close-only region",
    children:
      "Polymarket lets this region close existing positions but not open new ones, so the app refuses new buys here. Selling what you hold still works.",
  },
};

export function RegionBanner() {
  // The account may be null here, so regionLimit has to accept that. Without a limit its empty
  // result is returned and nothing is drawn.
  const limit = regionLimit(useCurrentAccount());
  return limit && <Banner {...banners[limit]} />;
}

/** Money that was won but can't be traded with yet. */
export function WinningsBanner() {
  const account = useCurrentAccount();
  // Covers a missing account too. Below, only a count of exactly 1 gives the singular, so an
  // unknown count reads "positions are".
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
