/*
 * Checks how `describeWalletTest` words a test result: ready without issues is a success, anything
 * else here a warning that names its reason. The rows cover a missing, zero and positive balance,
 * and the first of two issues winning.
 */
import { expect, it } from "vitest";
import { describeWalletTest } from "./useWalletActions";

it.each([
  [
    { ready: true, issues: [], balanceUsd: 12.5 },
    "success",
    /^Connected · balance \$12\.50 · ready to trade$/,
  ],
  [{ ready: false, issues: [], balanceUsd: null }, "warn", /balance — .*: not ready to trade$/],
  [{ ready: false, issues: [], balanceUsd: 0 }, "warn", /\$0\.00 — .*: wallet has no USDC balance$/],
  [{ ready: false, issues: [], balanceUsd: 5 }, "warn", /: not ready to trade$/],
  [{ ready: true, issues: ["No allowance", "Later"], balanceUsd: 5 }, "warn", /: No allowance$/],
])("a test with %j", (result, kind, text) => {
  expect(describeWalletTest(result)).toEqual({ kind, text: expect.stringMatching(text) });
});
