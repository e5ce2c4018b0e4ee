import { useState } from "react";
import { type WalletCheck, walletFingerprint } from "#model/agents/goLive/walletStep";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useAction } from "#ui/kit/useAction";
import { useSavedCredentials } from "./useSavedCredentials";

export interface WalletTest {
  /** The last test made here; null before the first. */
  check: WalletCheck | null;
  isTesting: boolean;
  test: () => Promise<void>;
}

/** Tests the saved wallet with the exchange. What comes out is kept only as long as the panel is open. */
export function useWalletCheck(): WalletTest {
  const fingerprint = walletFingerprint(useSavedCredentials());
  const [check, setCheck] = useState<WalletCheck | null>(null);
  const { isBusy: isTesting, run } = useAction();

  const test = async () => {
    if (fingerprint) await run(async () => setCheck(await testWallet(fingerprint)));
  };
  return { check, isTesting, test };
}

async function testWallet(fingerprint: string): Promise<WalletCheck> {
  try {
    const answer = await tavrek.credentials.test();
    if (answer.ok) return { ...answer.data, ok: true, message: "Connected to Polymarket", fingerprint };
    return { ok: false, message: answer.message || "the wallet could not be verified", fingerprint };
  } catch (error) {
    return { ok: false, message: friendlyError(error), fingerprint };
  }
}
