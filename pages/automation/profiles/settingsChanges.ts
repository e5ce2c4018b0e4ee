/*
 * Compares two configs for one engine and returns the differences as rows of label, old text and
 * new text. A table per scope names the settings that matter, plus functions for what no settings
 * table covers. listSettingsChanges narrows that table to what has an effect now, describes each
 * entry under both configs and drops rows whose texts are equal. The describe and name helpers
 * therefore decide what counts as a change: two values that read the same are no change, and an
 * empty result means that there is nothing to ask about.
 */
import type { AppConfig, ConfigKey } from "#model/config/appConfig";
import { isExit, sellsOut } from "#model/config/engineExits";
import type { EntryRule } from "#model/config/entryRule";
import { findIdleReason } from "#model/engine/idleReason";
import { profileScopeOfKey, profileScopes } from "#model/profiles/profileScopes";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { formatCentsExact, formatUsd } from "#ui/kit/formatters";
import type { RuleField } from "#ui/kit/rules/RuleConditionsEditor";
import type { ChipsSetting, Setting } from "#ui/kit/settings/setting";
import { ignoresSign, shownNumber } from "#ui/kit/settings/settingValues";
import { copyEntrySettings, copyLossSettings, listCopySizeSettings } from "../copy/copySettings";
import { isFollowed } from "../copy/useCopyEngine";
import { cryptoWindows } from "../crypto/cryptoWindows";
import { advancedKnobs } from "../crypto/settings/advancedKnobs";
import { cryptoRuleFields } from "../crypto/settings/cryptoRules";
import { categoryFilter, engineCategorySettings } from "../main/categorySettings";
import {
  betSizing,
  entryRuleFields,
  orderPlacement,
  riskLimits,
  scannerThresholds,
  signalGates,
  signalSources,
} from "../main/mainEngineSettings";
import { advancedPerpsKnobs } from "../perps/settings/perpsKnobs";
import { scriptRailSettings } from "../scripts/scriptRailSettings";
import { describePerpsMarkets } from "./profileSummaryChips";

interface SettingsChange {
  label: string;
  before: string;
  after: string;
}

/**
 * May return rows whose two texts are equal, since listSettingsChanges filters them out at the
 * end.
 */
type ListChanges = (before: AppConfig, after: AppConfig) => SettingsChange[];

/**
 * The first two lists count in full only while the engine is on. listForHeld is consulted in
 * either case, because open positions outlive the switch.
 */
interface ScopeSettings {
  /** What decides which orders it places, and how much it can spend or lose. */
  settings: readonly Setting[];
  /** The same for what no settings table holds. */
  listOthers?: ListChanges;
  /** What changes for the positions that it holds, also while it is off. */
  listForHeld?: ListChanges;
}

/** What others than the engine of its scope trade by, and whether they are on. */
const settingsOfOthers: { [Key in ConfigKey]?: (config: AppConfig) => boolean } = {
  ...Object.fromEntries(scriptRailSettings.map(({ key }) => [key, areScriptsOn])),
  // Stands in the main engine's list, yet still counts with that engine off as long as crypto or
  // copy trading is on.
  startBankrollUsd: ({ crypto15mEnabled, copyEnabled }) => crypto15mEnabled || copyEnabled,
  crypto15mInterval: areScriptsOn,
  takerRebatePct: ({ crypto15mEnabled }) => crypto15mEnabled,
};

/**
 * Used twice below: the crypto scope takes all of them, the main scope those whose key belongs to
 * its own profiles.
 */
const cryptoKnobs = advancedKnobs.flatMap(({ knobs }) => knobs);

