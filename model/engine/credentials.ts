import type { Maybe } from "./maybe";

export interface CredentialsByNetwork {
  current: "mainnet";
  mainnet: CredentialStatus;
}

export interface CredentialStatus {
  env: string;
  hasWalletKey: boolean;
  /** Whether the exchange's credentials have been derived from the wallet key. */
  hasApiCreds: boolean;
  /** The signer's address. */
  address: string;
  addressPreview: string;
  /** The deposit wallet that holds the balance. */
  funder?: string | null;
  signatureType?: number;
  /** "error" when the deposit wallet's setting can't be read; `metaError` says why. */
  walletMode?: string | null;
  metaError?: string | null;
  /** No system keystore was there, so the key lies on the disk in plain text. */
  keyStoredUnencrypted?: boolean;
}

export interface CredentialSave {
  /** Left out when only the deposit wallet changes. */
  privateKey?: string;
  funder?: string;
  signatureType: number;
  env: string;
}

export interface CredentialTestResult {
  balanceUsd: Maybe<number>;
  ready: boolean;
  issues: string[];
  /** Those of the issues with which no order can go through. */
  fatalIssues: string[];
  region: RegionStatus | null;
}

/** Whether the exchange takes orders from where this connection comes from. */
export interface RegionStatus {
  status: "allowed" | "close_only" | "blocked" | "unknown";
  region?: string | null;
  country?: string | null;
  /** An order was refused because of the region, whatever the check says. */
  refusedOrder?: boolean;
  message?: string | null;
  /** Only compared: the later of two checks counts. */
  checkedAt?: number;
}
