import type { CredentialSave, CredentialStatus } from "#model/engine/credentials";
import type { SavedSections } from "../world/savedSections";

/**
 * The wallet that trades in Live. Only the form of its key is checked; nothing derived from the key is kept.
 * It has a name in place of an address, so that nobody sends money to it.
 */
export interface PracticeWallet {
  isConnected(): boolean;
  /** The last moment at which anybody could read its balance. */
  readableUntil(): number;
  status(): CredentialStatus;
  /** Refuses a key or an address of the wrong form. */
  connect(credentials: Partial<CredentialSave>): void;
  disconnect(): void;
}

interface StoredWallet {
  isConnected: boolean;
  /** When the last key was removed; 0 when none was. */
  disconnectedAt: number;
  /** Counts the saved keys: the pages tell one wallet from the next by its name. */
  keyNumber: number;
  /** Only ever an address that the user typed. */
  funder: string | null;
  signatureType: number;
}

const PRIVATE_KEY = /^(0x)?[0-9a-f]{64}$/i;
const ADDRESS = /^0x[0-9a-f]{40}$/i;

export function createPracticeWallet(saved: SavedSections, now: () => number): PracticeWallet {
  const section = saved.section<StoredWallet>("practice-wallet", {
    isConnected: true,
    disconnectedAt: 0,
    keyNumber: 1,
    funder: null,
    signatureType: 0,
  });

  return {
    isConnected: () => section.value.isConnected,
    readableUntil: () => (section.value.isConnected ? now() : section.value.disconnectedAt),

    status() {
      const { isConnected: hasWallet, keyNumber, funder, signatureType } = section.value;
      const name = hasWallet ? `practice-${keyNumber}` : "";
      return {
        env: "mainnet",
        hasWalletKey: hasWallet,
        hasApiCreds: hasWallet,
        address: name,
        addressPreview: name,
        funder,
        signatureType,
        walletMode: null,
        metaError: null,
        keyStoredUnencrypted: false,
      };
    },

    connect({ privateKey, funder, signatureType }) {
      if (privateKey === undefined && !section.value.isConnected) {
        throw new Error("Paste a wallet key first: no wallet is connected.");
      }
      if (privateKey !== undefined && !PRIVATE_KEY.test(String(privateKey).trim())) {
        throw new Error("A wallet key is 64 hexadecimal digits, with or without 0x in front.");
      }
      if (funder && !ADDRESS.test(funder)) {
        throw new Error("A deposit wallet address is 0x and 40 hexadecimal digits.");
      }
      section.save({
        isConnected: true,
        keyNumber: section.value.keyNumber + (privateKey === undefined ? 0 : 1),
        funder: funder || null,
        signatureType: signatureType ?? (funder ? 3 : 0),
      });
    },

    disconnect: () =>
      section.save({ isConnected: false, disconnectedAt: now(), funder: null, signatureType: 0 }),
  };
}