/** No page has a control for them, but profiles from elsewhere may set them. */
const hiddenSettings = {
  main: [
    { control: "toggle", key: "tradeConvergence", label: "Trade convergence signals" },
    { control: "number", key: "minMomentumConfidence", label: "Min momentum confidence", suffix: "%" },
    { control: "number", key: "minMomentumEdge", label: "Min momentum edge", suffix: "pts" },
    { control: "number", key: "minWhaleEdge", label: "Min whale edge", suffix: "pts" },
  ],
  crypto: [
    { control: "toggle", key: "crypto15mAutosizeToMinNotional", label: "Raise bets to the smallest order" },
    { control: "toggle", key: "crypto15mTakerFak", label: "Cancel what doesn't fill at once" },
    {
      control: "number",
      key: "crypto15mModelFmMaxBookGapCents",
      label: "Final-minute book gap",
      suffix: "¢",
    },
    { control: "number", key: "crypto15mPairedTilt1Cents", label: "First tilt of pairs", suffix: "¢" },
    { control: "number", key: "crypto15mPairedTilt2Cents", label: "Second tilt of pairs", suffix: "¢" },
    { control: "number", key: "crypto15mPairedTilt3Cents", label: "Third tilt of pairs", suffix: "¢" },
  ],
  copy: [
    { control: "toggle", key: "copyMirrorReductions", label: "Sell with the wallet" },
    {
      control: "number",
      key: "copyReduceThreshold",
      label: "Smallest sale to follow",
      storedAs: "fraction",
      suffix: "%",
    },
  ],
} satisfies Partial<Record<ProfileScope, Setting[]>>;

/**
 * Labels are adapted here where the original one is clear only on its own settings page. Entries
 * that hold for neither engine state nor config are sorted out later, so a scope can list
 * everything that might matter.
 */
const scopeSettings: Record<ProfileScope, ScopeSettings> = {
  main: {
    settings: [
      ...signalSources.settings,
      categoryFilter,
      ...engineCategorySettings.map(nameCategories),
      ...signalGates.settings,
      ...betSizing.settings.map(nameBankroll),
      ...orderPlacement.settings,
      ...riskLimits.settings,
      ...scannerThresholds.settings,
      ...hiddenSettings.main,
      // The rebate, which the crypto engine reckons with.
      ...cryptoKnobs.filter(({ key }) => profileScopeOfKey(key) === "main"),
      ...scriptRailSettings.map(nameScripts),
    ],
    // Rules, signal types and hours are lists or groups of keys, so each is condensed into one
    // text that can be compared as a whole.
    listOthers: (before, after) => [
      { label: "Custom entry rules", before: describeRules(before), after: describeRules(after) },
      {
        label: "Momentum signal types",
        before: nameAllowed(before.allowedMomentumSignalTypes),
        after: nameAllowed(after.allowedMomentumSignalTypes),
      },
      { label: "Trading hours", before: describeWeek(before), after: describeWeek(after) },
    ],
    // Kept out of listOthers so that it is compared with the engine off, too.
    listForHeld: (before, after) => [
      { label: "Sells every position", before: describeSellOut(before), after: describeSellOut(after) },
    ],
  },
  crypto: {
    settings: [
      {
        control: "choices",
        key: "crypto15mInterval",
        label: "Window, also of armed scripts",
        options: cryptoWindows,
      },
      ...cryptoKnobs,
      ...hiddenSettings.crypto,
    ],
    // The price limit is derived from several settings, so a new direction mode can change this
    // row although both thresholds stay as they are.
    listOthers: (before, after) => [
      {
        label: "Coins",
        before: nameAllowed(before.crypto15mAssets),
        after: nameAllowed(after.crypto15mAssets),
      },
      { label: "Buys contracts up to", before: describeDearest(before), after: describeDearest(after) },
      { label: "Custom entry rules", before: describeCryptoRules(before), after: describeCryptoRules(after) },
    ],
  },
  copy: {
    settings: [
      ...listCopySizeSettings(null),
      ...copyEntrySettings,
      ...copyLossSettings,
      ...hiddenSettings.copy,
    ],
    // Counts alone would hide a swap. Going from wallets A and B to B and C gives "2" before and
    // "2 (1 new, with what they hold)" after, so the row survives the comparison. The addition
    // about holdings goes by the new config's copyOnlyNewEntries.
    listOthers: ({ copyWallets: before }, { copyWallets: after, copyOnlyNewEntries }) => {
      const newCount = after.filter((wallet) => !isFollowed(before, wallet)).length;
      const held = copyOnlyNewEntries ? "" : ", with what they hold";
      return [
        {
          label: "Followed wallets",
          before: String(before.length),
          after: newCount > 0 ? `${after.length} (${newCount} new${held})` : String(after.length),
        },
      ];
    },
    // Gives a row only if a wallet followed before is missing afterwards. Wallets that are merely
    // added leave the list empty.
    listForHeld: ({ copyWallets: before }, { copyWallets: after }) =>
      before.every((wallet) => isFollowed(after, wallet))
        ? []
        : [
            {
              label: "Copies of wallets that go",
              before: "sold with them",
              after: "stay until you sell them",
            },
          ],
  },
  perps: {
    settings: advancedPerpsKnobs.flatMap(({ knobs }) => knobs),
    // Uses the names and not the chip text, in which two different picks of equal size would look
    // alike.
    listOthers: (before, after) => [
      { label: "Markets", before: namePerpsMarkets(before), after: namePerpsMarkets(after) },
    ],
  },
};

