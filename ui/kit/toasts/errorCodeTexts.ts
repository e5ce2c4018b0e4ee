/**
 * Maps the code at the head of an engine error to a sentence for the trader. `friendlyError` looks
 * codes up in lower case, so a key with capitals would never match, and a code without an entry
 * leaves the error's own words to be used. With `ownMessageFirst`, "[cap_exceeded] Over your $50
 * cap" shows "Over your $50 cap", while a bare "[cap_exceeded]" shows `text`. Without the flag
 * `text` replaces the words, as it does for "[insufficient_funds] balance 3".
 */
interface ErrorCodeText {
  text: string;
  /** The engine's message is preferred; `text` is the fallback. */
  ownMessageFirst?: boolean;
}

/** What a trader reads for each code that an error may carry. */
export const errorCodeTexts: Record<string, ErrorCodeText> = {
  backend_down: {
    text: "The trading engine isn't running. Start it from the status bar.",
    ownMessageFirst: true,
  },
  mode_mismatch: {
    text: "The app switched between Paper and Live while this was open. Check it again.",
    ownMessageFirst: true,
  },
  account_mode_mismatch: {
    text: "The app switched between Paper and Live while this was open. Check it again.",
    ownMessageFirst: true,
  },
  no_credentials: { text: "No wallet is connected. Connect one on the Wallet page — Paper needs none." },
  auth_failed: {
    text: "Polymarket did not accept your saved wallet credentials. Re-test them on the Wallet page.",
  },
  unauthorized: {
    text: "Polymarket did not accept your saved wallet credentials. Re-test them on the Wallet page.",
  },
  rate_limited: { text: "Polymarket is rate-limiting requests right now. Wait a few seconds and try again." },
  timeout: { text: "That took too long to answer. The engine may still be busy — try again in a moment." },
  market_closed: { text: "That market is closed for trading." },
  insufficient_funds: { text: "Not enough USDC in the wallet for that order." },
  cap_exceeded: {
    text: "That is over one of your caps (the agent caps, or Settings → Manual trading).",
    ownMessageFirst: true,
  },
  not_found: { text: "That isn't there any more. Refresh and try again.", ownMessageFirst: true },
  unsupported: { text: "This version of the trading engine can't do that yet.", ownMessageFirst: true },
};
