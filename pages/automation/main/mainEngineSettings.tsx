/*
 * Describes the main engine's settings as data: groups of controls in which each entry names the
 * config key it edits, its unit and its limits. Shared fragments for units are spread into the
 * entries, and what is written after the spread overrides them. Hints and the visibility and lock
 * conditions may be functions of the config, so one setting can react to another. Nothing here
 * reads or writes the config itself.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { RuleField } from "#ui/kit/rules/RuleConditionsEditor";
import type { Setting } from "#ui/kit/settings/setting";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { describeReach } from "../widgets/describeReach";
import { paperSentence } from "../widgets/paperSentence";
import { Stakes } from "../widgets/Stakes";

/** One section of the page. */
export interface SettingsGroup {
  title: string;
  description: string;
  settings: readonly Setting[];
  /**
   * Optional advice beyond the description; of the groups here, the trading hours have one.
   */
  tip?: string;
}

/**
 * The fragments are "as const" so that control keeps its literal type. Widened to string, it would
 * no longer fit the Setting type after being spread.
 */
const points = { control: "number", suffix: "pts" } as const;
const percent = { control: "number", suffix: "%" } as const;
/**
 * The limits and the step are in the percent shown, not in the stored fraction: 20 in the field
 * stands for 0.2 in the config. Give overrides in percent too.
 */
const fraction = { ...percent, storedAs: "fraction", min: 0, max: 100, step: 5 } as const;
const cents = { control: "number", suffix: "¢" } as const;
/**
 * Has no lower limit of its own. Entries that need one add it, as the starting bankroll does with
 * min 0.
 */
const dollars = { control: "number", prefix: "$", step: 5 } as const;
const seconds = { control: "number", suffix: "s" } as const;
/**
 * Starts at 1, so a cap built on it can't use 0 for "no limit". The daily position cap has a
 * separate toggle for that.
 */
const count = { control: "number", min: 1, isWhole: true } as const;

/** For either question before the start. */
export const mainStartNote = (
  <>
    <Stakes engine="main" />
    <PracticeNote />
  </>
);

/**
 * The same config key that the engine's start button changes, so this toggle asks its own question
 * with the same note. The question is tied to the value true; switching off needs no confirmation.
 */
export const environmentSettings: readonly Setting[] = [
  {
    control: "toggle",
    key: "enableTrading",
    label: "Auto-trading enabled",
    // The paper sentence is joined on without a space, so it has to bring its own leading space or
    // be empty.
    hint: (config) =>
      `When ON, the main bot places REAL orders with your Polymarket balance.${paperSentence(config)} When off, signals still stream in but nothing is placed.`,
    confirm: {
      when: true,
      title: "Start LIVE trading?",
      body: "The bot will place REAL orders with your Polymarket balance. This is not a simulation.",
      note: mainStartNote,
      confirmLabel: "Start trading",
      danger: true,
    },
  },
];

export const signalSources: SettingsGroup = {
  title: "Signal sources",
  description:
    "Toggle whole signal sources on/off. Off means the scanners still run but the trader ignores them.",
  settings: [
    {
      control: "toggle",
      key: "tradeWhales",
      label: "Trade whale signals",
      hint: "Follow $2.5k+ taker orders into the same side.",
    },
    {
      control: "toggle",
      key: "tradeMomentum",
      label: "Trade momentum signals",
      hint: "Fade clusters of trades against the underdog.",
    },
  ],
};

/**
 * These limits decide which signals the trader acts on. By the description's definition, a
 * confidence of 62 on a market priced at 55¢ has 7 points of edge. Entry prices run from 1 to 99
 * cents, the span between a sure loss and a sure win. For the resolution time 0 is the loosest
 * value, not the strictest, because it lifts the limit.
 */
