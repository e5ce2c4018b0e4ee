/*
 * Hands the pages' requests about chat bots to the engine, each with an answer for when the
 * backend isn't running. Those answers keep the usual shape, and where a failure needs explaining
 * they carry a text that names what was asked for. Setting a token additionally goes through
 * `inTurn`, under the name "bot tokens".
 */
import type { ChatBotStatus, RemoteStatus } from "#model/engine/remote";
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";
import { inTurn } from "./inTurn";

/** The chat bots that control the engine from afar. */
export const remoteHandlers = {
  remote: {
    status: engineCall({ method: "remoteStatus", whenDown: describeNoBots }),
    setToken: inTurn(
      "bot tokens",
      engineCall({
        method: "remoteSetToken",
        whenDown: () => failResult(backendDownText("the bot token")),
      }),
    ),
    pairCode: engineCall({
      method: "remotePairCode",
      // No code, no expiry and no time left: there is nothing to pair with.
      whenDown: () => ({ code: "", expiresAt: "", ttlSec: 0 }),
    }),
    addPaired: engineCall({
      method: "remoteAddPaired",
      whenDown: () => ({ paired: [], error: backendDownText("the pairing") }),
    }),
    unpair: engineCall({
      method: "remoteUnpair",
      // The empty list alone would look like a successful unpairing, so the message says that the
      // pairing still stands.
      whenDown: () => ({
        ...failResult("The trading backend is not running, so this account is still paired."),
        paired: [],
      }),
    }),
    sync: engineCall({ method: "remoteSync", whenDown: describeNoBots }),
    test: engineCall({
      method: "remoteTest",
      whenDown: () => ({ sent: 0, message: backendDownText("the test message") }),
    }),
  },
} satisfies { remote: GroupHandlers<"remote"> };

/**
 * Both bots share one object here, so it must not be changed in place for one of them.
 */
function describeNoBots(now: string): RemoteStatus {
  const bot: ChatBotStatus = { connected: false, lastError: null, paired: [], hasToken: false };
  return { discord: bot, telegram: bot, audit: [], fetchedAt: now };
}
