/*
 * Describes, as plain data, the form fields for the limits that scripts trade under, and the
 * switch for real orders. The number fields build on two shared bases, which differ in what an
 * emptied field means.
 */
import type { Setting } from "#ui/kit/settings/setting";

/**
 * Emptied, such a field counts as 0. Entries spread a base first, so that their own keys add to it
 * or win over it.
 */
const rail = { control: "number", min: 0, whenEmptied: 0 } as const;
/** Emptied, it shows the stored value again: 0 would switch it off. */
const guard = { control: "number", min: 0, isGuard: true } as const;

export const scriptRailSettings: readonly Setting[] = [
  {
    control: "toggle",
    key: "scriptsLiveEnabled",
    label: "Scripts live",
    hint: "Master switch for REAL orders. Shadow scripts run either way.",
  },
  { ...rail, key: "scriptMaxEntryCents", label: "Max entry", suffix: "¢" },
  { ...rail, key: "scriptMaxContracts", label: "Max size", suffix: "lots" },
  { ...rail, key: "scriptMaxOpen", label: "Max open/script", isWhole: true },
  { ...guard, key: "scriptDailyLossUsd", label: "Daily loss stop $", hint: "0 = off." },
  {
    ...rail,
    key: "scriptMarketLimit",
    label: "Markets/tick",
    isWhole: true,
    hint: "How many general markets decide_market() is offered each tick, highest 24h volume first. 0 turns the hook off.",
  },
  {
    ...guard,
    key: "scriptMarketMaxSpreadCents",
    label: "Max spread",
    suffix: "¢",
    hint: "Widest real bid/ask a decide_market() entry may cross, checked against the live book at submit. A wide book can eat a thin-margin strategy's whole edge before it starts. 0 = off.",
  },
];
