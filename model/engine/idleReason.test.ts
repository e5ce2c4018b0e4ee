/*
 * Tests the idle reasons by brute force. For each trial it draws random settings, tries a grid of
 * made-up candidates on the entry and sizing functions that the engine modules export, and
 * compares the result with the doubt that `describeEngine` reports. The two must agree in both
 * directions: a doubt where an order could pass is as wrong as silence where none can. The grid
 * stays small because prices, edges and minutes are taken only from around the configured bounds.
 * Rules are drawn before the other settings, since later draws are made against the config as
 * changed so far.
 */
import { expect, test } from "vitest";
import { sizeCopy } from "#engine/automation/copying/copyEngine";
import { decideEntry } from "#engine/automation/crypto/entryDecision";
import { sizeBet } from "#engine/automation/crypto/sizeBet";
import type { WindowReading } from "#engine/automation/crypto/windowReading";
import { fitOrder } from "#engine/automation/scripts/scriptRails";
import { findSkipReason } from "#engine/bot/entryGates";
import type { Signal } from "#engine/bot/signals";
import { planEntry } from "#engine/bot/sizePosition";
import { listTradingConditions } from "#engine/bot/tradingConditions";
import type { MarketQuote } from "#engine/markets/marketQuote";
import { countAffordable } from "#engine/money/dollars";
import { RandomSource } from "#engine/world/randomSource";
import { copyEntrySettings, listCopySizeSettings } from "#pages/automation/copy/copySettings";
import { advancedKnobs } from "#pages/automation/crypto/settings/advancedKnobs";
import { categoryFilter, engineCategorySettings } from "#pages/automation/main/categorySettings";
import {
  betSizing,
  orderPlacement,
  riskLimits,
  signalGates,
  signalSources,
} from "#pages/automation/main/mainEngineSettings";
import { scriptRailSettings } from "#pages/automation/scripts/scriptRailSettings";
import type { Setting } from "#ui/kit/settings/setting";
import { chipsPatch, maxOf, numberPatch } from "#ui/kit/settings/settingValues";
import { type AppConfig, type ConfigPatch, withDefaultConfig } from "../config/appConfig";
import { type EntryRule, ruleOperators } from "../config/entryRule";
import { describeEngine } from "./engineState";
import type { EngineName } from "./idleReason";
import { MIN_CONTRACTS } from "./minContracts";

/**
 * One engine's case. `canOrder` must reach its answer without the idle checks, or the comparison
 * would prove nothing.
 */
interface Trial {
  engine: EngineName;
  /** As the pages show them. */
  settings: readonly Setting[];
  /**
   * Patches that the listed settings can't produce, such as custom rules. It is applied first, so
   * a setting drawn later may overwrite it.
   */
  drawRules?: (random: RandomSource) => ConfigPatch;
  /** Whether the practice engine would place an order for any candidate at all. */
  canOrder: (config: AppConfig, balanceUsd: number) => boolean;
}

const DRAWS = 100;
/**
 * Copying needs a followed wallet, and `copyWallets` is not drawn below, so one is set here.
 * Otherwise the copy engine would be idle in every draw.
 */
const live = withDefaultConfig({ accountMode: "live", copyWallets: ["0x1"] });

/** Values on both sides of each bound: if one of them fits them all, it is here. */
const around = (...bounds: number[]) => bounds.flatMap((bound) => [bound - 0.01, bound, bound + 0.01]);
/**
 * The thresholds of the rules on one field, whatever their operator; `around` then tries both
 * sides of each, so strict and inclusive operators are both covered.
 */
const valuesOf = (rules: readonly EntryRule[], field: string) =>
  rules.filter((rule) => rule.field === field).map(({ value }) => value);

/**
 * Fields may repeat, so contradictory rules such as a cost of at least 60 and at most 40 can come
 * up, and so can an empty list.
 */
function drawRules(random: RandomSource, ranges: Record<string, [low: number, high: number]>): EntryRule[] {
  return Array.from({ length: random.whole(0, 3) }, () => {
    const [field, range] = random.pick(Object.entries(ranges));
    return { field, op: random.pick(ruleOperators), value: random.between(...range) };
  });
}

/**
 * Everything here besides the settings is favourable: no open positions, no losses, nothing spent.
 * A condition that still fails in `canOrder` therefore comes from the drawn config or the drawn
 * balance. The clock is fixed so that results don't depend on when the test runs.
 */
const situation = {
  now: Date.UTC(2026, 2, 4),
  isLive: true,
  hasWallet: true,
  openCount: 0,
  openedToday: 0,
  exposureUsd: 0,
  todayPnlUsd: 0,
  hasLostDay: false,
  lifetimePnlUsd: 0,
  bankrollUsd: 1000,
};

