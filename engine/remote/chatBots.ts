/*
 * Keeps the tokens, paired accounts and command log of two chat platforms in a saved section, and
 * simulates the people who would write to the bots. A pairing code is answered by an invented
 * phone after a delay, and a repeating timer adds commands to the log. Both do so only while the
 * platform is switched on and has a token, which they check at the moment they fire. Status is
 * derived from the saved section and the current settings on each call.
 */
import { randomInt } from "node:crypto";
import type { ActionReply } from "#model/engine/agents";
import type {
  ChatBotStatus,
  ChatPlatform,
  PairedAccount,
  PairingCode,
  PairingResult,
  RemoteCommandLogEntry,
  RemoteStatus,
  RemoteTestResult,
} from "#model/engine/remote";
import { describeSavedSecret, maskSecret } from "../agents/maskSecret";
import type { RandomSource } from "../world/randomSource";
import type { World } from "../world/world";
import { chatPlatforms } from "./chatPlatforms";

/** The user's chat bots. In practice nobody is connected: an invented phone answers. */
interface ChatBots {
  /**
   * Derived afresh at each call, so a changed setting shows without any notice to the bots.
   */
  status(): RemoteStatus;
  /** An empty token removes the stored one. */
  setToken(platform: ChatPlatform, token: string): ActionReply;
  /**
   * Has a later effect too: if the bot is connected by then, the invented phone pairs itself.
   */
  makePairingCode(platform: ChatPlatform): PairingCode;
  /**
   * A refusal is returned as `error` next to the unchanged list and isn't thrown.
   */
  pair(platform: ChatPlatform, id: string, label?: string | null): PairingResult;
  unpair(platform: ChatPlatform, id: string): PairedAccount[];
  sendTest(): RemoteTestResult;
}

interface StoredBot {
  /** The token itself is never kept. */
  tokenMasked: string | null;
  paired: PairedAccount[];
}

type Command = Omit<RemoteCommandLogEntry, "at" | "platform">;

const KEPT_ENTRIES = 100;
/**
 * Applies only if somebody is paired; otherwise strangers are the only ones who write.
 */
const STRANGER_SHARE = 0.2;
const readings = ["/status", "/positions", "/pnl", "/balance", "/help"];
const orders = ["/buy BTC up 10", "/sell BTC up 10"];

export const BOTS_ARE_SIMULATED =
  "The chat bots are simulated: the practice engine reaches no chat service, so no message arrives or leaves.";

// Not a valid user name on any platform, so that nobody writes to a stranger's bot.
const BOT_NAME = "simulated bot";
const CODE_TTL_SEC = 300;
const PHONE_ANSWERS_MS = 8000;
const COMMAND_EVERY_MS = [20_000, 150_000] as const;
const platforms: ChatPlatform[] = ["telegram", "discord"];

