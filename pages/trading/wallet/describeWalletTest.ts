/*
 * Turns the result of a wallet test into one line of text and its tone.
 */
import type { CredentialTestResult } from "#model/engine/credentials";

export interface WalletTestText {
  kind: "success" | "warn";
  text: string;
}

/** What a passed test says about trading with the wallet. */
export function describeWalletTest(result: Partial<CredentialTestResult>): WalletTestText {
  const { ready, issues = [] } = result;
  const balanceUsd = result.balanceUsd ?? 0;
  const connected = `Connected · balance $${balanceUsd.toFixed(2)}`;
  // A missing ready counts as ready; only false or an issue prevents success.
  if (ready !== false && issues.length === 0) {
    return { kind: "success", text: `${connected} · ready to trade` };
  }
  // Only the first issue is shown. A balance of 0 is blamed only when none is given.
  const reason = issues[0] || (balanceUsd <= 0 ? "wallet has no USDC balance" : "not ready to trade");
  return { kind: "warn", text: `${connected} — but not ready to trade yet: ${reason}` };
}
