// @vitest-environment happy-dom
import { act, cleanup, screen, within } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { defaultAppState } from "#model/state/appState";
import { setGlassQuality } from "#ui/glass/glassState";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { ProfilesPage } from "./ProfilesPage";

beforeAll(() => setGlassQuality("frost"));
afterEach(cleanup);

function showProfile(
  scope: ProfileScope,
  config: ConfigPatch,
  profiles: Answers["profiles"] = {},
  current: ConfigPatch = {},
) {
  const time = "2026-01-05T10:00:00Z";
  const profile = {
    id: "p1",
    name: "Mine",
    scope,
    createdAt: time,
    updatedAt: time,
    config: withDefaultConfig(config),
  };
  const state = {
    ...defaultAppState,
    config: withDefaultConfig(current),
    customProfiles: [profile],
    activeCopyProfileId: scope === "copy" && !current.copyEnabled ? "p1" : null,
  };
  return renderInApp(<ProfilesPage />, { answers: { state: { get: async () => state }, profiles } });
}

const click = (name: string, area: HTMLElement = document.body) =>
  act(async () => within(area).getByRole("button", { name }).click());

it.each<[ProfileScope, ConfigPatch, section: string, texts: string[]]>([
  ["main", { hardMaxPositionUsd: 12.5 }, "Main engine", ["mainnet", "$12.5", "Apply"]],
  [
    "crypto",
    { crypto15mEntryThreshold: 0.57, crypto15mOrderSize: 12 },
    "Crypto market",
    ["fav", "57¢", "12"],
  ],
  [
    "crypto",
    { crypto15mDirectionMode: "model", crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 1 },
    "Crypto market",
    ["model", "100% of balance"],
  ],
  ["crypto", { crypto15mDirectionMode: "contrarian" }, "Crypto market", ["fade"]],
  ["copy", { copyWallets: ["0x1"], copyFixedUsd: 50 }, "Copy trading", ["1", "fixed $50", "Active"]],
  ["copy", { copySizingMode: "balance_pct" }, "Copy trading", ["2% of balance"]],
  ["perps", {}, "Perps", ["rewards ×4", "3 bps"]],
  ["perps", { perpsSelectMode: "manual", perpsMarkets: [] }, "Perps", ["0 picked"]],
])("sums up a %s profile with %j under its engine", async (scope, config, section, texts) => {
  await showProfile(scope, config);
  const card = within(screen.getByRole("region", { name: section })).getByRole("article");
  for (const text of texts) within(card).getByText(text);
  expect(screen.getAllByText(/^No .* profiles$/)).toHaveLength(3);
});

it.each<[ConfigPatch, isChanged: boolean]>([
  [{}, false],
  [{ copyEnabled: true, crypto15mOrderSize: 9 }, false],
  [{ copyFixedUsd: 50 }, true],
])("an active copy profile with %j reads as changed since: %s", async (config, isChanged) => {
  await showProfile("copy", config);
  screen.getByText("Active");
  expect(screen.queryAllByText(/changed since/)).toHaveLength(isChanged ? 1 : 0);
});

it("sends neither an unchanged name nor a cancelled deletion, and reports an export without a text", async () => {
  const send = vi.fn(async () => ({ ok: true as const }));
  await showProfile("main", {}, { rename: send, delete: send, export: async () => ({ ok: true, data: "" }) });
  await click("Rename");
  await click("Rename", screen.getByRole("dialog"));
  await click("Delete");
  await click("Cancel");
  expect(send).not.toHaveBeenCalled();
  await click("Export");
  screen.getByText("Export failed");
});

it.each<[ProfileScope, ConfigPatch, asks: boolean]>([
  ["main", { scriptMaxContracts: 50 }, true],
  ["main", { hardMaxPositionUsd: 12.5, scriptsLiveEnabled: true }, false],
  ["crypto", { scriptMaxContracts: 50 }, false],
])("a %s profile with %j asks before it sets the limits of scripts: %s", async (scope, config, asks) => {
  const apply = vi.fn(async () => ({ ok: true as const, data: withDefaultConfig({}) }));
  await showProfile(scope, config, { apply });
  await click("Apply");
  expect(apply).toHaveBeenCalledTimes(asks ? 0 : 1);
  if (asks) await click("Apply all");
  expect(apply).toHaveBeenCalledOnce();
});