export const signalGates: SettingsGroup = {
  title: "Signal gates",
  description:
    "Higher thresholds = fewer, higher-quality trades. Edge is confidence minus market-implied probability.",
  settings: [
    {
      ...points,
      key: "minEdgePtsWhale",
      label: "Min edge (whales)",
      step: 0.5,
      hint: "Pts of edge required for a whale signal to fire",
    },
    { ...points, key: "minEdgePtsMomentum", label: "Min edge (momentum)", step: 0.5 },
    { ...percent, key: "minConfidenceWhale", label: "Min confidence (whales)" },
    { ...percent, key: "minConfidenceMomentum", label: "Min confidence (momentum)" },
    { ...cents, key: "minEntryPriceCents", label: "Min entry price", min: 1, max: 99 },
    { ...cents, key: "maxEntryPriceCents", label: "Max entry price", min: 1, max: 99 },
    {
      ...seconds,
      key: "maxSignalAgeSec",
      label: "Max signal age",
      step: 10,
      hint: "Older signals are skipped",
    },
    {
      control: "number",
      key: "maxResolutionDays",
      label: "Max resolution time",
      min: 0,
      isGuard: true,
      suffix: "days",
      hint: "Skip markets that won't resolve for longer than this (e.g. long-dated politics bets that tie up capital for months). 0 = no limit.",
    },
    {
      control: "toggle",
      key: "contrarianOnly",
      label: "Contrarian only (momentum)",
      hint: "Only fade markets where the cluster runs against current price",
    },
  ],
};

/**
 * The figures that a custom entry rule can test. Each default is in the unit its label names: 60
 * out of 100, 5 points, 50 cents.
 */
export const entryRuleFields: readonly RuleField[] = [
  { key: "confidence", label: "Confidence (0–100)", dflt: 60 },
  { key: "edge", label: "Edge (pts)", dflt: 5 },
  { key: "costCents", label: "Entry cost (¢)", dflt: 50 },
];

/**
 * Any mode other than "contracts" counts as percent, so one pair of size fields shows whatever the
 * mode holds.
 */
const sizesInContracts = (config: AppConfig) => config.sizingMode === "contracts";
const contractSize = { ...count, visibleWhen: sizesInContracts };
/**
 * The min of 0.1 and the step of 0.5 must follow the spread to replace the 0 and 5 of the fraction
 * fragment. The max of 100 still comes from there.
 */
const balanceShare = {
  ...fraction,
  min: 0.1,
  step: 0.5,
  // The exact opposite of the condition for contracts, so the two pairs never show together and
  // never both vanish.
  visibleWhen: (config: AppConfig) => !sizesInContracts(config),
};

/**
 * Only the two pairs of Min and Max sizes depend on the mode. The edges that mark the ends of the
 * ramp, the hard cap, the reserve and the exposure limit have no visibleWhen and stay in view in
 * both modes.
 */
export const betSizing: SettingsGroup = {
  title: "Bet sizing",
  description:
    "Each trade ramps from your Min to your Max by signal strength (bigger bets on higher-conviction signals). Choose whether that's a % of your balance or a fixed number of contracts — the hard cap and reserves apply either way.",
  settings: [
    {
      control: "choices",
      key: "sizingMode",
      label: "Sizing mode",
      options: wordOptions("sizingMode", {
        percent: { label: "% of balance" },
        contracts: { label: "Fixed contracts" },
      }),
    },
    {
      ...contractSize,
      key: "minContracts",
      label: "Min contracts",
      hint: "weak signals · Polymarket minimum is 5",
    },
    { ...contractSize, key: "maxContracts", label: "Max contracts", hint: "high-conviction signals" },
    { ...balanceShare, key: "minSizeFraction", label: "Min size", hint: "% of balance on weak signals" },
    {
      ...balanceShare,
      key: "maxSizeFraction",
      label: "Max size",
      hint: "% of balance on high-conviction signals",
    },
    { ...points, key: "sizingBaseEdge", label: "Min-size edge", hint: "bet Min at/under this edge" },
    { ...points, key: "sizingMaxEdge", label: "Max-size edge", hint: "bet Max at/over this edge" },
    {
      ...dollars,
      key: "hardMaxPositionUsd",
      label: "Hard cap per trade",
      isGuard: true,
      // With useRules on, the reach is worked out for 99¢, the highest entry price the fields
      // accept, instead of the Max entry price. With rules off and a maximum of 70, it is worked
      // out for 70¢. An empty result falls through to the general text, which is why this uses ||
      // and not ??.
      hint: ({ hardMaxPositionUsd, useRules, maxEntryPriceCents }) =>
        describeReach(hardMaxPositionUsd, useRules ? 99 : maxEntryPriceCents) ||
        "$ ceiling — applies in both modes",
    },
    {
      ...fraction,
      key: "minCashReserveFraction",
      label: "Min cash reserve",
      isGuard: true,
      max: 99,
      step: 1,
      hint: "kept uninvested",
    },
    {
      ...fraction,
      key: "maxTotalExposureFraction",
      label: "Max total exposure",
      hint: "across all open trades",
    },
    {
      ...dollars,
      key: "startBankrollUsd",
      label: "Starting bankroll",
      min: 0,
      step: 50,
      hint: "0 = auto-detect",
    },
  ],
};