const trials: Trial[] = [
  {
    engine: "main",
    settings: [
      ...[signalSources, signalGates, betSizing, orderPlacement, riskLimits].flatMap(
        ({ settings }) => settings,
      ),
      categoryFilter,
      ...engineCategorySettings,
    ],
    // An empty list with `useRules` on is a wanted case: it must lead to the doubt about empty
    // rules.
    drawRules: (random) => ({
      useRules: random.chance(0.3),
      rules: drawRules(random, { costCents: [1, 99], edge: [0, 20], confidence: [0, 100] }),
    }),
    // Looks for one combination of price, source, category, edge and confidence that passes. The
    // conditions and the order size are tested first, because they don't depend on the signal and
    // can end the search early.
    canOrder(config, balanceUsd) {
      const conditions = listTradingConditions(
        { ...config, enableTrading: true },
        { ...situation, balanceUsd, cashUsd: balanceUsd },
      );
      if (conditions.some(({ state }) => state !== "ok")) return false;
      const { rules } = config;
      // Both sources' gates and the custom rules feed one list, so a value that suits whichever of
      // them applies is among the candidates.
      const edges = around(config.minEdgePtsWhale, config.minEdgePtsMomentum, ...valuesOf(rules, "edge"));
      const confidences = around(
        config.minConfidenceWhale,
        config.minConfidenceMomentum,
        ...valuesOf(rules, "confidence"),
      );
      // The extra 1.01 adds candidates of 1, 1.01 and 1.02 cents, so cheap contracts are tried
      // even when the configured bounds lie far higher.
      const prices = around(config.minEntryPriceCents, ...valuesOf(rules, "costCents"), 1.01);
      const sources = ["whale", "momentum"] as const;
      return prices.some((priceCents) => {
        const quote = { askCents: priceCents, midCents: priceCents - 0.5 };
        // A price at which the plan comes to no contracts is passed over; another price may still
        // do.
        if (planEntry(config, 0, quote, balanceUsd).contracts === 0) return false;
        return sources.some((source) =>
          categoryFilter.options.some(({ id: category }) =>
            edges.some((edgePts) =>
              confidences.some((confidence) => {
                const market = { category, closesAt: 0 };
                const signal = { source, market, at: 0, priceCents, edgePts, confidence } as Signal;
                return findSkipReason(signal, config) === null;
              }),
            ),
          ),
        );
      });
    },
  },
  {
    engine: "copy",
    settings: [...listCopySizeSettings(null), ...copyEntrySettings],
    // Only prices around the lowest permitted one are tried, as a dearer contract never makes the
    // same money go further. With a minimum of 20 these are 19.99, 20 and 20.01 cents. The copy
    // must have a size, and the balance must also pay for the smallest order.
    canOrder: (config, balanceUsd) =>
      around(Math.max(1.01, config.copyEntryMinCents)).some(
        (priceCents) =>
          sizeCopy(config, priceCents, balanceUsd) > 0 &&
          countAffordable(balanceUsd, priceCents) >= MIN_CONTRACTS,
      ),
  },
  {
    engine: "scripts",
    settings: scriptRailSettings,
    // The order asks for exactly the configured maximum. If `fitOrder` returns nothing, the
    // optional chain gives undefined, which is not null, so that counts as unable too.
    canOrder: (config) =>
      fitOrder(config, { mostCents: null, contracts: config.scriptMaxContracts }, 1, 0)?.refusal === null,
  },
  {
    engine: "crypto",
    // A streak is known to the engine only.
    settings: advancedKnobs
      .flatMap(({ knobs }) => knobs)
      .filter(({ key }) => key !== "crypto15mStreakSizing"),
    // The three asset choices cover no filter, every coin off, and a single coin.
    drawRules: (random) => ({
      crypto15mUseRules: random.chance(0.3),
      crypto15mRules: drawRules(random, { entryCost: [0.5, 0.99], minsLeft: [0, 15], edgeNetCents: [0, 40] }),
      crypto15mAssets: random.pick([null, [], ["BTC"]]),
      crypto15mAutosizeToMinNotional: random.chance(0.2),
    }),
    canOrder(config, balanceUsd) {
      const { crypto15mRules: rules, crypto15mAssets: coins } = config;
      // These are prices of the favorite in dollars, so those under 0.5 are dropped: the cheaper
      // side would no longer be the underdog.
      const prices = around(
        0.51,
        config.crypto15mEntryThreshold,
        config.crypto15mEntryMax,
        ...valuesOf(rules, "entryCost"),
      ).filter((price) => price >= 0.5);
      // The bound of 1 is always included because the final minute has a setting of its own, so
      // times just before and just after it must be tried.
      const minutes = around(1, config.crypto15mTimeDelayMin, ...valuesOf(rules, "minsLeft"));
      const edges = around(
        config.crypto15mModelMinEdgeCents,
        config.crypto15mModelMaxBookGapCents,
        ...valuesOf(rules, "edgeNetCents"),
      );
      // The coin list is tested apart, since the reading names no coin. A null list passes: its
      // length is undefined, not 0.
      return (
        coins?.length !== 0 &&
        prices.some((price) =>
          minutes.some((minsLeft) =>
            edges.some((edgeNetCents) => {
              const reading = readWindow(config, price, { minsLeft, edgeNetCents });
              // One side that is both chosen and large enough will do. The size uses that side's
              // own ask, so an underdog at 1 cent can pass where the favorite is too dear.
              return decideEntry(reading, config).sides.some(
                (side) => sizeBet(config, balanceUsd, reading.quote(side).askCents, 0).estContracts >= 5,
              );
            }),
          ),
        )
      );
    },
  },
];

