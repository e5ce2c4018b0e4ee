import type { CredentialSave, CredentialStatus } from "#model/engine/credentials";
import { isWalletAddress } from "#model/values/isWalletAddress";

export interface WalletEntry {
  key: string;
  depositWallet: string;
}

export interface WalletSave {
  request: CredentialSave;
  savedText: string;
  /** For a refusal that gives no reason. */
  refusedText: string;
}

const privateKey = /^(?:0x)?[0-9a-fA-F]{64}$/;

/** How the exchange checks signatures: of a bare wallet, or on behalf of a deposit wallet. */
const BARE_WALLET = 0;
const DEPOSIT_WALLET = 3;

/** What to send for what was typed, or why nothing is sent. */
export function planWalletSave(
  entry: WalletEntry,
  wallet: CredentialStatus | null,
): WalletSave | { refusal: string } {
  const key = entry.key.trim();
  const funder = entry.depositWallet.trim();
  if (funder && !isWalletAddress(funder)) {
    return {
      refusal: "Deposit wallet address must be a 0x… 40-hex address (or leave it blank for a raw wallet).",
    };
  }
  const request: CredentialSave = {
    ...(funder && { funder }),
    signatureType: funder ? DEPOSIT_WALLET : BARE_WALLET,
    env: "mainnet",
  };

  if (!key && wallet?.hasWalletKey) {
    if (funder === (wallet.funder ?? "")) {
      return {
        refusal:
          "Nothing to update — paste a new private key to replace the wallet, change the deposit wallet, or click Delete to remove it.",
      };
    }
    const savedText = `Deposit wallet ${funder ? "updated" : "cleared"}. Verifying…`;
    return { request, savedText, refusedText: "Update failed" };
  }
  if (!privateKey.test(key)) {
    return { refusal: "Paste a 64-character hex private key (optionally 0x-prefixed)." };
  }
  return {
    request: { privateKey: key, ...request },
    savedText: "Wallet saved. Verifying…",
    refusedText: "Save failed",
  };
}
