/*
 * Describes the advanced settings as data: groups of knobs, each naming the configuration field it
 * edits, its control, its limits and its hint. Shared bases are spread first and a knob's own
 * properties follow, so the later ones win. Knobs also offered elsewhere are taken whole from
 * essentialKnobs, which keeps one definition for both places. Two hooks tie knobs to the rest of
 * the configuration: visibleWhen reads it to decide whether a knob is drawn, and alsoWrite adds
 * fields to what an edit stores.
 */
import type { AppConfig } from "#model/config/appConfig";
import { isPositive } from "#ui/kit/formatters";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import type { KnobGroup } from "../../widgets/strategySettings";
import { count, essentialKnobs, percent, price, wholePercent } from "./simpleKnobs";

/**
 * For fields stored in cents as typed: 30 entered for "Max book gap" is stored as 30. The price
 * base differs, since its fields hold a fraction of a dollar, such as 0.02 for an entry markup of
 * 2¢. Swapping the two bases on a knob would put its stored value off by a factor of 100. There
 * are no limits here, so each knob that spreads this has to bring its own min and max.
 */
const cents = { control: "number", suffix: "¢" } as const;
/**
 * The limits follow the spread so that they override whatever count brings. Both 0 and 24 are
 * allowed because the pair 0 and 24 stands for the whole day, which is also what Reset writes; a
 * max of 23 would put that end value out of range.
 */
const hour = { ...count, min: 0, max: 24, suffix: "UTC h" } as const;
/** Percent points, unlike the engine's other percentages. */
const streakStep = { control: "number", min: -90, max: 300, step: 5 } as const;

/**
 * Decides whether the model's own knobs are drawn. It only reads the configuration, so hiding a
 * knob does not clear its field. After Reset moves the direction from "model" to "favorite", for
 * example, a crypto15mModelMinProb of 0.9985 is still stored, and the knob shows 99.85 again once
 * the direction goes back to the model.
 */
const followsModel = (config: AppConfig) => config.crypto15mDirectionMode === "model";
/**
 * Used as it stands for the two knobs about unfilled orders and negated for "Entry markup", so the
 * two sets never show together and one of them is always there. The test is for "maker" alone: a
 * further entry style would count as not a maker and bring up the markup knob.
 */
const entersAsMaker = (config: AppConfig) => config.crypto15mEntryStyle === "maker";
/**
 * Shows the two step knobs and the cap together. A step is a percentage that compounds: at +20 the
 * factor is 1.2 per loss, so seven losses give about 3.58 and eight about 4.3, which a cap of 4
 * cuts back to 4. The lowest step of −90 still leaves a factor of 0.1, so the size shrinks without
 * reaching zero or changing sign.
 */
const sizesByStreak = (config: AppConfig) => config.crypto15mStreakSizing;
/** A gate on an indicator needs the engine to compute it. */
const enableIndicators = (gate: number | null) =>
  isPositive(gate) ? { crypto15mIndicatorDetect: true } : null;

/**
 * Groups are drawn in this order and keyed by title, so each title must be unique. Limits, steps
 * and suffixes are in the unit the user types, which can differ from the stored one: "Stop-loss %"
 * takes 13 and stores 0.13. Put isGuard on a limit for which 0 means off, so that a typed −80 is
 * taken as 80 and does not end up as 0. Through alsoWrite, 55 in "Min RSI" also stores
 * crypto15mIndicatorDetect as true in the same patch; entering 0 adds nothing, so detection stays
 * as it was.
 */
