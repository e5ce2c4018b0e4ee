/*
 * Switches trading on and off, cancels or closes orders in bulk, and manages the wallet
 * credentials and the paper account. Most entries are an `engineCall` whose hooks shape the
 * outcome: `whenDown` without an engine, `answer` for a reply, `onError` for a failure. Cancelling
 * everything and changing the wallet also raise counters in the shared `withdrawals`, by which
 * earlier confirmations can be told from later ones. Changes of the wallet take turns as well.
 */
import { shell } from "electron";
import type { CredentialStatus, CredentialsByNetwork } from "#model/engine/credentials";
import { UnreadableReplyError } from "#model/engine/engineError";
import { failResult, okResult } from "#model/results/resultEnvelope";
import { errorText } from "#model/values/errorText";
import { changeConfig } from "../changeSettings";
import { withdrawals } from "../withdrawals";
import { engineCall } from "./engineCall";
import { engineErrorText, throwIfUnknown } from "./engineErrorText";
import type { GroupHandlers, Handler } from "./handlerTable";
import { inTurn } from "./inTurn";

/**
 * Lets `satisfies` below check each group against its own handlers.
 */
type TradingGroup = "trading" | "credentials" | "paper";

/**
 * One object serves both credential queries when the engine is down, so it must not be modified.
 */
const NO_CREDENTIALS: CredentialStatus = {
  env: "mainnet",
  hasWalletKey: false,
  hasApiCreds: false,
  address: "",
  addressPreview: "",
};

/**
 * A failure is returned as a value here, not thrown, so the page gets a result it can show.
 */
const refuse = () => failResult("Backend not running");
const explain = (error: unknown) => failResult(errorText(error));

/**
 * Kept outside the table so that the handler of the same name can raise the counter first and then
 * pass the call on.
 */
const cancelAllOpen: GroupHandlers<"trading">["cancelAllOpen"] = engineCall({
  method: "cancelAllOpen",
  whenDown: refuse,
  answer: (reply) => okResult(reply, `Canceled ${reply.canceled} order(s)`),
  onError: explainUnlessUnknown,
});

/** The engines' trading as a whole, and the accounts they trade with. */
export const tradingHandlers = {
  trading: {
    async setEnabled(host, on) {
      // Awaited, so success is reported only once the change has gone through; if it fails, the
      // call fails too.
      await changeConfig(host, { enableTrading: Boolean(on) });
      return okResult();
    },
    cancelAllOpen(host) {
      // Raised before the engine is asked, and it stays raised if the cancel fails: the user's
      // wish alone makes earlier confirmations out of date.
      withdrawals.ofAll += 1;
      return cancelAllOpen(host);
    },
    flatten: engineCall({
      method: "flatten",
      whenDown: refuse,
      answer: (reply) => okResult(reply, `Flattened ${reply.closed} order(s)`),
      onError: explainUnlessUnknown,
    }),
    status: engineCall({
      method: "tradingStatus",
      // The stopped engine is itself listed as the blocking reason, so the page has a row to show
      // instead of an empty list.
      whenDown: () => ({
        main: [{ id: "backend", label: "Backend running", state: "blocked", reason: "backend not running" }],
        mainFilterCounts: {},
        mainCandidates: 0,
        mainPlaced: 0,
        c15: { enabled: false, live: false, authed: false, env: "mainnet", blockReasons: {} },
      }),
    }),
    collection: engineCall({ method: "collectionStats", whenDown: () => null }),
    exportData: engineCall({
      method: "exportResearch",
      timeoutMs: 120_000,
      whenDown: () => null,
      answer(reply) {
        // A reply without a folder opens nothing and is still handed on.
        if (reply?.dir) shell.showItemInFolder(reply.dir);
        return reply;
      },
    }),
  },

  credentials: {
    status: engineCall({
      method: "credentialStatus",
      whenDown: () => NO_CREDENTIALS,
      answer: ofCurrentNetwork,
    }),
    statusAll: engineCall({
      method: "credentialStatus",
      // Uses the same engine method as `status`, but the page gets the whole record by network,
      // without `ofCurrentNetwork`.
      whenDown: () => ({ current: "mainnet", mainnet: NO_CREDENTIALS }),
    }),
    save: changeWallet(
      engineCall({
        method: "setCredentials",
        whenDown: refuse,
        answer: () => okResult(),
        onError: explain,
      }),
    ),
    test: engineCall({
      method: "testCredentials",
      // Without a network the field is left out altogether; with `mainnet` the engine gets `{ env:
      // "mainnet" }`.
      params: (env) => (env ? { env } : {}),
      whenDown: refuse,
      answer: (reply) => okResult(reply, "Connected to Polymarket"),
      onError: explain,
    }),
    clear: changeWallet(
      engineCall({
        method: "clearCredentials",
        params: (env) => (env ? { env } : {}),
        whenDown: refuse,
        answer: () => okResult(),
        onError: explain,
      }),
    ),
  },

  paper: {
    status: engineCall({
      method: "paperStatus",
      timeoutMs: 20_000,
      whenDown: () => null,
      // A failed query gives the same null as a stopped engine, so the page can't tell the two
      // apart.
      onError: () => null,
    }),
    reset: engineCall({
      method: "paperReset",
      whenDown: refuse,
      answer: (reply) => okResult(reply, "Paper account reset to its starting balance."),
      onError: (error) => failResult(engineErrorText(error, "The paper account could not be reset.")),
    }),
  },
} satisfies { [G in TradingGroup]: GroupHandlers<G> };

function explainUnlessUnknown(error: unknown) {
  // Has to come first: `explain` turns whatever it gets into an ordinary failure result, and an
  // error that must stay an error would be lost.
  throwIfUnknown(error);
  return explain(error);
}

/** An engine that knows no networks sends the record itself. */
function ofCurrentNetwork(reply: CredentialsByNetwork): CredentialStatus {
  // From `{ current: "mainnet", mainnet: S }` this takes S. If `current` is absent or has no
  // entry, the reply itself is taken as the status. The cast checks nothing at run time, hence the
  // test below: `{ current: "mainnet" }` alone has no `hasWalletKey` and throws.
  const status = (reply?.current && reply[reply.current]) || (reply as unknown as CredentialStatus);
  // It would pass for one without a wallet.
  if (typeof status.hasWalletKey !== "boolean") {
    throw new UnreadableReplyError("The trading engine didn't say whether a wallet is connected.");
  }
  return status;
}

/** What was confirmed for the wallet before isn't sent with another one, also when the change had begun by then. */
function changeWallet<Args extends unknown[], Answer>(change: Handler<Args, Answer>): Handler<Args, Answer> {
  // Made once for each wrapped handler, but under the one key `wallet`, so a save and a clear wait
  // for each other.
  const queued = inTurn("wallet", change);
  return async (...request) => {
    // Raised before the wait for a turn, so earlier confirmations are outdated even while this
    // change is still queued.
    withdrawals.ofWallet += 1;
    try {
      // The `await` is needed: without it `finally` would run while the change is still under way.
      return await queued(...request);
    } finally {
      // Covers what was confirmed during the change: if the count goes from 4 to 5 at the start, a
      // confirmation made at 5 no longer matches the 6 set here. It is raised after a failure too.
      withdrawals.ofWallet += 1;
    }
  };
}
