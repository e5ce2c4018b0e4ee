import type { Setting } from "#ui/kit/settings/setting";

const rail = { control: "number", min: 0, whenEmptied: 0 } as const;

export const scriptRailSettings: readonly Setting[] = [
  {
    control: "toggle",
    key: "scriptsLiveEnabled",
    label: "Scripts live",
    spends: true,
    hint: "Master switch for REAL orders. Shadow scripts run either way.",
  },
  { ...rail, key: "scriptMaxEntryCents", label: "Max entry", suffix: "¢" },
  { ...rail, key: "scriptMaxContracts", label: "Max size", suffix: "lots" },
  { ...rail, key: "scriptMaxOpen", label: "Max open/script", isWhole: true },
  // Emptied, it shows the stored amount again: 0 would switch the stop off.
  {
    control: "number",
    min: 0,
    key: "scriptDailyLossUsd",
    label: "Daily loss stop $",
    isGuard: true,
    hint: "0 = off.",
  },
  {
    ...rail,
    key: "scriptMarketLimit",
    label: "Markets/tick",
    isWhole: true,
    hint: "How many general markets decide_market() is offered each tick, highest 24h volume first. 0 turns the hook off.",
  },
  {
    ...rail,
    isGuard: true,
    key: "scriptMarketMaxSpreadCents",
    label: "Max spread",
    suffix: "¢",
    hint: "Widest real bid/ask a decide_market() entry may cross, checked against the live book at submit. A wide book can eat a thin-margin strategy's whole edge before it starts. 0 = off.",
  },
];
