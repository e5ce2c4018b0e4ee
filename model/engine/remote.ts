import type { Expected, Maybe } from "./maybe";

export type ChatPlatform = "telegram" | "discord";

export interface RemoteStatus {
  discord: ChatBotStatus;
  telegram: ChatBotStatus;
  audit: RemoteCommandLogEntry[];
  fetchedAt: string;
}

/**
 * A bot sends an order only after a `/confirm` within 90 seconds. Of what was written while the application was off, it
 * carries out only what stops something.
 */
export interface ChatBotStatus {
  connected: boolean;
  botUsername?: string | null;
  lastError: Maybe<string>;
  /** The only accounts that the bot answers. */
  paired: PairedAccount[];
  hasToken: boolean;
  tokenMasked?: string | null;
}

export interface PairedAccount {
  id: string;
  label: Maybe<string>;
  pairedAt: string;
}

export interface RemoteCommandLogEntry {
  at: string;
  platform: ChatPlatform;
  sender: string;
  command: string;
  /** Equal commands folded into this entry, the first of them sent at `firstAt`. */
  count?: number | null;
  firstAt?: string | null;
  /** "accepted", "unauthorised" or another word of the engine. */
  outcome: string;
}

export interface PairingCode {
  code: string;
  expiresAt: string;
  ttlSec: Expected<number>;
}

export interface PairingResult {
  paired: PairedAccount[];
  /** Why the id was refused. */
  error: Maybe<string>;
}

export interface RemoteTestResult {
  /** Accounts that the message reached. */
  sent: Expected<number>;
  message: string;
}
