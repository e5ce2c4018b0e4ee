import { randomBytes } from "node:crypto";
import type { CredentialSave, CredentialStatus } from "#model/engine/credentials";
import type { SavedSections } from "../world/savedSections";

/** The wallet that trades in Live. Its key is only looked at: nothing that follows from it is ever kept. */
export interface PracticeWallet {
  isConnected(): boolean;
  status(): CredentialStatus;
  /** Refuses a key or an address of the wrong form. */
  connect(credentials: Partial<CredentialSave>): void;
  disconnect(): void;
}

interface StoredWallet {
  /** An invented address; empty without a wallet. */
  address: string;
  funder: string | null;
  signatureType: number;
}

const PRIVATE_KEY = /^(0x)?[0-9a-f]{64}$/i;
const ADDRESS = /^0x[0-9a-f]{40}$/i;

export function createPracticeWallet(saved: SavedSections): PracticeWallet {
  const section = saved.section<StoredWallet>("wallet", {
    address: "0x7a11c0de5a1e5f0a97ad1ce0b57ac1e500002026",
    funder: "0x5afe0b0cc01dca5e0fab1efa11ed0de1e9a70042",
    signatureType: 3,
  });

  return {
    isConnected: () => section.value.address !== "",

    status() {
      const { address, funder, signatureType } = section.value;
      const hasWallet = address !== "";
      return {
        env: "mainnet",
        hasWalletKey: hasWallet,
        hasApiCreds: hasWallet,
        address,
        addressPreview: hasWallet ? `${address.slice(0, 6)}…${address.slice(-4)}` : "",
        funder,
        signatureType,
        walletMode: null,
        metaError: null,
        keyStoredUnencrypted: false,
      };
    },

    connect({ privateKey, funder, signatureType }) {
      if (privateKey === undefined && section.value.address === "") {
        throw new Error("Paste a wallet key first: no wallet is connected.");
      }
      if (privateKey !== undefined && !PRIVATE_KEY.test(String(privateKey).trim())) {
        throw new Error("A wallet key is 64 hexadecimal digits, with or without 0x in front.");
      }
      if (funder && !ADDRESS.test(funder)) {
        throw new Error("A deposit wallet address is 0x and 40 hexadecimal digits.");
      }
      section.save({
        address: privateKey === undefined ? section.value.address : `0x${randomBytes(20).toString("hex")}`,
        funder: funder || null,
        signatureType: signatureType ?? (funder ? 3 : 0),
      });
    },

    disconnect: () => section.save({ address: "", funder: null, signatureType: 0 }),
  };
}
