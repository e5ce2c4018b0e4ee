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
// Without this, the page of one test would still be in the document during the next, and a search
// for a single button would find two.
afterEach(cleanup);

/**
 * Renders the page with one profile, "Mine". `config` is what the profile has saved and `current`
 * what the app runs with; both are filled up with the defaults, so a case names only what differs.
 * `profiles` answers the calls that the buttons make.
 */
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
  // A copy profile is the active one unless the current config has copy trading on. Profiles of
  // the other scopes are never active here, so their cards offer Apply.
  const state = {
    ...defaultAppState,
    config: withDefaultConfig(current),
    customProfiles: [profile],
    activeCopyProfileId: scope === "copy" && !current.copyEnabled ? "p1" : null,
  };
  return renderInApp(<ProfilesPage />, { answers: { state: { get: async () => state }, profiles } });
}

/**
 * The area is needed while a dialog is open: "Rename" and "Apply" then name a button on the card
 * and another in the dialog.
 */
const click = (name: string, area: HTMLElement = document.body) =>
  act(async () => within(area).getByRole("button", { name }).click());

// The texts mix saved values with defaults: a Perps profile that saves nothing reads as 4 markets
// at 3 bps. Prices and shares are stored as fractions, so 0.57 reads as 57¢ and a balance share of
// 1 as 100%.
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
  // `getByRole` and `getByText` throw unless exactly one element matches, so these lookups are
  // checks without an `expect`.
  const card = within(screen.getByRole("region", { name: section })).getByRole("article");
  for (const text of texts) within(card).getByText(text);
  // One profile fills one of the four sections; the other three must say that they are empty.
  expect(screen.getAllByText(/^No .* profiles$/)).toHaveLength(3);
});

// The current config is the default one, so a case differs from it by just what it names. The
// switch of copy trading and a setting of the crypto engine don't count as changes to a copy
// profile; the fixed amount does.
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
  // One mock answers both renaming and deleting, so a single check at the end covers the two.
  const send = vi.fn(async () => ({ ok: true as const }));
  await showProfile("main", {}, { rename: send, delete: send, export: async () => ({ ok: true, data: "" }) });
  await click("Rename");
  // Submits the dialog with the name it opened with.
  await click("Rename", screen.getByRole("dialog"));
  await click("Delete");
  await click("Cancel");
  expect(send).not.toHaveBeenCalled();
  await click("Export");
  screen.getByText("Export failed");
});

// The last value is the question expected, or null where the profile is applied without one: the
// main engine has a live account but trading is off, and Perps is on without a live account. The
// figures come from the profile to be applied, as with the 9 contracts, and from the defaults for
// what it doesn't name.
it.each<[ProfileScope, current: ConfigPatch, saved: ConfigPatch, question: string | null]>([
  [
    "crypto",
    { accountMode: "live", crypto15mEnabled: true },
    { crypto15mOrderSize: 9 },
    "The crypto engine trades by it at once: 9 contracts a bet, up to 7 open, stops for the day after losing $50.",
  ],
  [
    "main",
    { accountMode: "live", enableTrading: true },
    { scriptMaxContracts: 50 },
    "The main engine trades by it at once: $50 a trade at most, up to 25 open, stops for the day after losing $50. It also sets the limits of all scripts.",
  ],
  ["main", { accountMode: "live" }, { scriptMaxContracts: 50 }, null],
  ["perps", { perpsEnabled: true }, { perpsSizeUsd: 900 }, null],
])("asks only before an engine trades real money by a %s profile: %j", async (...situation) => {
  const [scope, current, saved, question] = situation;
  const apply = vi.fn(async () => ({ ok: true as const, data: withDefaultConfig({}) }));
  await showProfile(scope, saved, { apply }, current);
  await click("Apply");
  // With a question, nothing may be sent before the dialog is confirmed. Either way it ends in
  // exactly one call.
  expect(apply).toHaveBeenCalledTimes(question ? 0 : 1);
  if (question) {
    screen.getByText(question);
    await click("Apply", screen.getByRole("dialog"));
  }
  expect(apply).toHaveBeenCalledOnce();
});

it("applies a profile again while the engine is still slow to take it: another may have come in between", async () => {
  // Never settles, so the first apply is still under way at the second click. The second gets
  // through because applying is marked urgent.
  const apply = vi.fn(() => new Promise<never>(() => {}));
  await showProfile("main", {}, { apply });
  await click("Apply");
  await click("Apply");
  expect(apply).toHaveBeenCalledTimes(2);
});

it("doesn't call a profile applied while the engine refuses the settings", async () => {
  // The host tells of the refusal before it answers.
  const apply = async () => {
    // `host` and `configError` are declared further down, which works because this runs only on a
    // click, when both are set.
    host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", configError });
    return { ok: true as const, data: withDefaultConfig({}), message: "Applied it" };
  };
  const { host } = await showProfile("main", {}, { apply });
  // Read anew on each apply: the first is answered with a refusal by the engine, the second, once
  // this is undefined, without one.
  let configError: string | undefined = "No";
  await click("Apply");
  screen.getByText(/^Saved, but the engine has not taken the change yet/);
  // The reply itself was ok and carried this message, so only the refusal pushed before it can
  // have held the text back.
  expect(screen.queryByText("Applied it")).toBeNull();

  configError = undefined;
  await click("Apply");
  screen.getByText("Applied it");
});