/**
 * The choice ids, such as limit_cross, are the values of orderStyle, while the labels are for
 * display. The expiration shows 0 for "never", but the config holds null in that case, so code
 * that reads it must expect null and not 0.
 */
export const orderPlacement: SettingsGroup = {
  title: "Order placement",
  description: "How the bot translates a signal into an actual Polymarket order.",
  settings: [
    {
      control: "choices",
      key: "orderStyle",
      label: "Order style",
      options: wordOptions("orderStyle", {
        limit_cross: { label: "limit-cross" },
        limit_mid: { label: "limit-mid" },
        market: { label: "market" },
      }),
      hint: "limit-cross hits the opposite side's best bid (highest fill rate).",
    },
    { ...cents, key: "crossSpreadFallbackOffset", label: "Cross fallback offset" },
    {
      ...seconds,
      key: "orderExpirationSec",
      label: "Order expiration",
      storedAs: "nullForNone",
      step: 10,
      hint: "Auto-cancel if unfilled this long. 0 = never",
    },
  ],
};

/**
 * Combines caps on the number of positions, limits that work by the day, and lifetime limits. Mind
 * the signs: the daily loss is entered as a positive amount and stored as a negative one, so 50
 * becomes -50, while the lifetime limit in dollars is stored as entered. For the loss and profit
 * limits 0 means off, except that 0 lifetime dollars hands over to the percentage.
 */
export const riskLimits: SettingsGroup = {
  title: "Concurrency & risk",
  description: "Hard caps that prevent runaway exposure when many signals fire at once.",
  settings: [
    { ...count, key: "maxOpenPositions", label: "Max open positions" },
    { ...count, key: "maxPositionsPerEvent", label: "Max positions per event" },
    {
      ...count,
      key: "maxDailyNewPositions",
      label: "Max new positions / day",
      step: 5,
      // The toggle below locks this field, and the hint reads the same flag, so the lock and its
      // explanation appear together.
      disabledWhen: (config) => config.unlimitedDailyNewPositions,
      // Gives false instead of a text while the cap is in force, which leaves the field without a
      // hint.
      hint: (config) => config.unlimitedDailyNewPositions && "Disabled — unlimited mode is on",
    },
    {
      control: "toggle",
      key: "unlimitedDailyNewPositions",
      label: "Unlimited daily new positions",
      hint: "Off = enforce the daily cap above. On = the only entry limit is Max open positions.",
    },
    {
      ...dollars,
      key: "stopLossOnDay",
      label: "Max daily loss",
      storedAs: "negative",
      min: 0,
      hint: "Halts new entries once today's loss reaches this. 0 = off",
    },
    {
      control: "toggle",
      key: "flattenOnDailyStop",
      label: "Sell out on daily loss",
      hint: "Off = only halt new entries (open positions ride to settlement). On = also market-sell every open position when the daily loss limit trips, hard-capping the day's loss.",
    },
    {
      ...dollars,
      key: "takeProfitOnDay",
      label: "Daily take-profit",
      hint: "Halts new entries when reached. 0 = disabled",
    },
    {
      ...fraction,
      key: "takeProfitPct",
      label: "Per-position take-profit %",
      width: "double",
      hint: "Actively SELLS an open position once its live best bid is worth this % more than it cost (e.g. 20 = cash out at +20%), instead of holding to settlement. Percent auto-scales to entry price: a ~$1 favorite can't reach it and naturally holds. Unlike the daily take-profit (which only halts new entries), this closes individual winners. 0 = off.",
    },
    {
      ...fraction,
      key: "lifetimeLossLimitPct",
      label: "Lifetime loss limit",
      isGuard: true,
      width: "double",
      hint: "Circuit-breaker: pause whale/momentum entries once TOTAL realized loss reaches this % of your starting bankroll (survives history wipes; the daily stop re-arms every midnight — this one doesn't). Default 50%. Raise or set 0 (off) to resume a tripped engine.",
    },
    {
      ...dollars,
      key: "lifetimeLossLimitUsd",
      label: "Lifetime limit $",
      isGuard: true,
      min: 0,
      step: 10,
      hint: "Absolute-$ version of the lifetime breaker; when > 0 it overrides the %. 0 = use the %",
    },
  ],
};

