// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { CredentialStatus } from "#model/engine/credentials";
import { failResult, okResult, type ResultEnvelope } from "#model/results/resultEnvelope";
import { press } from "#ui/kit/testing/userActions";
import { homePage } from "#ui/shell/pages/homePage";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { startApp } from "#ui/shell/testing/startApp";
import { WalletPage } from "./WalletPage";

/**
 * Eight hex digits eight times make the 64 that planWalletSave accepts after 0x.
 */
const key = `0x${"c0ffee00".repeat(8)}`;
/**
 * Type 7 has no name in SavedWallet, which lets a test see the fallback text. The cast allows
 * fields to be left out; keyStoredUnencrypted is one, so by default the engine hasn't said how it
 * keeps the key.
 */
const wallet = { hasWalletKey: true, address: "0xab", funder: "", signatureType: 7 } as CredentialStatus;

/**
 * Looks the field up anew on each call, so a test reads the element that is on the page at that
 * moment.
 */
const keyField = () => screen.getByLabelText<HTMLInputElement>(/^Wallet private key/);

afterEach(cleanup);

/**
 * Set anew by openWallet in each test; the tests push engine events through it.
 */
let host: FakeBridge;

/**
 * Starts the app with WalletPage as its home page and has the engine report the given status. A
 * promise that never settles keeps the wallet unknown. The returned answers are the live object,
 * so a test can replace save, test, clear or status later on.
 */
async function openWallet(status: CredentialStatus | Promise<CredentialStatus>, config?: ConfigPatch) {
  ({ host } = await startApp({ config, pages: { [homePage]: WalletPage } }));
  // These answers are set only after the app has started, so the push below is needed to make it
  // read the status again.
  host.answers.credentials = { status: async () => status, statusAll: async () => ({}) as never };
  await act(async () => host.push("credentials", "onChanged", undefined as never));
  return host.answers.credentials;
}

it("the key leaves the field as it leaves for the host, whatever the host makes of it", async () => {
  const credentials = await openWallet({ ...wallet, hasWalletKey: false });
  // Takes over the resolve function of the pending save, so the test can look at the page between
  // the request and its answer.
  let answer = (_: ResultEnvelope) => {};
  credentials.save = vi.fn(() => new Promise<ResultEnvelope>((resolve) => (answer = resolve)));

  fireEvent.change(keyField(), { target: { value: key } });
  await press("Save & connect");
  // The deposit wallet is empty, so the plan has type 0 and no funder; the type 7 of the saved
  // status plays no part.
  expect(credentials.save).toHaveBeenCalledExactlyOnceWith({
    privateKey: key,
    signatureType: 0,
    env: "mainnet",
  });
  // The save is still pending here, so this proves that the field doesn't wait for the answer.
  expect(keyField().value).toBe("");
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Save & connect" }).disabled).toBe(true);

  // A failure must not bring the key back either.
  await act(async () => answer(failResult("Backend not running")));
  expect(screen.getByText("Backend not running")).toBeTruthy();
  expect(keyField().value).toBe("");

  // After these two errors nobody knows whether the key was stored, unlike after a plain refusal,
  // so the page has to say that the outcome is unknown.
  for (const error of ["backend exited", "RPC setCredentials timed out after 30000ms"]) {
    fireEvent.change(keyField(), { target: { value: key } });
    await press("Save & connect");
    await act(async () => answer(failResult(error)));
  }
  // One message for each of the two errors; the earlier "Backend not running" adds none.
  expect(screen.getAllByText(/outcome is unknown: look at Wallet/)).toHaveLength(2);
});

it("asks before what is switched on trades with another wallet", async () => {
  // Live mode, an engine switched on and a saved key together are what bring up the question.
  const credentials = await openWallet(wallet, { accountMode: "live", enableTrading: true });
  credentials.save = vi.fn(async () => failResult("Busy"));
  fireEvent.change(keyField(), { target: { value: key } });
  await press("Save & connect");
  // Nothing may be sent while the question is open; the press below answers it.
  expect(credentials.save).not.toHaveBeenCalled();
  await press("Change the wallet");
  expect(credentials.save).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ privateKey: key }));
});

it("saves the deposit wallet that was typed, however late the engine names the last one", async () => {
  // Four hex digits ten times make the 40 of an address.
  const [last, next] = [`0x${"5afe".repeat(10)}`, `0x${"beef".repeat(10)}`];
  // The status never arrives, so the user types before the engine has named any deposit wallet.
  const credentials = await openWallet(new Promise(() => {}));
  const field = screen.getByLabelText<HTMLInputElement>(/^Deposit wallet address/);
  // Plays an engine that reports a saved wallet with this deposit address.
  const tellSaved = async (funder: string) => {
    credentials.status = async () => ({ ...wallet, funder });
    await act(async () => host.push("credentials", "onChanged", undefined as never));
  };
  fireEvent.change(field, { target: { value: next } });
  // The older address arrives after the typing and must not replace it, as the save below shows by
  // sending the typed one.
  await tellSaved(last);
  credentials.save = vi.fn(async () => failResult("Busy"));
  fireEvent.change(keyField(), { target: { value: key } });
  await press("Save & connect");
  expect(credentials.save).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ funder: next }));

  await tellSaved(next);
  // Types another address and then the saved one again, so the field ends up equal to what is
  // saved. From there it must follow the engine, and the empty report clears it.
  for (const value of [last, next]) fireEvent.change(field, { target: { value } });
  await tellSaved("");
  expect(field.value).toBe("");
});

