/*
 * Describes the copy-trading settings as data for the settings grid, in three groups: size,
 * entries and losses. Each key names a config field, and hints and visibility can be functions of
 * the config, so one field reacts to another. The size group is built by a function because one of
 * its hints needs the balance, which is not part of the config; the other two groups are
 * constants. Values marked storedAs are kept in another form than the one typed.
 */
import type { Setting } from "#ui/kit/settings/setting";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { describeReach } from "../widgets/describeReach";

/** The balance is null while nobody knows it. */
export const listCopySizeSettings = (balanceUsd: number | null): readonly Setting[] => [
  {
    key: "copySizingMode",
    label: "Copy size",
    control: "choices",
    options: wordOptions("copySizingMode", {
      fixed: { label: "Fixed $" },
      balance_pct: { label: "% of balance" },
    }),
  },
  {
    key: "copyFixedUsd",
    label: "Dollars per copy",
    // Both the amount and the highest entry price go into the hint, so editing either changes it.
    // When describeReach has nothing to say, the general sentence takes over.
    hint: ({ copyFixedUsd, copyEntryMaxCents }) =>
      describeReach(copyFixedUsd, copyEntryMaxCents) || "Each mirrored entry spends about this much",
    control: "number",
    prefix: "$",
    min: 1,
    step: 5,
    // Anything but balance_pct counts as a fixed size. With the opposite test on the percentage
    // field, exactly one of the two is visible, even for a mode that is missing or unknown.
    visibleWhen: ({ copySizingMode }) => copySizingMode !== "balance_pct",
  },
  {
    key: "copyBalancePct",
    label: "% of balance per copy",
    // The percentage is stored as a fraction, so 0.02 of a $500 balance passes 10 dollars to
    // describeReach. An unknown balance skips that call, since null would count as 0 in the
    // product; a known balance of 0 still goes through it.
    hint: ({ copyBalancePct, copyEntryMaxCents }) =>
      (balanceUsd !== null && describeReach(copyBalancePct * balanceUsd, copyEntryMaxCents)) ||
      "Each copy spends this share of your balance",
    control: "number",
    storedAs: "fraction",
    suffix: "%",
    min: 0,
    max: 100,
    // Hiding the field does not clear its value, so switching the mode back and forth brings the
    // old percentage back.
    visibleWhen: ({ copySizingMode }) => copySizingMode === "balance_pct",
  },
];

/**
 * The price bounds are whole cents offset by one: the minimum ends at 98 and the maximum at 99, so
 * even the highest minimum leaves room for a maximum above it. A minimum of 0 turns that limit
 * off, whereas the maximum starts at 1 and has no off value.
 */
export const copyEntrySettings: readonly Setting[] = [
  {
    key: "copyMinTradeUsd",
    label: "Min trade to copy",
    hint: "Skip their positions smaller than this (their cost)",
    control: "number",
    prefix: "$",
    min: 0,
    step: 5,
  },
  {
    key: "copyMaxConcurrent",
    label: "Max open copies",
    hint: "Most positions copied at once",
    control: "number",
    isWhole: true,
    min: 1,
    max: 200,
  },
  {
    key: "copyEntryMinCents",
    label: "Min entry price",
    hint: "Skip copies cheaper than this: at a few cents a contract is a lottery ticket, not a conviction trade. 0 = off",
    control: "number",
    suffix: "¢",
    min: 0,
    max: 98,
  },
  {
    key: "copyEntryMaxCents",
    label: "Max entry price",
    hint: "Never pay more than this per contract",
    control: "number",
    suffix: "¢",
    min: 1,
    max: 99,
  },
  {
    key: "copyOnlyNewEntries",
    label: "Only copy new entries",
    hint: "Copy a position only when a followed wallet opens it after you started following; what they already held is skipped. Off = mirror everything they currently hold.",
    control: "toggle",
  },
  {
    key: "copyAllowReentries",
    label: "Copy repeat buys",
    hint: "Place another copy at your normal size when a followed wallet adds at least the minimum trade to a position you already copied. Off = one copy per market.",
    control: "toggle",
  },
];

/**
 * The daily limit is typed as a positive amount but stored negative, so $50 becomes -50 in the
 * config. The lifetime percentage is a fraction, with 50% kept as 0.5, and the lifetime dollars
 * are stored as typed. Code that reads these fields has to allow for the three forms.
 */
export const copyLossSettings: readonly Setting[] = [
  {
    key: "copyDailyLossLimit",
    label: "Max daily loss",
    hint: "Stop new copies after losing this much today. 0 = off",
    control: "number",
    storedAs: "negative",
    prefix: "$",
    min: 0,
    step: 5,
  },
  {
    key: "copyLifetimeLossLimitPct",
    label: "Lifetime loss limit",
    hint: "Circuit-breaker: pauses copying once total realized copy losses reach this share of your starting bankroll (default 50%), and survives history wipes. Raise it or set 0 (off) to resume a tripped engine",
    control: "number",
    storedAs: "fraction",
    isGuard: true,
    width: "double",
    suffix: "%",
    min: 0,
    max: 100,
    step: 5,
  },
  {
    key: "copyLifetimeLossLimitUsd",
    label: "Lifetime limit $",
    hint: "Absolute-$ version of the lifetime breaker; when > 0 it overrides the %. 0 = use the %",
    control: "number",
    isGuard: true,
    prefix: "$",
    min: 0,
    step: 10,
  },
];