/**
 * The lower-case ids are what tradingDays stores, the upper-case names are what the chips show:
 * "Mon" becomes mon and MON. Changing an id would leave stored days without a matching chip.
 */
const weekdays = ["Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"].map((day) => ({
  id: day.toLowerCase(),
  label: day.toUpperCase(),
}));
/**
 * Spread into the fields that matter only with a weekly window. The toggle that turns the window
 * on must go without it, or it would be locked while off and could never be switched on.
 */
const partOfWindow = { disabledWhen: (config: AppConfig) => !config.tradingHoursEnabled };

/** Changes with summer time, which the stored offset doesn't follow. */
const ownUtcOffsetMin = () => 0 - new Date().getTimezoneOffset();

export const tradingHours: SettingsGroup = {
  title: "Trading hours",
  description:
    "Optionally restrict the bot to only trade during certain hours and days. Polling, resolution, and signal scanning still run 24/7 — only new entries are gated.",
  settings: [
    { control: "toggle", key: "tradingHoursEnabled", label: "Restrict trading to a weekly window" },
    {
      ...partOfWindow,
      control: "time",
      key: "tradingHoursStart",
      label: "Start (HH:MM)",
      // getTimezoneOffset counts minutes behind UTC, so its sign is flipped before the comparison.
      // A computer in New York reports 300 in winter, which becomes -300 and matches a stored
      // -300. In summer it reports 240, the stored -300 no longer matches, and the second text
      // appears.
      hint: ({ tradingTimezoneOffsetMin }) =>
        tradingTimezoneOffsetMin === ownUtcOffsetMin()
          ? "Local time, 24h format"
          : "At the UTC offset set here, which is not your local time",
    },
    {
      ...partOfWindow,
      control: "time",
      key: "tradingHoursEnd",
      label: "End (HH:MM)",
      hint: "Same day or next-morning (overnight ranges supported)",
    },
    {
      ...partOfWindow,
      control: "number",
      key: "tradingTimezoneOffsetMin",
      label: "UTC offset (minutes)",
      step: 30,
      // A function and not a fixed text, so the offset of this computer is worked out whenever the
      // hint is asked for and follows a clock change while the app stays open.
      hint: () =>
        `0 = UTC · -300 = US Eastern (winter) · -240 = US Eastern (summer) · ${ownUtcOffsetMin()} = this computer now`,
    },
    {
      ...partOfWindow,
      control: "chips",
      key: "tradingDays",
      label: "Active days",
      options: weekdays,
      isSorted: true,
      width: "full",
    },
  ],
  tip: "sports markets settle on event clocks — restrict to evenings (19:00–23:30) if you only want trades around U.S. prime time. Late-night liquidity gets thin and the bot's edge can decay.",
};

export const loopCadence: SettingsGroup = {
  title: "Loop cadence",
  description: "How often each subsystem runs. Lower = more API calls; higher = laggier.",
  settings: [
    { ...seconds, key: "tradeScanInterval", label: "Trade scan interval", step: 5 },
    { ...seconds, key: "positionPollInterval", label: "Position poll interval", step: 5 },
    { ...seconds, key: "balancePollInterval", label: "Balance poll interval", step: 5 },
    { ...seconds, key: "resolutionCheckInterval", label: "Resolution check", step: 30 },
    { ...seconds, key: "whaleScanInterval", label: "Whale scan interval", step: 10 },
    { ...seconds, key: "momentumScanInterval", label: "Momentum scan interval", step: 10 },
    { ...seconds, key: "marketRefreshInterval", label: "Market refresh interval", step: 30 },
  ],
};

/**
 * Applied before the signal gates: what a scanner drops here never reaches them, so loosening a
 * gate can't bring it back. The entry price here is a plain fraction of 1, unlike the cents of the
 * gates, so 0.05 here equals 5 there.
 */
export const scannerThresholds: SettingsGroup = {
  title: "Whale + momentum scanner thresholds",
  description: "Lower thresholds = more raw signals (which the trade gates will further filter).",
  settings: [
    { ...dollars, key: "minWhaleUsd", label: "Min whale $", step: 500 },
    { ...percent, key: "minWhaleConfidence", label: "Min whale confidence" },
    {
      control: "number",
      key: "minEntryPriceFrac",
      label: "Min entry price (whale)",
      min: 0,
      max: 1,
      step: 0.05,
      suffix: "of 1",
    },
  ],
};