it("a saved wallet is tested, and deleted only when the user is sure", async () => {
  // Gives the wallet a deposit address and a key in plain text, so that both parts of the summary
  // appear.
  const credentials = await openWallet({
    ...wallet,
    funder: `0x${"5afe".repeat(10)}`,
    keyStoredUnencrypted: true,
  });
  expect(screen.getByText(/detected from the chain$/).textContent).toBe(
    "Deposit wallet 0x5afe…5afe · type 7 · detected from the chain",
  );
  expect(screen.getByText("Private key stored unencrypted")).toBeTruthy();
  expect(screen.queryByText(/^No Polymarket account yet/)).toBeNull();

  // Throws instead of returning a failed result, so the page has to turn the exception into a
  // message.
  credentials.test = async () => {
    throw new Error("RPC testCredentials timed out after 30000ms");
  };
  await press("Test");
  expect(screen.getByText(/^That took too long to answer/)).toBeTruthy();
  const region = { status: "close_only" } as const;
  // Not ready, yet without an issue to name: describeWalletTest then falls back on the balance of
  // 0 for its reason.
  credentials.test = async () =>
    okResult({ balanceUsd: 0, ready: false, issues: [], fatalIssues: [], region });
  await press("Test");
  expect(screen.getByText(/not ready to trade yet: wallet has no USDC balance$/)).toBeTruthy();
  expect(screen.getByText(/only lets you close existing positions/)).toBeTruthy();

  credentials.clear = vi.fn(async () => okResult());
  await press("Delete");
  // Clear may only run on a yes, so a cancelled question must leave it uncalled.
  await press("Cancel");
  expect(credentials.clear).not.toHaveBeenCalled();
});

it("an engine that stops takes no wallet with it", async () => {
  const credentials = await openWallet(wallet);
  expect(screen.getByText("connected")).toBeTruthy();
  // The status now denies a key, and then the engine stops. The denial must not bring up the
  // sign-up banner, since the page believes it only from a running engine.
  credentials.status = async () => ({ ...wallet, hasWalletKey: false });
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  await act(async () => host.push("credentials", "onChanged", undefined as never));
  expect(screen.queryByText(/^No Polymarket account yet/)).toBeNull();
  expect(screen.getByText("Not connected")).toBeTruthy();
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Save & connect" }).disabled).toBe(true);
});

// The rows cover plain text, encrypted, no key saved, storage not told, and the practice engine,
// whose text wins over whatever the status says.
it.each<[Partial<CredentialStatus>, practice: boolean, RegExp]>([
  [{ keyStoredUnencrypted: true }, false, /^Your key .* in plain text/],
  [{ keyStoredUnencrypted: false }, false, /^Your key .* encrypted by the system's keystore/],
  [{ keyStoredUnencrypted: false, hasWalletKey: false }, false, /^The trading engine keeps .* warns you/],
  [{}, false, /^The trading engine keeps .* warns you/],
  [{ keyStoredUnencrypted: false }, true, /^The practice engine keeps no key/],
])(
  "claims of the key's storage only what the engine says: %j, practice: %s",
  async (status, practice, text) => {
    await openWallet({ ...wallet, ...status });
    // Practice is part of the backend's info and not of the wallet status, so it needs a push of
    // its own.
    act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", practice }));
    // getByText throws when nothing matches, so the line is a check without an expect.
    screen.getByText(text);
  },
);

// The warning is for a first wallet only. With one connected it stays away even though an engine
// is on, as submit asks its question then.
it.each<[string, CredentialStatus, ConfigPatch, isWarned: boolean]>([
  ["an engine is on", { ...wallet, hasWalletKey: false }, { enableTrading: true }, true],
  ["nothing is on", { ...wallet, hasWalletKey: false }, {}, false],
  ["a wallet is connected", wallet, { enableTrading: true }, false],
])("says in Live what trades at once with a new wallet: %s", async (_, status, config, isWarned) => {
  await openWallet(status, { accountMode: "live", ...config });
  expect(screen.queryByText(/^What is switched on trades/) !== null).toBe(isWarned);
});

it("asks for a sign-up only once the engine has said that no wallet is saved", async () => {
  const invitation = () => screen.queryByText(/^No Polymarket account yet/);
  // With the status pending the wallet is unknown, which must show neither the invitation nor
  // "empty".
  const credentials = await openWallet(new Promise(() => {}));
  expect([invitation(), screen.queryByText("empty")]).toEqual([null, null]);
  credentials.status = async () => ({ ...wallet, hasWalletKey: false });
  await act(async () => host.push("credentials", "onChanged", undefined as never));
  expect(invitation()).toBeTruthy();
  expect(screen.getByText("empty")).toBeTruthy();
});
