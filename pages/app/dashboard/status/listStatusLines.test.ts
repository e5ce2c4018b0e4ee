/*
 * Feeds listStatusLines a table of situations and compares the result as short texts. Each row
 * varies the engine, the wallet key, the settings and sometimes the conditions. No row sets
 * hasBanner, so an empty list always has its cause in the other sources.
 */
import { expect, it } from "vitest";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { CredentialStatus } from "#model/engine/credentials";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { listStatusLines } from "./listStatusLines";

const running: Partial<BackendInfo> = { status: "running", authOk: true };
/**
 * Rows that leave out the account mode rely on the default settings being Paper, as the "no wallet
 * needed" row shows.
 */
const trading: ConfigPatch = { enableTrading: true, accountMode: "live" };
/**
 * Has no state yet; the rows and the default add "ok" or "blocked".
 */
const hours = { id: "hours", label: "Inside trading hours" };

// The last element has three meanings: left out, the conditions are fine; an array replaces them;
// null means that the engine hasn't reported yet.
it.each<
  [Partial<BackendInfo>, hasWalletKey: boolean, ConfigPatch, string[], main?: TradingStatus["main"] | null]
>([
  [running, true, trading, ["good Everything looks good. Bot is online and watching."]],
  [
    { ...running, authOk: false },
    true,
    trading,
    ["bad Saved wallet could not connect to Polymarket → Re-test"],
  ],
  [
    running,
    true,
    { enableTrading: false },
    ["warn The main engine is paused — switch it on from its own page"],
  ],
  [
    running,
    false,
    { enableTrading: false },
    ["warn Paper: no wallet needed. Connect one before you go live. → Connect Wallet"],
  ],
  [
    running,
    false,
    trading,
    ["bad Live, but no wallet is connected — nothing can trade until one is → Connect Wallet"],
  ],
  [
    running,
    false,
    { ...trading, perpsEnabled: true },
    ["bad Live, but no wallet is connected — only Perps can trade until one is → Connect Wallet"],
  ],
  [{ status: "restarting", lastError: "exit 1" }, true, trading, ["bad Backend is restarting — exit 1"]],
  [running, true, { ...trading, minEntryPriceCents: 90 }, []],
  [running, true, trading, [], [{ ...hours, state: "blocked" }]],
  [running, true, trading, [], null],
  [{ ...running, configError: "Busy." }, true, trading, []],
  // The banner reports it, and the host's fallback status has no key.
  [{ status: "crashed" }, false, trading, []],
])("engine %j, wallet key %s, settings %j: %j with conditions %j", (...row) => {
  // A destructuring default applies to undefined only, so an explicit null survives and reaches
  // the function as a missing status.
  const [backend, hasWalletKey, config, expected, main = [{ ...hours, state: "ok" }]] = row;
  // The casts allow partial objects: of the credentials only the wallet key is read, and of the
  // status only its conditions.
  const lines = listStatusLines({
    backend: { ...defaultBackendInfo, ...backend },
    credentials: { hasWalletKey } as CredentialStatus,
    config: withDefaultConfig(config),
    tradingStatus: main && ({ main } as TradingStatus),
    hasBanner: false,
  });
  // Flattens a line to one string, so tone, label and button are compared together, as in "bad
  // Saved wallet could not connect to Polymarket → Re-test".
  const texts = lines.map(
    ({ tone, label, action }) => `${tone} ${label}${action ? ` → ${action.label}` : ""}`,
  );
  expect(texts).toEqual(expected);
});
