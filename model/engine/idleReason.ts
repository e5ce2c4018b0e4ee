/*
 * Works out from the settings, and the balance if known, whether an engine could place an order at
 * all, and puts the first obstacle into words. Each engine has an ordered list of checks, which
 * `findIdleReason` runs until one gives a reason. Price, time and edge settings are turned into
 * lists of entry limits, which serve twice: a contradiction among them is a reason by itself, and
 * the lowest price they allow tells how much money the smallest order needs. Nothing here reads
 * the market, so null means only that the settings leave room for an order.
 */
import type { AppConfig } from "../config/appConfig";
import { cryptoCoins } from "../config/cryptoCoins";
import { type EntryLimit, findConflict, lowestAllowed } from "../config/entryLimits";
import { clamp } from "../values/clamp";
import { dropFloatError } from "../values/dropFloatError";
import { MIN_CONTRACTS } from "./minContracts";

/**
 * `checks` is keyed by this type, so a new name doesn't compile until it has a list there.
 */
export type EngineName = "main" | "crypto" | "copy" | "perps" | "scripts";

/** Why the settings let no order pass; null when they do. */
type Check = (config: AppConfig, balanceUsd: number | null) => string | null;

const emptyRules = "your custom rules are empty";

/** The conditions of the main engine that its settings alone decide. */
export const mainConditions = {
  // Null means no filter, while an empty list lets nothing through. Only the filters of sources
  // that are switched on count, and one that overlaps with the allowed categories is enough. With
  // "a" allowed, whales limited to "b" and momentum unfiltered, the result is null, because
  // momentum can still trade. With both sources off it is null as well; `signals` reports that
  // case.
  categories(config) {
    const allowed = config.allowedCategories;
    if (allowed?.length === 0) return "no category is allowed";
    const isOpen = (ids: string[] | null) => ids?.some((id) => allowed?.includes(id) ?? true) ?? true;
    const filters = [
      ...(config.tradeWhales ? [config.allowedWhaleCategories] : []),
      ...(config.tradeMomentum ? [config.allowedMomentumCategories] : []),
    ];
    return filters.length === 0 || filters.some(isOpen) ? null : "no category passes both filters";
  },
  signals({ tradeWhales, tradeMomentum, useRules, rules }) {
    if (!tradeWhales && !tradeMomentum) return "every signal source is switched off";
    return useRules && rules.length === 0 ? emptyRules : null;
  },
} satisfies Record<string, Check>;

/**
 * The order decides which reason the user reads when several apply. Size checks come after the
 * conflict checks, since a lowest price means little while the limits contradict each other.
 */
