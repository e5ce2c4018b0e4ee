/*
 * Holds the presets of the Perps strategy and the patch that Reset writes; the preset bar takes
 * both. A preset is a partial config, so what it doesn't name, such as the leverage, stays as the
 * user had it. The reset patch is picked from the engine's defaults by a list of keys, so a
 * changed default reaches it without an edit here. Presets also write the choice of markets, which
 * Reset leaves alone: after Volume Builder, a reset restores the size but keeps its mode, market
 * count and categories.
 */
import type { ConfigPatch } from "#model/config/appConfig";
import { perpsEngineDefaults } from "#model/config/otherEngineDefaults";
import type { EnginePreset } from "../../widgets/PresetBar";

/**
 * Each preset writes the same eleven keys, so picking another one leaves nothing of the last
 * behind. A key added to only one of them would linger after a switch. The exception is
 * `perpsLevelStepBps`, written by the two-tier ladder alone, as the others quote a single level
 * and have no step to take. In the ladder the first quote stands at 3 bps and the second at 3 + 5
 * = 8 bps. Its two quotes of $100 put $200 on a side, half of its $400 inventory cap.
 */
export const perpsPresets: readonly EnginePreset[] = [
  {
    id: "reward-farmer",
    name: "Reward Farmer",
    hint: "Quote the 4 crypto markets with the best expected liquidity-reward share (thin books, where a small quote is a big slice of the ~$850/day pool), 3 bps each side of mid. Earns nothing until your 7-day maker share reaches 1% of exchange maker volume — pair it with Volume Builder or larger size until the eligibility bar fills.",
    patch: {
      perpsSelectMode: "rewards",
      perpsMarketCount: 4,
      perpsCategories: ["crypto"],
      perpsQuoteBps: 3,
      perpsLevels: 1,
      perpsSizeUsd: 100,
      perpsMaxInventoryUsd: 300,
      perpsSkewBps: 4,
      perpsRequoteBps: 1.5,
      perpsVolPullBps: 20,
      perpsMarkoutKillBps: 15,
    },
  },
  {
    id: "volume-builder",
    name: "Volume Builder",
    hint: "Join the touch on the deepest markets (BTC, ETH, indices, metals) to build maker volume — fee-tier progress, the 1% maker-share eligibility bar, and airdrop-style activity. Every fill pays the 0.0125% maker fee and some adverse selection; the inventory skew leans quotes to unload, but this is a cost centre whose payoff is the volume.",
    patch: {
      perpsSelectMode: "volume",
      perpsMarketCount: 3,
      perpsCategories: ["crypto", "index", "commodity"],
      perpsQuoteBps: 0,
      perpsLevels: 1,
      perpsSizeUsd: 200,
      perpsMaxInventoryUsd: 600,
      perpsSkewBps: 6,
      perpsRequoteBps: 1,
      perpsVolPullBps: 15,
      perpsMarkoutKillBps: 10,
    },
  },
  {
    id: "two-tier",
    name: "Two-Tier Ladder",
    hint: "Rewards mode with two quotes per side: one inside 5 bps (full reward weight) and one at 8 bps (quarter weight, but filled only on bigger moves). More resting size and score per market for the same fill risk at the inside quote.",
    patch: {
      perpsSelectMode: "rewards",
      perpsMarketCount: 4,
      perpsCategories: ["crypto"],
      perpsQuoteBps: 3,
      perpsLevels: 2,
      perpsLevelStepBps: 5,
      perpsSizeUsd: 100,
      perpsMaxInventoryUsd: 400,
      perpsSkewBps: 5,
      perpsRequoteBps: 1.5,
      perpsVolPullBps: 20,
      perpsMarkoutKillBps: 15,
    },
  },
  {
    id: "cautious",
    name: "Cautious",
    hint: "Small quotes at 8 bps (outside the 5 bps full-weight band, so a quarter of the reward score) with a tight inventory cap and a hair-trigger markout kill. For watching how fills behave on your account before committing size.",
    patch: {
      perpsSelectMode: "rewards",
      perpsMarketCount: 3,
      perpsCategories: ["crypto"],
      perpsQuoteBps: 8,
      perpsLevels: 1,
      perpsSizeUsd: 50,
      perpsMaxInventoryUsd: 150,
      perpsSkewBps: 4,
      perpsRequoteBps: 2,
      perpsVolPullBps: 15,
      perpsMarkoutKillBps: 10,
    },
  },
];

/** Loss stops, the volume target, the margin mode and the choice of markets survive a reset. */
const resetKeys = [
  "perpsQuoteBps",
  "perpsLevels",
  "perpsLevelStepBps",
  "perpsSizeUsd",
  "perpsMaxInventoryUsd",
  "perpsSkewBps",
  "perpsRequoteBps",
  "perpsVolPullBps",
  "perpsVolWindowSec",
  "perpsPullCooldownSec",
  "perpsMaxIndexDevBps",
  "perpsLeverage",
  "perpsMarkoutKillBps",
  "perpsMarkoutMinFills",
  "perpsPollSec",
  "perpsRealtime",
  "perpsBookRefreshSec",
] as const;

/** What Reset writes. */
export const perpsDefaults: ConfigPatch = Object.fromEntries(
  resetKeys.map((key) => [key, perpsEngineDefaults[key]]),
);