/** A window in which all else speaks for the side that the settings buy. The underdog is as cheap as it can be. */
function readWindow(
  config: AppConfig,
  price: number,
  figures: Pick<WindowReading, "minsLeft" | "edgeNetCents">,
): WindowReading {
  // The sign turns the indicators toward the wanted side: for "favorite" the RSI is 100 and the
  // rest positive, otherwise the RSI is 0 and the rest negative.
  const lean = config.crypto15mDirectionMode === "favorite" ? 1 : -1;
  // The modulo keeps the hour within 0 to 23, so a start of 24 becomes 0. The hour is the first of
  // the configured window.
  const reading: Partial<WindowReading> = {
    ...figures,
    hourUtc: config.crypto15mHoursStartUtc % 24,
    favorite: "up",
    modelSide: "down",
    modelProb: 0,
    upProb: price,
    entryCost: price,
    upAsk: 0.2,
    downAsk: 0.2,
    deltaPct: 1,
    rsi: 50 + 50 * lean,
    macdHist: 1e9 * lean,
    bookImbalance: lean,
    quote: (side) => ({ askCents: 100 * (side === "up" ? price : 0.01) }) as MarketQuote,
  };
  return reading as WindowReading;
}

/**
 * Draws a change for one setting through the same patch helpers as the settings kit, so that the
 * limits between settings which those helpers apply hold here too.
 */
function drawSetting(random: RandomSource, setting: Setting, config: AppConfig): ConfigPatch {
  switch (setting.control) {
    case "number": {
      const { min = 0 } = setting;
      const most = Math.min(maxOf(setting, config) ?? 100, 100);
      // Both ends and a range of at most 5 above the minimum get their own draws. With 0 to 100,
      // an even draw alone would seldom hit the small values at which an order becomes too small.
      const typed = random.pick([
        min,
        most,
        random.whole(min, most),
        random.between(min, Math.min(most, min + 5)),
      ]);
      return numberPatch(setting, typed, config);
    }
    case "chips":
      return chipsPatch(setting, random.pick(setting.options).id, config);
    case "toggle":
      return { [setting.key]: random.chance(0.5) };
    // Hours stay as they are in `live`; the empty patch changes nothing.
    case "time":
      return {};
    default:
      return { [setting.key]: random.pick<{ id: unknown }>(setting.options).id };
  }
}

/**
 * Enabled, running and without a problem, so that the detail read below is about the settings.
 */
const trading = { isEnabled: true, isBackendRunning: true, problem: null };
const texts = { live: { title: "LIVE" }, off: { title: "" }, notConnected: { title: "" } };

test.each(trials)("the $engine engine is doubted only when its settings let no order pass", (trial) => {
  const { engine, settings, drawRules, canOrder } = trial;
  const report = { engine, isTrading: true, isConnected: true };
  // Each trial starts its own source from the same number, so one engine's draws don't shift
  // another's.
  const random = new RandomSource(7);
  let able = 0;
  const wrong: object[] = [];
  for (let draw = 0; draw < DRAWS; draw += 1) {
    let changes = drawRules?.(random) ?? {};
    for (const setting of settings) {
      // Later draws see earlier ones, as a setting's maximum or its chips can depend on the
      // config.
      if (random.chance(0.4))
        changes = { ...changes, ...drawSetting(random, setting, { ...live, ...changes }) };
    }
    const config = { ...live, ...changes };
    const balanceUsd = random.pick([0, 10, 100, 1000]);
    const { detail: doubt } = describeEngine({ ...trading, config, balanceUsd, report }, texts);
    const isAble = canOrder(config, balanceUsd);
    if (isAble) able += 1;
    // Records a mismatch of either kind along with the changes that led to it, so a failure shows
    // the settings to reproduce.
    if ((doubt === undefined) !== isAble) wrong.push({ doubt, balanceUsd, ...changes });
  }
  expect(wrong).toEqual([]);
  // Guards against a test that passes because nearly all draws end alike. With 100 draws, each
  // outcome must occur at least 6 times.
  expect(Math.min(able, DRAWS - able)).toBeGreaterThan(DRAWS / 20);
});