const checks: Record<EngineName, Check[]> = {
  main: [
    mainConditions.signals,
    mainConditions.categories,
    ({ tradingHoursEnabled, tradingDays }) =>
      tradingHoursEnabled && tradingDays.length === 0 ? "no active day is chosen" : null,
    ({ maxTotalExposureFraction }) => (maxTotalExposureFraction > 0 ? null : "“Max total exposure” is 0%"),
    (config) => findConflict(listMainLimits(config)),
    (config, balanceUsd) => {
      // The tightest of three caps counts. With a balance of $100, an exposure of 0.5 and a
      // reserve of 0.2, the share is min(0.5, 0.8), so $50; a hard maximum of $30 lowers that to
      // $30. If the balance is unknown, the hard maximum alone is used.
      const { hardMaxPositionUsd, maxTotalExposureFraction, minCashReserveFraction } = config;
      const share = Math.min(maxTotalExposureFraction, 1 - minCashReserveFraction);
      const mostUsd = Math.min(hardMaxPositionUsd, shareOf(balanceUsd, share) ?? hardMaxPositionUsd);
      return checkSize("an order", mostUsd, lowestEntryCents(config));
    },
  ],
  crypto: [
    ({ crypto15mAssets: coins }) =>
      cryptoCoins.some((coin) => coins?.includes(coin) ?? true) ? null : "every coin is switched off",
    ({ crypto15mUseRules, crypto15mRules }) =>
      crypto15mUseRules && crypto15mRules.length === 0 ? emptyRules : null,
    (config) => findConflict(listCryptoLimits(config)),
    (config, balanceUsd) => {
      const { crypto15mOrderSize, crypto15mBalancePct, crypto15mMaxLossPct: mostShare } = config;
      const isFixed = config.crypto15mSizingMode === "fixed";
      // Only the engine knows how far a streak, or the exchange's minimum, raises a bet.
      const canGrow = config.crypto15mStreakSizing || config.crypto15mAutosizeToMinNotional;
      // A fixed size can be judged without a balance, but only if nothing may raise it later.
      if (isFixed && !canGrow && crypto15mOrderSize < MIN_CONTRACTS) return describeTooSmall("a bet");
      // When the bet is fixed or may grow, the whole balance is the ceiling, cut only by the loss
      // cap; a cap of 0 means none. A 10% bet with a 5% cap on $100 leaves $5.
      const share = Math.min(isFixed || canGrow ? 1 : crypto15mBalancePct, mostShare > 0 ? mostShare : 1);
      return checkSize("a bet", shareOf(balanceUsd, share), lowestBetCents(config));
    },
  ],
  copy: [
    ({ copyWallets }) => (copyWallets.length === 0 ? "you follow no wallet yet" : null),
    ({ copyEntryMinCents, copyEntryMaxCents }) =>
      findConflict(listPriceLimits(copyEntryMinCents, copyEntryMaxCents)),
    ({ copySizingMode, copyFixedUsd, copyBalancePct, copyEntryMinCents }, balanceUsd) => {
      // A fixed amount can't exceed the balance. While the balance is unknown, the fixed amount is
      // still checked, whereas a percentage gives null and passes.
      const usd =
        copySizingMode === "fixed"
          ? Math.min(copyFixedUsd, balanceUsd ?? copyFixedUsd)
          : shareOf(balanceUsd, copyBalancePct);
      return checkSize("a copy", usd, Math.max(1, copyEntryMinCents));
    },
  ],
  perps: [
    ({ perpsSelectMode, perpsMarkets, perpsCategories }) =>
      (perpsSelectMode === "manual" ? perpsMarkets : perpsCategories).length === 0
        ? "no market is selected"
        : null,
  ],
  scripts: [
    ({ scriptMaxContracts }) => (scriptMaxContracts < MIN_CONTRACTS ? describeTooSmall("“Max size”") : null),
    ({ scriptMaxEntryCents }) => (scriptMaxEntryCents < 1 ? "“Max entry” is below 1¢" : null),
    ({ scriptMaxOpen }) => (scriptMaxOpen < 1 ? "“Max open/script” is 0" : null),
  ],
};

/**
 * Why the settings let no order of an engine pass, whatever the markets do, in words that follow "Enabled — ". Shares
 * of a balance that nobody knows count as enough.
 */
export function findIdleReason(
  engine: EngineName,
  config: AppConfig,
  balanceUsd: number | null,
): string | null {
  for (const check of checks[engine]) {
    const reason = check(config, balanceUsd);
    if (reason) return reason;
  }
  return null;
}

/** What the main engine pays at least for a contract. */
export function lowestEntryCents(config: AppConfig): number {
  // An order at the mid waits below the ask; any other may pay more.
  const offsetCents = config.orderStyle === "limit_mid" ? -1 : config.crossSpreadFallbackOffset;
  // The offset moves the lowest permitted price to what the order would pay. If 20 cents is the
  // lowest allowed, a mid order counts as 19 and an offset of 2 makes 22. The clamp keeps the
  // result between 1 and 99.
  return clamp(lowestAllowed(listMainLimits(config), "costCents", 1) + offsetCents, 1, 99);
}

/** What the crypto engine pays at least for a contract. */
export function lowestBetCents(config: AppConfig): number {
  // In the other modes the side bought may be the cheap one, and the limits on `entryCost` say
  // nothing about its price, so the lowest is 1 cent.
  if (config.crypto15mDirectionMode !== "favorite") return 1;
  // Crypto limits are in dollars, unlike the main engine's: 0.62 becomes 62 cents.
  return 100 * lowestAllowed(listCryptoLimits(config), "entryCost", 0.01);
}