/**
 * What the engine of `scope` could spend or lose another amount by. One that is off can still sell what it holds, and
 * others may trade by its settings.
 */
export function listSettingsChanges(
  scope: ProfileScope,
  before: AppConfig,
  after: AppConfig,
  balanceUsd: number | null,
): SettingsChange[] {
  // Both configs are judged by the same table, and the switch is read from the old one: it tells
  // whether the engine is running at the moment of the change.
  const { settings, listOthers, listForHeld } = scopeSettings[scope];
  const isOn = before[profileScopes[scope].switchKey];
  // With the engine off, a setting stays in the list if it is an exit or if something else that is
  // on trades by it. Exits are tested under both configs, since a setting may become one, or cease
  // to be one, through this very change. A setting that does not hold under the new config is
  // dropped, as its value would have no effect.
  const changes = settings
    .filter(({ key }) => isOn || isExit(key, before) || isExit(key, after) || settingsOfOthers[key]?.(before))
    .filter((setting) => holds(setting, after))
    .map((setting) => ({
      label: setting.label,
      // What takes effect only now is news, whatever value it had before.
      before: holds(setting, before) ? describeValue(setting, before) : "—",
      after: describeValue(setting, after),
    }));
  // An engine that is off places no orders under either config, so neither its release nor its
  // entry conditions are news.
  const others = isOn
    ? [...listRelease(scope, before, after, balanceUsd), ...(listOthers?.(before, after) ?? [])]
    : [];
  // The comparison is by displayed text, after all rows are built. Callers get an empty array when
  // nothing visible differs, and realTradingQuestion then asks nothing.
  return [...others, ...(listForHeld?.(before, after) ?? []), ...changes].filter(
    (change) => change.before !== change.after,
  );
}

/** Settings that let no order pass hold an engine back as its switch does. */
function listRelease(
  scope: ProfileScope,
  before: AppConfig,
  after: AppConfig,
  balanceUsd: number | null,
): SettingsChange[] {
  // The balance is the same in both checks, so a differing answer can come only from the settings.
  // Moving from one idle reason to another gives no row, because the engine still places nothing.
  const reason = findIdleReason(scope, before, balanceUsd);
  const isReleased = reason !== null && findIdleReason(scope, after, balanceUsd) === null;
  return isReleased ? [{ label: "Places orders", before: `no: ${reason}`, after: "yes" }] : [];
}

/**
 * The sign is turned for display: a stopLossOnDay of -50 is formatted as a loss of 50.
 */
function describeSellOut(config: AppConfig): string {
  return sellsOut(config) ? `once a day has lost ${formatUsd(-config.stopLossOnDay)}` : "no";
}

/** Null stands for all. */
function nameAllowed(ids: readonly string[] | null): string {
  // Sorting keeps a mere change of order from counting: "eth, btc" and "btc, eth" give the same
  // text. toSorted returns a copy, so the config's array keeps its order. An empty list joins to
  // an empty string and becomes "none", the opposite of null.
  return ids ? ids.toSorted().join(", ") || "none" : "all";
}

/**
 * Edits to rules that are switched off read "off" on both sides and so raise no row.
 */
function describeRules({ useRules, rules }: AppConfig): string {
  return useRules ? joinRules(rules, entryRuleFields) : "off";
}

function describeCryptoRules({ crypto15mUseRules, crypto15mRules }: AppConfig): string {
  return crypto15mUseRules ? joinRules(crypto15mRules, cryptoRuleFields) : "off";
}

/**
 * A field without an entry in the table appears under its raw key, so that the rule is still
 * shown. Unlike in nameAllowed the order is kept, and rules in another order count as a change.
 */
