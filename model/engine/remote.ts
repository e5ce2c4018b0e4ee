export type ChatPlatform = "telegram" | "discord";

export interface RemoteStatus {
  discord: ChatBotStatus;
  telegram: ChatBotStatus;
  audit: RemoteCommandLogEntry[];
  fetchedAt: string;
}

export interface ChatBotStatus {
  connected: boolean;
  botUsername?: string | null;
  lastError: string | null;
  /** The only accounts that the bot answers. */
  paired: PairedAccount[];
  hasToken: boolean;
  tokenMasked?: string | null;
}

export interface PairedAccount {
  id: string;
  label: string | null;
  pairedAt: string;
}

export interface RemoteCommandLogEntry {
  at: string;
  platform: ChatPlatform;
  sender: string;
  command: string;
  /** Equal commands folded into this entry, the first of them sent at `firstAt`. */
  count?: number;
  firstAt?: string | null;
  /** "accepted", "unauthorised" or another word of the engine. */
  outcome: string;
}

export interface PairingCode {
  code: string;
  expiresAt: string;
  ttlSec: number;
}

export interface PairingResult {
  paired: PairedAccount[];
  /** Why the id was refused. */
  error: string | null;
}

export interface RemoteTestResult {
  /** Accounts that the message reached. */
  sent: number;
  message: string;
}