it("asks for the limits of scripts and for the exits of an engine that is off", async () => {
  const apply = vi.fn(async () => ({ ok: true as const, data: withDefaultConfig({}) }));
  await showProfile(
    "main",
    { scriptMaxContracts: 50, takeProfitPct: 0.05 },
    { apply },
    { accountMode: "live" },
  );
  await click("Apply");
  await click("Apply all");
  expect(apply).not.toHaveBeenCalled();
  within(screen.getByRole("dialog")).getByText(/^The main engine is off, but what it holds/);
});

it("asks once more when the engine has begun to spend while the limits of scripts were in question", async () => {
  const apply = vi.fn(async () => ({ ok: true as const, data: withDefaultConfig({}) }));
  const { host } = await showProfile("main", { scriptMaxContracts: 50, hardMaxPositionUsd: 5000 }, { apply });
  await click("Apply");
  const state = await window.tavrek.state.get();
  const config = withDefaultConfig({ accountMode: "live", enableTrading: true });
  await act(async () => host.push("state", "onChange", { ...state, config }));
  await click("Apply all");
  expect(apply).not.toHaveBeenCalled();
  within(screen.getByRole("dialog")).getByText(/is on and spends real money/);
});

it.each<[ProfileScope, current: ConfigPatch, saved: ConfigPatch, question: string[] | null]>([
  [
    "copy",
    { accountMode: "live", copyEnabled: true, copyWallets: ["0x1"], copyFixedUsd: 5 },
    { copyWallets: ["0x1", "0x2", "0x3"], copyFixedUsd: 50, copyDailyLossLimit: 0 },
    ["Followed wallets1 → 3 (2 new)", "Dollars per copy$5 → $50", "Max daily loss$50 → off"],
  ],
  [
    "main",
    { accountMode: "live", enableTrading: true },
    { hardMaxPositionUsd: 5000, scriptMaxContracts: 50 },
    ["Hard cap per trade$50 → $5000", "Scripts: Max size20 lots → 50 lots"],
  ],
  [
    "crypto",
    { accountMode: "live", crypto15mEnabled: true },
    { crypto15mSizingMode: "balance_pct", crypto15mDirectionMode: "model", crypto15mPairedMode: true },
    [
      "Buys contracts up to98¢ → 99¢",
      "DirectionFavorite-follow → Model — settlement sniper",
      "Model certainty ≥— → 97%",
      "Min net edge— → 2¢",
      "Max book gap— → 25¢",
      "Final-minute strikes— → On (3-sigma gate)",
      "Calibration guard— → Auto-pause on drift",
      "Paired both-sides— → On (tilt ladder)",
      "Pair cost ≤— → 99¢",
      "Bet size byFixed contracts → % of balance",
      "Per bet— → 2% bal",
    ],
  ],
  ["crypto", { accountMode: "live", crypto15mEnabled: true }, { crypto15mPollSec: 9 }, null],
  [
    "crypto",
    { accountMode: "live", crypto15mEnabled: true },
    { crypto15mAutosizeToMinNotional: true },
    ["Raise bets to the smallest orderoff → on"],
  ],
  [
    "perps",
    { accountMode: "live", perpsEnabled: true, perpsSelectMode: "manual", perpsMarkets: ["SOL-USD"] },
    { perpsSelectMode: "manual", perpsMarkets: ["BTC-USD"] },
    ["MarketsSOL-USD → BTC-USD"],
  ],
  [
    "perps",
    { accountMode: "live", perpsEnabled: true, perpsCategories: ["crypto"] },
    { perpsCategories: ["index", "equity"] },
    ["Marketsrewards ×4 from crypto → rewards ×4 from equity, index"],
  ],
  ["perps", { accountMode: "live" }, { perpsSizeUsd: 900 }, null],
  [
    "main",
    { accountMode: "live" },
    { takeProfitPct: 0.05, hardMaxPositionUsd: 5000 },
    ["Per-position take-profit %0% → 5%"],
  ],
  ["main", { accountMode: "live" }, { stopLossOnDay: -10, hardMaxPositionUsd: 5000 }, null],
  [
    "main",
    { accountMode: "live", flattenOnDailyStop: true, stopLossOnDay: -50 },
    { flattenOnDailyStop: true, stopLossOnDay: -15 },
    [
      "Sells every positiononce a day has lost $50.00 → once a day has lost $15.00",
      "Max daily loss$50 → $15",
    ],
  ],
  [
    "crypto",
    { accountMode: "live" },
    {
      crypto15mExitThreshold: 0,
      crypto15mOrderSize: 50,
      crypto15mDirectionMode: "model",
      crypto15mPairedMode: true,
    },
    ["Stop-loss40¢ → off"],
  ],
  [
    "main",
    { accountMode: "live", crypto15mEnabled: true, startBankrollUsd: 200 },
    { hardMaxPositionUsd: 5000 },
    ["Starting bankroll, base of all lifetime loss limits ($0: detected)$200 → $0"],
  ],
  [
    "main",
    { accountMode: "live", crypto15mEnabled: true },
    { takerRebatePct: 50 },
    ["Taker rebate tierNone → Obsidian 50%"],
  ],
  [
    "crypto",
    { accountMode: "live", scriptsLiveEnabled: true },
    { crypto15mInterval: "5m", crypto15mOrderSize: 50 },
    ["Window, also of armed scripts15 min → 5 min"],
  ],
  [
    "main",
    {
      accountMode: "live",
      enableTrading: true,
      allowedCategories: [],
      tradingHoursEnabled: true,
      tradingDays: ["mon"],
    },
    {},
    [
      "Places ordersno: no category is allowed → yes",
      "Trading hoursmon, 00:00 to 23:59, UTC offset 0 min → always",
      "Allowed categoriesnone → all",
    ],
  ],
  [
    "main",
    {
      accountMode: "live",
      enableTrading: true,
      tradeWhales: false,
      allowedMomentumCategories: ["climate"],
      rules: [{ field: "costCents", op: "<=", value: 95 }],
    },
    { useRules: true, rules: [{ field: "costCents", op: "<=", value: 95 }], maxEntryPriceCents: 90 },
    [
      "Custom entry rulesoff → Entry cost (¢) <= 95",
      "Trade whale signalsoff → on",
      "Categories: Momentum signalsclimate → all",
      "Max entry price85¢ → 90¢",
    ],
  ],
  [
    "copy",
    { accountMode: "live", copyEnabled: true, copyWallets: ["0x1", "0x2"], copyOnlyNewEntries: false },
    { copyWallets: ["0x2", "0x3"], copyOnlyNewEntries: false },
    [
      "Followed wallets2 → 2 (1 new, with what they hold)",
      "Copies of wallets that gosold with them → stay until you sell them",
    ],
  ],
  ["perps", { perpsEnabled: true }, { perpsSizeUsd: 900 }, null],
])("names what a %s profile changes for real money with %j", async (scope, current, saved, question) => {
  const apply = vi.fn(async () => ({ ok: true as const, data: withDefaultConfig({}) }));
  await showProfile(scope, saved, { apply }, current);
  await click("Apply");
  expect(apply).toHaveBeenCalledTimes(question ? 0 : 1);
  if (!question) return;
  const dialog = screen.getByRole("dialog");
  const rows = within(dialog).getAllByRole("term");
  expect(rows.map(({ parentElement }) => parentElement?.textContent)).toEqual(question);
  await click("Apply", dialog);
  expect(apply).toHaveBeenCalledOnce();
});