function joinRules(rules: readonly EntryRule[], fields: readonly RuleField[]): string {
  const labelOf = (field: string) => fields.find(({ key }) => key === field)?.label ?? field;
  return rules.map(({ field, op, value }) => `${labelOf(field)} ${op} ${value}`).join(" and ") || "none";
}

/**
 * Days, hours and offset go into one text, so a change to one of them shows the whole schedule.
 * With the limit off they are left out, and editing them is no change.
 */
function describeWeek(config: AppConfig): string {
  if (!config.tradingHoursEnabled) return "always";
  const { tradingDays, tradingHoursStart, tradingHoursEnd, tradingTimezoneOffsetMin } = config;
  const hours = `${tradingHoursStart} to ${tradingHoursEnd}`;
  return `${tradingDays.join(", ")}, ${hours}, UTC offset ${tradingTimezoneOffsetMin} min`;
}

/** What a bet of some contracts costs depends on the side that it buys. */
function describeDearest(config: AppConfig): string {
  // Buying the favorite is capped by the entry maximum: 0.95 gives 95 cents. Buying against it
  // costs what the favorite leaves of a dollar, so a threshold of 0.75 gives 25 cents, and a lower
  // threshold means a dearer bet. In model mode neither limit enters the text.
  const { crypto15mDirectionMode: direction, crypto15mEntryThreshold, crypto15mEntryMax } = config;
  if (direction === "model") return "99¢";
  return formatCentsExact(100 * (direction === "favorite" ? crypto15mEntryMax : 1 - crypto15mEntryThreshold));
}

/** By name: as many other markets would read the same. */
function namePerpsMarkets(config: AppConfig): string {
  // Picked markets are listed outright. In the other modes the categories are listed behind the
  // mode and the count, so a change to any of the three shows.
  const isPicked = config.perpsSelectMode === "manual";
  const names = (isPicked ? config.perpsMarkets : config.perpsCategories).toSorted().join(", ") || "none";
  return isPicked ? names : `${describePerpsMarkets(config)} from ${names}`;
}

/**
 * A setting without a condition holds under every config.
 */
function holds({ visibleWhen }: Setting, config: AppConfig): boolean {
  return visibleWhen?.(config) ?? true;
}

/**
 * Has to stay a function declaration: settingsOfOthers refers to it while the module loads, which
 * works only because declarations are hoisted.
 */
function areScriptsOn({ scriptsLiveEnabled }: AppConfig): boolean {
  return scriptsLiveEnabled;
}

/** The lifetime loss limits of three engines are shares of it. */
function nameBankroll(setting: Setting): Setting {
  // Returns a copy with the new label, as the setting object is shared with the table it was
  // imported from.
  if (setting.key !== "startBankrollUsd") return setting;
  return { ...setting, label: "Starting bankroll, base of all lifetime loss limits ($0: detected)" };
}

/**
 * The prefix tells these rows apart from other chips once they stand in one flat list without
 * section headings.
 */
function nameCategories(setting: ChipsSetting): ChipsSetting {
  return { ...setting, label: `Categories: ${setting.label}` };
}

/** The profiles of the main engine hold the limits of all scripts, too. */
function nameScripts(setting: Setting): Setting {
  return { ...setting, label: `Scripts: ${setting.label}` };
}

/**
 * Turns a stored value into the text that is compared and shown. Each kind of control has its own
 * reading, so that a row speaks of options and units rather than of raw config values.
 */
function describeValue(setting: Setting, config: AppConfig): string {
  switch (setting.control) {
    case "toggle":
      return config[setting.key] ? "on" : "off";
    case "number": {
      const { prefix = "", suffix = "" } = setting;
      const value = shownNumber(setting, config);
      // For a setting whose sign is ignored, zero means that the limit does not apply, and "$0" or
      // "0%" would suggest the strictest limit instead.
      if (value === 0 && ignoresSign(setting)) return "off";
      // Suffixes that begin with a letter get a space, symbols do not: 5 with "pts" reads "5 pts",
      // 5 with "%" reads "5%".
      return `${prefix}${value}${/^[a-z]/i.test(suffix) ? ` ${suffix}` : suffix}`;
    }
    case "choices":
    case "select":
      return setting.options.find(({ id }) => id === config[setting.key])?.label ?? "";
    case "chips":
      return nameAllowed(config[setting.key]);
    default:
      return String(config[setting.key]);
  }
}
