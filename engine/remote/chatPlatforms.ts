import type { ChatPlatform } from "#model/engine/remote";

interface PlatformTraits {
  label: string;
  token: RegExp;
  /** Of a user, or of a chat with one. */
  accountId: RegExp;
}

export const chatPlatforms: Record<ChatPlatform, PlatformTraits> = {
  telegram: {
    label: "Telegram",
    token: /^\d{6,12}:[\w-]{30,60}$/,
    accountId: /^-?\d{5,15}$/,
  },
  discord: {
    label: "Discord",
    token: /^[\w-]{18,40}\.[\w-]{5,10}\.[\w-]{25,60}$/,
    accountId: /^\d{17,20}$/,
  },
};
