/*
 * Saves, tests and removes the wallet's credentials through the bridge and reports each outcome as
 * a toast. The returned functions wrap the inner ones in `run`. `settle` turns a rejected request
 * into a failed envelope, so the inner functions need to check `ok` alone. A successful save goes
 * on to test the wallet, and an answered test sets `region` and gets its toast from
 * `describeWalletTest`.
 */
import { useState } from "react";
import type { CredentialTestResult, RegionStatus } from "#model/engine/credentials";
import { failResult, type ResultEnvelope } from "#model/results/resultEnvelope";
import { tavrek } from "#ui/bridge";
import { isMissing, missingMark } from "#ui/kit/formatters";
import { friendlyError, parseErrorCode, unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import type { WalletSave } from "./planWalletSave";

const NETWORK = "mainnet";

/** What can be done with the wallet, one thing at a time. `onChanged` reads the wallet's status again. */
export function useWalletActions(onChanged: () => Promise<void>) {
  const toast = useToast();
  const { isBusy, run } = useAction();
  /** As the last test found it. */
  const [region, setRegion] = useState<RegionStatus | null>(null);

  // `unknownOutcomeText` comes first, then the parsed message; `||` lets an empty message fall
  // through to `fallback` too.
  const reportRefusal = (answer: { message?: string }, fallback: string) =>
    toast.error(unknownOutcomeText(answer, "Wallet") ?? (parseErrorCode(answer.message).message || fallback));

  const showWalletTestResult = (result: Partial<CredentialTestResult>) => {
    setRegion(result.region ?? null);
    const { kind, text } = describeWalletTest(result);
    toast[kind](text);
  };

  const testWallet = async (refusedText: string) => {
    const answer = await settle(tavrek.credentials.test(NETWORK));
    if (answer.ok) showWalletTestResult(answer.data ?? {});
    else reportRefusal(answer, refusedText);
  };

  const saveWalletCredentials = async ({ request, savedText, refusedText }: WalletSave) => {
    const answer = await settle(tavrek.credentials.save(request));
    if (!answer.ok) return reportRefusal(answer, refusedText);
    toast.success(savedText);
    // Calls the inner function, since this already runs inside `run`. A refused test adds its own
    // toast and does not undo the save.
    await testWallet("Could not connect to Polymarket");
  };

  const deleteWallet = async () => {
    const answer = await settle(tavrek.credentials.clear(NETWORK));
    if (!answer.ok) return reportRefusal(answer, "Failed");
    toast.success("Wallet removed");
  };

  return {
    isBusy,
    region,
    save: (plan: WalletSave) => run(() => saveWalletCredentials(plan), { onSettled: onChanged }),
    test: () => run(() => testWallet("Test failed")),
    remove: () => run(deleteWallet, { onSettled: onChanged }),
  };
}

/** A request that nobody answers counts as refused. */
async function settle<Data>(request: Promise<ResultEnvelope<Data>>): Promise<ResultEnvelope<Data>> {
  try {
    // The `await` keeps a rejection inside this `try`; returning the bare promise would pass it on
    // to the caller.
    return await request;
  } catch (error) {
    return failResult(friendlyError(error));
  }
}

interface WalletTestText {
  kind: "success" | "warn";
  text: string;
}

/** What a passed test says about trading with the wallet. */
export function describeWalletTest(result: Partial<CredentialTestResult>): WalletTestText {
  const { ready, issues = [], balanceUsd } = result;
  const connected = `Connected · balance ${isMissing(balanceUsd) ? missingMark : `$${balanceUsd.toFixed(2)}`}`;
  // A missing `ready` counts as ready, but one issue is enough to warn, even with `ready: true`.
  if (ready !== false && issues.length === 0) {
    return { kind: "success", text: `${connected} · ready to trade` };
  }
  const isEmpty = !isMissing(balanceUsd) && balanceUsd <= 0;
  // Without an issue, a balance of 0 gives "wallet has no USDC balance", while 5 or a missing
  // balance gives "not ready to trade".
  const reason = issues[0] || (isEmpty ? "wallet has no USDC balance" : "not ready to trade");
  return { kind: "warn", text: `${connected} — but not ready to trade yet: ${reason}` };
}
