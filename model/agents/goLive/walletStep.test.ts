/*
 * Checks which region check wins and what the wallet step then says. The step cases change single
 * fields of a wallet test that passed, so each shows what one finding does to the state and the
 * text. The last test covers what comes before any finding: no credentials, no key, no test.
 */
import { describe, expect, it } from "vitest";
import type { CredentialsByNetwork, RegionStatus } from "../../engine/credentials";
import { pickRegionCheck, regionSuffix } from "./regionCheck";
import { type WalletCheck, type WalletStepOptions, walletFingerprint, walletStep } from "./walletStep";

const credentials = (address = "0xAB"): CredentialsByNetwork => ({
  current: "mainnet",
  mainnet: {
    env: "mainnet",
    hasWalletKey: true,
    hasApiCreds: true,
    address,
    addressPreview: "",
    funder: "0xF",
  },
});
/**
 * The fingerprint is the lower-case address and funder of the credentials above. Change one
 * without the other and the step cases end at "not tested yet".
 */
const tested: WalletCheck = {
  ok: true,
  message: "",
  fingerprint: "0xab|0xf",
  balanceUsd: 12.5,
  ready: true,
  issues: [],
  fatalIssues: [],
  region: { status: "allowed" },
};

// The number is the index of the check that must win. A known status beats an unknown one even if
// that is later; between known ones the later wins, and at equal times the first stays.
it.each([
  [[{ status: "allowed" }, { status: "unknown", checkedAt: 9 }], 0],
  [[{ status: "unknown", checkedAt: 9 }, null, { status: "blocked" }], 2],
  [
    [
      { status: "allowed", checkedAt: 1 },
      { status: "blocked", checkedAt: 2 },
    ],
    1,
  ],
  [
    [
      { status: "allowed", checkedAt: 1 },
      { status: "blocked", checkedAt: 1 },
    ],
    0,
  ],
] satisfies [(RegionStatus | null)[], number][])(
  "picks the most relevant region check (%#)",
  (checks, index) => {
    // Compares by identity: the winning check is handed on as it is, not merged with the others.
    expect(pickRegionCheck(...checks)).toBe(checks[index]);
    expect(pickRegionCheck(null, undefined)).toBeNull();
    expect([regionSuffix(null), regionSuffix({ status: "unknown", country: "FR" })]).toEqual(["", " (FR)"]);
  },
);

describe("the wallet", () => {
  const blocked: RegionStatus = { status: "blocked", region: "Ontario", message: "No trading in Ontario" };
  const closeOnly: RegionStatus = { status: "close_only" };

  // Undefined options stand for a wallet that buys, so a close-only region blocks unless buys is
  // false. The region known from orders wins because its time of 1 beats the test's missing time,
  // which counts as 0. Among the fatal issues "M" is dropped, since it repeats the region's
  // message, and only the other two are listed.
  it.each<[string, Partial<WalletCheck>, WalletStepOptions | undefined, string, string]>([
    ["passed", {}, undefined, "ok", "Tested with Polymarket · balance $12.50."],
    ["passed, no balance", { balanceUsd: null }, {}, "ok", "Tested with Polymarket."],
    ["of another wallet", { fingerprint: "0xcd|" }, {}, "block", "Connected, not tested yet. Test derives"],
    [
      "failed",
      { ok: false, message: "bad key" },
      {},
      "block",
      "Polymarket did not accept this wallet: bad key",
    ],
    ["blocked region", { region: blocked }, {}, "block", "would all be refused. (Ontario)"],
    [
      "refused order",
      { region: { status: "allowed", refusedOrder: true } },
      {},
      "block",
      "would all be refused.",
    ],
    ["region known from orders", {}, { liveRegion: { ...blocked, checkedAt: 1 } }, "block", "(Ontario)"],
    ["close only", { region: closeOnly }, undefined, "block", "new buys would be refused."],
    ["close only, no buys", { region: closeOnly }, { buys: false }, "warn", "new buys would be refused."],
    [
      "fatal issues",
      { region: { status: "allowed", message: "M" }, fatalIssues: ["M", "no funds", "no key"] },
      {},
      "block",
      "Connected · balance $12.50, but no order can go through yet: no funds; no key.",
    ],
    ["not ready", { ready: false }, {}, "warn", "but Polymarket says it is not ready to trade."],
    ["not ready, why", { ready: false, issues: ["a", "b"] }, {}, "warn", "not ready to trade: a; b."],
    [
      "unknown region",
      { region: { status: "unknown" } },
      {},
      "warn",
      "its region check could not be reached",
    ],
  ])("test %s", (_, check, options, state, detail) => {
    const step = walletStep(credentials(), { ...tested, ...check }, options);
    expect(step).toMatchObject({ id: "keys", state, detail: expect.stringContaining(detail) });
  });

  it("needs a key and a test of its own", () => {
    // Each call builds a new object, so removing the key here doesn't reach the other cases. The
    // passed test doesn't help a wallet without a key.
    const noKey = credentials();
    noKey.mainnet.hasWalletKey = false;
    const details = [walletStep(null, tested), walletStep(noKey, tested), walletStep(credentials(), null)];
    expect(details.map(({ state, detail }) => `${state}: ${detail.slice(0, 19)}`)).toEqual([
      "block: Wallet status is un",
      "block: No wallet connected",
      "block: Connected, not test",
    ]);
    // Addresses that differ only in case are one wallet and need no new test.
    expect(walletFingerprint(credentials("0xab"))).toBe(walletFingerprint(credentials("0xAB")));
    // The address is still there, but without a key nothing counts as saved.
    expect(walletFingerprint(noKey)).toBe("");
  });
});