export function createChatBots(world: World): ChatBots {
  const random = world.random.fork("remote");
  // Both platforms start from this one object, so it must not be changed in place; `changeBot`
  // makes a copy.
  const noBot: StoredBot = { tokenMasked: null, paired: [] };
  const section = world.saved.section("remote", {
    telegram: noBot,
    discord: noBot,
    audit: [] as RemoteCommandLogEntry[],
  });

  function changeBot(platform: ChatPlatform, changes: Partial<StoredBot>): void {
    // The stored bot is spread first, so a new token keeps the paired accounts and a new account
    // keeps the token.
    section.save({ [platform]: { ...section.value[platform], ...changes } });
  }

  function isSwitchedOn(platform: ChatPlatform): boolean {
    const { remoteEnabled, remoteTelegramEnabled, remoteDiscordEnabled } = world.config;
    // The main switch and the platform's own switch must both be on.
    return remoteEnabled && (platform === "telegram" ? remoteTelegramEnabled : remoteDiscordEnabled);
  }

  function isConnected(platform: ChatPlatform): boolean {
    return isSwitchedOn(platform) && section.value[platform].tokenMasked !== null;
  }

  function describe(platform: ChatPlatform): ChatBotStatus {
    const { tokenMasked, paired } = section.value[platform];
    const connected = isConnected(platform);
    // A platform that is switched on shows one of these notices even when it is connected; one
    // that is switched off shows none.
    const notice = connected ? BOTS_ARE_SIMULATED : "No bot token is stored.";
    return {
      connected,
      botUsername: connected ? BOT_NAME : null,
      lastError: isSwitchedOn(platform) ? notice : null,
      paired,
      hasToken: tokenMasked !== null,
      tokenMasked,
    };
  }

  function logCommand(command: Omit<RemoteCommandLogEntry, "at">): void {
    section.save({ audit: addCommand(section.value.audit, { ...command, at: world.nowIso() }) });
  }

  /** The invented phone sends the code that the user would send. */
  function answerCode(platform: ChatPlatform, code: string): void {
    // Checked when the phone answers, not when the code was made, so a bot removed or switched off
    // in between gets no account.
    if (!isConnected(platform)) return;
    // Builds an id of the length used on each platform, 10 digits for Telegram and 18 for Discord:
    // 5 and 123456 give 5000123456 on Telegram.
    const id = String(random.whole(2, 9) * 10 ** (platform === "telegram" ? 9 : 17) + random.whole(1e5, 9e5));
    bots.pair(platform, id, "Practice phone");
    logCommand({ platform, sender: id, command: `/pair ${code}`, outcome: "accepted" });
  }

  world.every(
    () => random.between(...COMMAND_EVERY_MS),
    () => {
      const connected = platforms.filter(isConnected);
      // The timer keeps running while no bot is connected, so commands start again without a
      // restart once one is.
      if (connected.length === 0) return;
      const platform = random.pick(connected);
      // Read for each command, so a change of the setting affects the next order.
      const isTrading = world.config.remoteTradingEnabled;
      logCommand({ platform, ...drawCommand(random, section.value[platform].paired, isTrading) });
    },
  );

  const bots: ChatBots = {
    status: () => ({
      telegram: describe("telegram"),
      discord: describe("discord"),
      audit: section.value.audit,
      fetchedAt: world.nowIso(),
    }),

    setToken(platform, token) {
      const { label } = chatPlatforms[platform];
      // The paired accounts stay stored, and are back in use once a new token is set.
      if (token === "") {
        changeBot(platform, { tokenMasked: null });
        return { ok: true, message: `${label} token removed.` };
      }
      changeBot(platform, { tokenMasked: maskSecret(token) });
      return { ok: true, message: describeSavedSecret(`${label} token`) };
    },

    makePairingCode(platform) {
      // The upper bound is exclusive, so the code has six digits and no leading zero. It doesn't
      // come from the world's random source, so it differs between runs with the same seed.
      const code = String(randomInt(100_000, 1_000_000));
      world.after(PHONE_ANSWERS_MS, () => answerCode(platform, code));
      const expiresAt = new Date(world.now() + CODE_TTL_SEC * 1000).toISOString();
      return { code, expiresAt, ttlSec: CODE_TTL_SEC };
    },

    pair(platform, id, label = null) {
      const { paired } = section.value[platform];
      // The form is checked before the search for duplicates, and either refusal leaves the saved
      // list as it was.
      if (!chatPlatforms[platform].accountId.test(id)) {
        return {
          paired,
          error: `That is not a ${chatPlatforms[platform].label} user id: it has digits only.`,
        };
      }
      if (paired.some((account) => account.id === id)) {
        return { paired, error: "This account is paired already." };
      }
      // Saves a new array, as the list that was read may already have been handed out by `status`.
      changeBot(platform, { paired: [...paired, { id, label, pairedAt: world.nowIso() }] });
      return { paired: section.value[platform].paired, error: null };
    },

    unpair(platform, id) {
      // An id that isn't paired changes nothing and gives no error.
      changeBot(platform, { paired: section.value[platform].paired.filter((account) => account.id !== id) });
      return section.value[platform].paired;
    },

    sendTest() {
      // A paired account counts only if its own platform is connected, so a phone paired with a
      // bot that is switched off isn't enough.
      const isPaired = platforms
        .filter(isConnected)
        .some((platform) => section.value[platform].paired.length > 0);
      return { sent: 0, message: isPaired ? BOTS_ARE_SIMULATED : "No bot is connected to a paired account." };
    },
  };
  return bots;
}

/** What somebody writes to the bot now and then. Nothing follows from it. */
function drawCommand(
  random: RandomSource,
  paired: readonly PairedAccount[],
  isTradingAllowed: boolean,
): Command {
  // With somebody paired, about 20 of 100 commands come from the stranger, 68 are questions (85%
  // of the other 80) and 12 are orders.
  if (paired.length === 0 || random.chance(STRANGER_SHARE)) {
    return { sender: "practice stranger", command: "/start", outcome: "unauthorised" };
  }
  const { id: sender } = random.pick(paired);
  if (random.chance(0.85)) return { sender, command: random.pick(readings), outcome: "accepted" };
  // An order is previewed first, and nobody confirms this one.
  return { sender, command: random.pick(orders), outcome: isTradingAllowed ? "not confirmed" : "refused" };
}

/** Newest first; a command that comes again right away is folded into the one before. */
export function addCommand(
  log: readonly RemoteCommandLogEntry[],
  entry: RemoteCommandLogEntry,
): RemoteCommandLogEntry[] {
  const [last, ...older] = log;
  // In an empty log `last` is undefined, which equals no platform, so the comparison ends here and
  // the entry is added.
  const isRepeated =
    last?.platform === entry.platform &&
    last.sender === entry.sender &&
    last.command === entry.command &&
    last.outcome === entry.outcome;
  // Beyond 100 entries the oldest is dropped. Folding needs no such cut, as it replaces the head
  // and adds nothing.
  if (!isRepeated) return [entry, ...log].slice(0, KEPT_ENTRIES);
  // An entry without a count stands for one command, so its first repeat gives 2 and takes
  // `firstAt` from the old `at`. Later repeats carry that time along.
  return [{ ...entry, count: (last.count ?? 1) + 1, firstAt: last.firstAt ?? last.at }, ...older];
}
