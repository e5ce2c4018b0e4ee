/*
 * Describes the crypto engine's main settings as data for a settings grid: which config key each
 * knob stores, how its number is shown and converted, its limits and its wording. Shared number
 * formats are spread into the knobs first, and each knob then adds or overrides what differs. The
 * advanced wording is the master copy, and the simple list reuses those objects with shorter
 * texts, so a change to a key or a limit reaches both. A few properties are functions of the
 * current configuration, because a limit or the visibility of one knob depends on another setting.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import { MIN_CONTRACTS } from "#model/engine/minContracts";
import type { Setting } from "#ui/kit/settings/setting";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { cryptoIntervalOf } from "../cryptoWindows";

/**
 * Shown in hundredths but stored as a fraction of one, so 95 on screen is 0.95 in the
 * configuration. The const assertion keeps "number" and "fraction" as literal types; widened to
 * string they would no longer satisfy Setting once spread into a knob.
 */
const fraction = { control: "number", storedAs: "fraction", min: 0 } as const;

/** The forms in which numbers are shown and stored. */
export const price = { ...fraction, max: 99, suffix: "¢" } as const;
/**
 * Unlike a price, which stops at 99¢, a percentage may reach the full 100.
 */
export const percent = { ...fraction, max: 100, suffix: "%" } as const;
/**
 * Adds whole numbers to the percentage and inherits its range of 0 to 100.
 */
export const wholePercent = { ...percent, isWhole: true } as const;
/**
 * Carries no limits of its own, so a knob built on it has to bring them, as the order size does
 * with MIN_CONTRACTS to 1000.
 */
export const count = { control: "number", isWhole: true } as const;

/**
 * Typed by CryptoInterval so that a newly added interval fails to compile until its length is
 * entered here.
 */
const windowMinutes: Record<CryptoInterval, number> = { "5m": 5, "15m": 15, hourly: 60, "4h": 240 };

/**
 * One test decides between the two size fields: the percentage shows when it holds and the
 * contract count when it does not, so one of them is visible in either mode.
 */
const sizesByBalance = (config: AppConfig) => config.crypto15mSizingMode === "balance_pct";

/** The knobs of both grids, worded for the advanced one. */
export const essentialKnobs = {
  direction: {
    key: "crypto15mDirectionMode",
    label: "Direction",
    control: "select",
    options: wordOptions("crypto15mDirectionMode", {
      favorite: { label: "Favorite-follow" },
      contrarian: { label: "Contrarian fade" },
      model: { label: "Model — settlement sniper" },
    }),
    hint: "Buy the favorite, fade it, or let the spot-vs-open model call the side (needs Detect MACD/RSI + live spot feed on).",
  },
  entryWindow: {
    key: "crypto15mTimeDelayMin",
    label: "Entry window",
    control: "number",
    min: 1,
    // The limit follows the chosen interval, since the last N minutes cannot exceed the window: 5
    // for "5m", 240 for "4h".
    max: (config) => windowMinutes[cryptoIntervalOf(config)],
    suffix: "min",
    hint: "Only act inside the last N minutes of the window.",
  },
  favoriteFloor: {
    ...price,
    key: "crypto15mEntryThreshold",
    label: "Favorite ≥",
    min: 1,
    hint: "The favorite side must be at least this likely to enter.",
  },
  skipAbove: {
    ...price,
    key: "crypto15mEntryMax",
    label: "Skip above",
    min: 1,
    hint: "Don't pay more than this — too little room left to profit.",
  },
  stopLoss: {
    ...price,
    key: "crypto15mExitThreshold",
    label: "Stop-loss",
    isGuard: true,
    hint: "Executor sells if the held side falls to this price. 0 = hold to settlement.",
  },
  sizingMode: {
    key: "crypto15mSizingMode",
    label: "Bet size by",
    control: "select",
    options: wordOptions("crypto15mSizingMode", {
      fixed: { label: "Fixed contracts" },
      balance_pct: { label: "% of balance" },
    }),
    hint: "Buy a fixed number of contracts, or spend a % of your balance each bet.",
  },
  perBet: {
    ...percent,
    key: "crypto15mBalancePct",
    label: "Per bet",
    min: 0.1,
    step: 0.1,
    suffix: "% bal",
    visibleWhen: sizesByBalance,
    hint: "Spend this % of your balance on each entry (contracts = budget ÷ price).",
  },
  orderSize: {
    ...count,
    key: "crypto15mOrderSize",
    label: "Order size",
    min: MIN_CONTRACTS,
    max: 1000,
    suffix: "ct",
    // Built as the negation of the test used for the percentage field. A separate comparison with
    // "fixed" would hide both fields if a third sizing mode were added.
    visibleWhen: (config) => !sizesByBalance(config),
    hint: `Contracts per entry. Polymarket minimum is ${MIN_CONTRACTS}.`,
  },
  maxLoss: {
    ...percent,
    key: "crypto15mMaxLossPct",
    label: "Max loss / bet",
    step: 0.5,
    suffix: "% bal",
    isGuard: true,
    hint: "Never risk more than this % of balance on one bet (it's bought outright, so cost = max loss). 0 = off.",
  },
  maxConcurrent: {
    ...count,
    key: "crypto15mMaxConcurrent",
    label: "Max concurrent",
    min: 1,
    max: 50,
    hint: "Most positions open at once (across all coins).",
  },
  dailyLoss: {
    key: "crypto15mDailyLossLimit",
    label: "Daily loss limit",
    control: "number",
    storedAs: "negative",
    min: 0,
    max: 100_000,
    step: 5,
    prefix: "$",
    hint: "Pause NEW crypto entries for the rest of the UTC day once today's realized P&L (plus open exposure) is down this much. Open positions are still managed. 0 = off.",
  },
  totalTakeProfit: {
    key: "crypto15mTakeProfitTotal",
    label: "Take-profit (total)",
    control: "number",
    min: 0,
    max: 1_000_000,
    prefix: "$",
    hint: "Turn the crypto engine OFF once realized P&L gained since you set this reaches $X. Open bets still ride to settlement. 0 = off.",
  },
} satisfies Record<string, Setting>;

/**
 * Overrides come after the spread, so they replace just the label or the hint; key, limits,
 * storage form and visibility stay those of the advanced knob. For example, "Bet size" still
 * writes crypto15mOrderSize and still disappears when sizing by balance.
 */
export const simpleKnobs: readonly Setting[] = [
  essentialKnobs.direction,
  essentialKnobs.entryWindow,
  essentialKnobs.favoriteFloor,
  essentialKnobs.skipAbove,
  essentialKnobs.stopLoss,
  essentialKnobs.sizingMode,
  { ...essentialKnobs.perBet, hint: "Spend this % of your balance on each entry." },
  {
    ...essentialKnobs.orderSize,
    label: "Bet size",
    hint: `Contracts per bet. Polymarket minimum is ${MIN_CONTRACTS}.`,
  },
  { ...essentialKnobs.maxLoss, hint: "Never risk more than this % of balance on one bet. 0 = off." },
  { ...essentialKnobs.maxConcurrent, label: "Max open bets" },
  {
    ...essentialKnobs.dailyLoss,
    label: "Daily loss stop",
    hint: "Stop opening new bets for the day once you're down this much. 0 = off.",
  },
  { ...essentialKnobs.totalTakeProfit, hint: "Turn the engine off once you're up this much. 0 = off." },
];
