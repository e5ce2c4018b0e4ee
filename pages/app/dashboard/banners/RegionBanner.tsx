/*
 * Shows at most one banner about the region the user trades from. The account goes through
 * regionLimit, and the limit it returns is the key to the banner's props.
 */
import { Banner, type BannerProps } from "#ui/kit/Banner";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { type RegionLimit, regionLimit } from "./regionLimit";

/**
 * Kept apart from the table because a refused order and a failed region check lead to the same
 * title and the same advice.
 */
const blockedTitle = "Polymarket doesn’t allow trading from your region";
const blockedText =
  "Market data still flows, so everything else looks normal, but no order can fill from here. Trading on Polymarket is only allowed where it is legal for you.";

/**
 * Close-only sets no tone, leaving the choice to Banner, since selling still works there; the two
 * full blocks use the loss tone.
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
  // Read on each render, so the banner comes and goes with the account.
  const limit = regionLimit(useCurrentAccount());
  return limit && <Banner {...banners[limit]} />;
}
