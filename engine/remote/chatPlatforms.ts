import type { ChatPlatform } from "#model/engine/remote";

interface PlatformTraits {
  label: string;
  /** Of a user, or of a chat with one. */
  accountId: RegExp;
}

export const chatPlatforms: Record<ChatPlatform, PlatformTraits> = {
  telegram: {
    label: "Telegram",
    accountId: /^-?\d{5,15}$/,
  },
  discord: {
    label: "Discord",
    accountId: /^\d{17,20}$/,
  },
};