export function describeTooSmall(what: string): string {
  return `${what} is below the exchange's minimum of ${MIN_CONTRACTS} contracts`;
}

/** Null when this much money buys the smallest order at this price. */
function checkSize(what: string, usd: number | null, priceCents: number): string | null {
  // Both sides are cleaned before they are compared, because 0.29 * 100 gives 28.999999999999996
  // and money that is exactly enough would otherwise count as too little.
  const isEnough = usd === null || dropFloatError(usd * 100) >= dropFloatError(MIN_CONTRACTS * priceCents);
  return isEnough ? null : describeTooSmall(what);
}

function shareOf(balanceUsd: number | null, share: number): number | null {
  // A share of zero or less needs no balance: it comes to nothing whatever the balance is, so the
  // size check can still fail. Only a positive share of an unknown balance is unknown.
  return share > 0 && balanceUsd === null ? null : share * (balanceUsd ?? 0);
}

/**
 * Both bounds are inclusive, so 40 and 40 still leave one price.
 */
function listPriceLimits(minCents: number, maxCents: number): EntryLimit[] {
  return [
    { field: "costCents", op: ">=", value: minCents, name: "“Min entry price”" },
    { field: "costCents", op: "<=", value: maxCents, name: "“Max entry price”" },
  ];
}

/** Custom rules take the place of the gates. */
function listMainLimits({
  useRules,
  rules,
  minEntryPriceCents,
  maxEntryPriceCents,
}: AppConfig): EntryLimit[] {
  // With custom rules on, a minimum entry price of 20 no longer affects `lowestEntryCents` either.
  return useRules ? rules : listPriceLimits(minEntryPriceCents, maxEntryPriceCents);
}

/** Custom rules take the place of the entry window only. */
function listCryptoLimits(config: AppConfig): EntryLimit[] {
  // The custom rules are spread into a new array because limits are pushed onto it below; pushing
  // onto the config's own array would add to the user's rules on each call.
  const { crypto15mDirectionMode: direction, crypto15mModelMaxBookGapCents: mostGapCents } = config;
  const limits: EntryLimit[] = config.crypto15mUseRules
    ? [...config.crypto15mRules]
    : [{ field: "minsLeft", op: "<=", value: config.crypto15mTimeDelayMin }];
  // Outside "model", `entryCost` is the favorite's price even when the underdog is bought.
  if (direction !== "model") {
    limits.push(
      { field: "entryCost", op: ">=", value: 0.5, name: "a favorite's price, 50¢ or more," },
      { field: "entryCost", op: ">=", value: config.crypto15mEntryThreshold, name: "“Favorite ≥”" },
    );
  }
  if (direction === "favorite") {
    limits.push({ field: "entryCost", op: "<=", value: config.crypto15mEntryMax, name: "“Skip above”" });
  }
  if (direction !== "model") return limits;
  // This must be added before the gap test below, which reads the lowest `minsLeft` from the same
  // list.
  if (!config.crypto15mModelFinalMinute) limits.push({ field: "minsLeft", op: ">", value: 1 });
  if (config.crypto15mPairedMode) return limits;

  const leastEdgeCents = config.crypto15mModelMinEdgeCents;
  limits.push({ field: "edgeNetCents", op: ">=", value: leastEdgeCents, name: "“Min net edge”" });
  // The gap cap is listed only if it is above 0 and the limits keep entries out of the final
  // minute. It can then clash with the edge: at least 12 cents and at most 8 leaves nothing. If
  // later entries are possible, the cap is left out, so it can't cause a false conflict.
  const isGapLimited = mostGapCents > 0 && lowestAllowed(limits, "minsLeft", 0) >= 1;
  return isGapLimited
    ? [...limits, { field: "edgeNetCents", op: "<=", value: mostGapCents, name: "“Max book gap”" }]
    : limits;
}