export const advancedKnobs: readonly KnobGroup[] = [
  {
    title: "Entry",
    knobs: [
      essentialKnobs.direction,
      {
        ...percent,
        key: "crypto15mModelMinProb",
        label: "Model certainty ≥",
        min: 50,
        step: 0.5,
        visibleWhen: followsModel,
        hint: "Enter only when the model calls the side at least this likely.",
      },
      {
        ...cents,
        key: "crypto15mModelMinEdgeCents",
        label: "Min net edge",
        min: 0,
        max: 50,
        step: 0.5,
        visibleWhen: followsModel,
        hint: "Model probability minus the ask minus the taker fee must clear this.",
      },
      {
        ...cents,
        key: "crypto15mModelMaxBookGapCents",
        label: "Max book gap",
        min: 0,
        max: 100,
        isGuard: true,
        visibleWhen: followsModel,
        hint: "Safety guard: outside the final minute, skip when the model claims MORE edge than this against the live book — a live book that disagrees that much usually knows the open price better than we do (bad strike after a restart, etc). 0 = off.",
      },
      {
        key: "crypto15mModelFinalMinute",
        label: "Final-minute strikes",
        control: "select",
        options: [
          { id: true, label: "On (3-sigma gate)" },
          { id: false, label: "Off" },
        ],
        visibleWhen: followsModel,
        hint: "Allow entries inside the last 60s when the model is near-certain, the spot feed is live, and there's order runway.",
      },
      {
        key: "crypto15mModelAutopause",
        label: "Calibration guard",
        control: "select",
        options: [
          { id: true, label: "Auto-pause on drift" },
          { id: false, label: "Off" },
        ],
        visibleWhen: followsModel,
        hint: "Pause model entries when recent high-confidence calls stop landing; resumes when calibration recovers.",
      },
      {
        key: "crypto15mPairedMode",
        label: "Paired both-sides",
        control: "select",
        options: [
          { id: false, label: "Off (single side)" },
          { id: true, label: "On (tilt ladder)" },
        ],
        visibleWhen: followsModel,
        hint: "Buy BOTH sides when their combined cost is under the cap, and tilt 1x/2x/3x toward the model's underpriced side as its edge grows (3¢/6¢/10¢). Only at tilt=1x (equal contracts) does the paired position cap the loss at roughly fees. At 2x/3x the extra contracts on the tilted side make it a directional bet — if that side loses you can lose a substantial fraction of the stake, not just fees.",
      },
      {
        ...cents,
        key: "crypto15mPairedMaxCombinedCents",
        label: "Pair cost ≤",
        min: 50,
        max: 100,
        step: 0.5,
        // Both conditions are needed because crypto15mPairedMode can stay true after the direction
        // has left the model. Checking it alone would show this knob while the "Paired both-sides"
        // switch that governs it is hidden. With a limit of 100, asks of 52¢ and 47¢ total 99 and
        // qualify, while 52¢ and 50¢ total 102 and do not. A pair pays out 100¢, hence the max.
        visibleWhen: (config) => followsModel(config) && config.crypto15mPairedMode,
        hint: "Enter only when Up ask + Down ask totals at most this. 100¢ is the sweet spot (catches the at-the-money cluster); below ~99¢ starves it. The max is 100 — a >$1 pair pays less than it costs.",
      },
      essentialKnobs.entryWindow,
      essentialKnobs.favoriteFloor,
      essentialKnobs.skipAbove,
      {
        ...percent,
        key: "crypto15mMinDeltaPct",
        label: "Min move Δ",
        max: 50,
        step: 0.05,
        hint: "Required underlying move from the 15-min open (CoinGecko spot). 0 = off.",
      },
    ],
  },
  {
    title: "Exits",
    knobs: [
      essentialKnobs.stopLoss,
      {
        ...price,
        key: "crypto15mTakeProfit",
        label: "Take-profit",
        hint: "Cash out a bet when our side's real best bid reaches this price (e.g. 95¢) — locks in the win instead of riding to settlement. 0 = off.",
      },
      {
        key: "crypto15mSellIntoStrength",
        label: "Sell into strength",
        control: "select",
        options: [
          { id: false, label: "Off" },
          { id: true, label: "On (resting ask)" },
        ],
        hint: "On fill, rest a sell order at the target below so any price spike lifts it — fills as a maker (no fee) and catches moves between engine ticks. Only bets entered below the target qualify, so high-priced sniper entries are unaffected.",
      },
      {
        ...cents,
        key: "crypto15mSellStrengthCents",
        label: "Strength target",
        min: 50,
        max: 99,
        // Depends on the switch just above and not on the direction mode, so the target can be set
        // in all modes. The value is stored in whole-cent units, 80 for 80¢, while the
        // "Take-profit" price in this group is stored as a fraction such as 0.9. Code that
        // compares the two has to convert one first. The max of 99 keeps the resting sale below
        // the 100¢ that a winning contract settles at.
        visibleWhen: (config) => config.crypto15mSellIntoStrength,
        hint: "The resting sell price. Traders with a winning record elsewhere sell their winners at about 80¢ instead of riding to settlement.",
      },
      {
        ...wholePercent,
        key: "crypto15mStopLossPct",
        label: "Stop-loss %",
        isGuard: true,
        hint: "Sell once a position is down this % from what it cost (e.g. 20 = exit at −20%). Applies to every timeframe (5m/15m/1h) and works alongside the cents Stop-loss above — whichever hits first exits. 0 = off.",
      },
      {
        ...wholePercent,
        key: "crypto15mTakeProfitPct",
        label: "Take-profit %",
        hint: "Cash out once a position is up this % from what it cost (e.g. 20 = sell at +20%), measured on the real best bid. Works alongside the cents Take-profit above — whichever hits first sells. 0 = off.",
      },
    ],
  },
  {
    title: "Loss limits",
    knobs: [
      essentialKnobs.dailyLoss,
      {
        ...wholePercent,
        key: "crypto15mLifetimeLossLimitPct",
        label: "Lifetime loss limit",
        step: 5,
        suffix: "% bankroll",
        isGuard: true,
        hint: "Circuit-breaker: pause the engine once CUMULATIVE realized crypto loss reaches this % of your starting bankroll (survives history wipes). Default 50%. Raise it (or set 0 = off) to resume a tripped engine — this is the setting the 'lifetime loss limit reached' pause refers to.",
      },
      {
        key: "crypto15mLifetimeLossLimitUsd",
        label: "Lifetime limit $",
        control: "number",
        min: 0,
        max: 1_000_000,
        step: 10,
        suffix: "$ (overrides %)",
        isGuard: true,
        hint: "Absolute-dollar version of the lifetime breaker. When > 0 it takes precedence over the % setting. 0 = use the %.",
      },
    ],
  },
  {
    title: "Orders and hours",
    knobs: [
      {
        key: "takerRebatePct",
        label: "Taker rebate tier",
        control: "select",
        options: [
          { id: 0, label: "None" },
          { id: 3, label: "Bronze 3%" },
          { id: 8, label: "Silver 8%" },
          { id: 18, label: "Gold 18%" },
          { id: 32, label: "Platinum 32%" },
          { id: 44, label: "Diamond 44%" },
          { id: 50, label: "Obsidian 50%" },
        ],
        hint: "Your Polymarket Taker Rebate Program tier (shown in the Rewards section of Polymarket's website). Polymarket pays back this share of your taker fees daily, so the edge gates and backtests count fees net of it. Realised P&L still shows the fees actually paid.",
      },
      {
        key: "crypto15mEntryStyle",
        label: "Entry style",
        control: "select",
        options: wordOptions("crypto15mEntryStyle", {
          maker: { label: "Rest at bid (maker)" },
          taker: { label: "Cross spread (taker)" },
        }),
        hint: "Maker rests a limit at the bid: no spread paid, ~zero Polymarket fee, but it may not fill. Taker crosses the ask: always fills, pays spread + the full taker fee.",
      },
      {
        key: "crypto15mMakerCancelMin",
        label: "Cancel unfilled",
        control: "number",
        min: 0,
        max: 15,
        step: 0.5,
        suffix: "min left",
        visibleWhen: entersAsMaker,
        hint: "Give up on a resting entry this many minutes before the market closes. 0 = keep it until close.",
      },
      {
        key: "crypto15mMakerEscalate",
        label: "If still unfilled",
        control: "select",
        options: [
          { id: true, label: "Cross to taker" },
          { id: false, label: "Cancel it" },
        ],
        visibleWhen: entersAsMaker,
        hint: "At the cancel lead, a maker that hasn't filled rests no better — cross the spread (capped at 'Skip above') to actually get filled before close, or just cancel.",
      },
      {
        ...price,
        key: "crypto15mEntryDiff",
        label: "Entry markup",
        max: 20,
        // A maker rests at the bid and crosses nothing, so the markup has no use there and the
        // knob is hidden. Its max of 20 is in typed cents and replaces the one from the price
        // base, whereas the stored value is a fraction: Reset writes 0.02, which reads as 2. Reset
        // also sets the style to "maker", so that 0.02 stays out of sight until the user picks the
        // taker style.
        visibleWhen: (config) => !entersAsMaker(config),
        hint: "How far through the spread the limit order crosses to get filled.",
      },
      {
        ...hour,
        key: "crypto15mHoursStartUtc",
        label: "Trade from",
        hint: "Only enter between these UTC hours (collected data leans positive 00–12 UTC, negative in the US session). Same start/end or 0–24 = always.",
      },
      {
        ...hour,
        key: "crypto15mHoursEndUtc",
        label: "…until",
        hint: "End of the UTC entry window. A start later than the end wraps overnight (e.g. 22 → 6).",
      },
    ],
  },
  {
    title: "Sizing",
    knobs: [
      essentialKnobs.sizingMode,
      essentialKnobs.perBet,
      essentialKnobs.orderSize,
      essentialKnobs.maxLoss,
      {
        key: "crypto15mStreakSizing",
        label: "Streak sizing",
        control: "select",
        options: [
          { id: false, label: "Off" },
          { id: true, label: "On" },
        ],
        hint: "Scale the next bet by your settled win/loss run: each consecutive loss multiplies size by (1 + on-loss %), each win by (1 + on-win %). Reshapes variance (martingale-style recovery vs bigger drawdowns) — it does NOT add edge; recorded outcomes are streak-free. Max loss/bet and balance caps still apply.",
      },
      {
        ...streakStep,
        key: "crypto15mStreakLossPct",
        label: "On loss",
        suffix: "%/loss",
        visibleWhen: sizesByStreak,
        hint: "Size change per consecutive loss, compounding: +20 → 1.2× after one loss, 1.44× after two. Negative shrinks after losses instead.",
      },
      {
        ...streakStep,
        key: "crypto15mStreakWinPct",
        label: "On win",
        suffix: "%/win",
        visibleWhen: sizesByStreak,
        hint: "Size change per consecutive win. 0 = any win resets to base size. Positive presses winning streaks (anti-martingale); negative banks down after wins.",
      },
      {
        key: "crypto15mStreakMaxMult",
        label: "Streak cap",
        control: "number",
        min: 1,
        max: 100,
        step: 0.5,
        suffix: "× base",
        visibleWhen: sizesByStreak,
        hint: "Hard ceiling on the streak multiplier. At +20%/loss a 4× cap is reached after ~8 straight losses; the ramp holds there until the streak breaks.",
      },
      essentialKnobs.maxConcurrent,
      essentialKnobs.totalTakeProfit,
    ],
  },
  {
    title: "Signal gates",
    knobs: [
      {
        key: "crypto15mImbalanceGate",
        label: "Order-flow gate",
        control: "select",
        options: [
          { id: false, label: "Off" },
          { id: true, label: "Require confirm" },
        ],
        hint: "Optional entry gate: only enter when the order-book imbalance backs the side being bought (buy-pressure for Up, sell-pressure for Down). The first composable signal gate — off by default until you've validated the signal on recorded data.",
      },
      {
        key: "crypto15mImbalanceGateMin",
        label: "Gate confirm",
        control: "number",
        min: 0,
        max: 1,
        step: 0.05,
        suffix: "imb",
        hint: "Minimum |imbalance| (0–1) needed to confirm an entry. Higher = stricter. Only used when the order-flow gate is on.",
      },
      {
        ...count,
        key: "crypto15mMinRsi",
        label: "Min RSI",
        min: 0,
        max: 100,
        suffix: "0–100",
        alsoWrite: enableIndicators,
        hint: "Direction-aware momentum gate: an Up bet needs RSI ≥ this; a Down bet needs RSI ≤ (100 − this). Pair with a wide Entry window to enter early only on strong momentum. Needs Detect MACD/RSI (auto-enabled). 0 = off.",
      },
      {
        key: "crypto15mMinMacdHist",
        label: "Min MACD",
        control: "number",
        min: 0,
        max: 100_000,
        step: 0.1,
        suffix: "|hist|",
        alsoWrite: enableIndicators,
        hint: "Direction-aware: an Up bet needs MACD histogram ≥ this; a Down bet needs ≤ −this. Uses the signal-line histogram — its sign is scale-free across assets, unlike the raw MACD line. Needs Detect MACD/RSI (auto-enabled). 0 = off.",
      },
    ],
  },
];
