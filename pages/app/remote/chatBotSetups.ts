/*
 * Holds the texts and options in which the chat bots differ, so that one card component can serve
 * them all. The page draws a card for each entry, in this order, and uses switchKey to read and
 * change the bot's setting.
 */
import type { ChatPlatform } from "#model/engine/remote";

/**
 * What a card needs to know about its bot. The settings key is left out because the page keeps it
 * to itself.
 */
export interface ChatBotSetup {
  platform: ChatPlatform;
  title: string;
  setupSteps: readonly string[];
  pairHint: string;
  /** Lets the user paste an account's id instead of sending a code. */
  allowManualId: boolean;
}

/**
 * as const keeps each switchKey a literal type, so the page can index the settings with it;
 * satisfies still checks every entry against the interface. A plain type annotation would widen
 * the key to string.
 */
export const chatBotSetups = [
  {
    switchKey: "remoteTelegramEnabled",
    platform: "telegram",
    title: "Telegram",
    setupSteps: [
      "In Telegram, message @BotFather.",
      "Send /newbot and follow the prompts to name your bot.",
      "Paste the token that BotFather replies with below.",
      "Switch the bot on, generate a pairing code and send it to your bot as /pair followed by the code.",
    ],
    pairHint:
      "Telegram ids are hard to find by hand, so pairing works with a code: generate one here and send it to your bot, which learns your chat id from it.",
    allowManualId: false,
  },
  {
    switchKey: "remoteDiscordEnabled",
    platform: "discord",
    title: "Discord",
    setupSteps: [
      "Create an application on Discord's developer portal.",
      "Open the Bot tab, add a bot and copy its token.",
      "On the same tab, turn on the MESSAGE CONTENT intent. Without it the bot receives empty messages and every command silently does nothing.",
      "Add the bot to a private server, or just send it a direct message.",
      "Switch the bot on and pair with a code, or paste your own Discord user id below.",
    ],
    pairHint:
      "To get your user id, turn on Developer Mode in Discord (Settings → Advanced), right-click your name and choose Copy User ID.",
    allowManualId: true,
  },
] as const satisfies (ChatBotSetup & { switchKey: string })[];
