import type { AppConfig } from "./appConfig";

/** Commands can come in from a chat: one of the bots is switched on, and so is remote control. */
export function isChatOn({ remoteEnabled, remoteDiscordEnabled, remoteTelegramEnabled }: AppConfig): boolean {
  return remoteEnabled && (remoteDiscordEnabled || remoteTelegramEnabled);
}
