import type { CryptoExitReason } from "#model/engine/crypto";

/** How a position ended. A reason that isn't listed has no label. */
export const exitReasonLabels = new Map<CryptoExitReason, { label: string; tooltip: string }>([
  [
    "above_cap",
    {
      label: "above cap",
      tooltip: "Favorite was priced above your Skip-above cap — skipped (too expensive to enter).",
    },
  ],
  [
    "no_liquidity",
    {
      label: "no fill",
      tooltip:
        "Taker crossed but found no resting liquidity at/under your price — 0 fill. Enter earlier (wider window) or use maker.",
    },
  ],
  [
    "favorite_flipped",
    {
      label: "flipped",
      tooltip: "Favorite fell below your Favorite≥ floor before the order landed — skipped.",
    },
  ],
  ["unfilled_expired", { label: "expired", tooltip: "Order didn't fill before the window closed." }],
  [
    "paper_pulled",
    {
      label: "pulled (Paper)",
      tooltip:
        "The account went to Paper while this entry was still waiting to fill, so it was canceled. Paper completes no real buy.",
    },
  ],
  ["stop_loss", { label: "stopped", tooltip: "Stop-loss sold to flatten the position." }],
  [
    "take_profit",
    {
      label: "took profit",
      tooltip: "Take-profit cashed out — sold the position into the book at your target price.",
    },
  ],
  [
    "settlement_reconciled",
    { label: "settled", tooltip: "Booked from on-chain settlement after a missed/mis-marked fill." },
  ],
  ["paper_removed", { label: "removed", tooltip: "Legacy paper position retired." }],
]);