it("applies a profile again while the engine is still slow to take it: another may have come in between", async () => {
  const apply = vi.fn(() => new Promise<never>(() => {}));
  await showProfile("main", {}, { apply });
  await click("Apply");
  await click("Apply");
  expect(apply).toHaveBeenCalledTimes(2);
});

it("the question follows settings that another window changes", async () => {
  const trading = { accountMode: "live", copyEnabled: true, copyDailyLossLimit: -50 } as const;
  const { host } = await showProfile("copy", { copyFixedUsd: 50, copyDailyLossLimit: -50 }, {}, trading);
  await click("Apply");
  const config = withDefaultConfig({ ...trading, copyDailyLossLimit: -10 });
  const state = { ...(await window.tavrek.state.get()), config };
  await act(async () => host.push("state", "onChange", state));
  screen.getByText("Max daily loss");
});

it("doesn't call a profile applied while the engine refuses the settings", async () => {
  const apply = vi.fn(async () => ({
    ok: true as const,
    data: withDefaultConfig({}),
    message: "Applied it",
  }));
  const { host } = await showProfile("main", {}, { apply });
  host.answers.backend = {
    info: async () => ({ ...defaultBackendInfo, status: "running", configError: "No" }),
  };
  await click("Apply");
  screen.getByText(/^Saved, but the engine has not taken the change yet/);
  expect(screen.queryByText("Applied it")).toBeNull();

  const pushed = { ...defaultBackendInfo, status: "running" } as const;
  await act(async () => host.push("backend", "onInfo", pushed));
  screen.getByText("Applied it");
});
