import { errorCodeTexts } from "./errorCodeTexts";

const FALLBACK = "Something went wrong. Try again.";
const MAX_PREFIXES = 6;

/** What the bridge puts before the message of a failed request. */
const bridgeWrapping = /^Error invoking remote method '[^']*':\s*/i;
const errorClassPrefix = /^(?:[A-Z]\w*(?:Error|Exception|Exit)|Error):\s*/;
const codeTag = /^\[([a-z][\w.-]{0,63})\]\s*/i;

/** Messages without a code that the engine's protocol is known to send. */
const knownMessages = [
  {
    pattern: /^RPC \S+ timed out after \d+ms$/i,
    text: "That took too long to answer. The engine may still be busy — try again in a moment.",
  },
  {
    pattern: /^(?:backend exited|Backend not running)$/i,
    text: "The trading engine stopped while doing that. Start it again from the status bar, then try again.",
  },
  { pattern: /^unknown method:/i, text: "This version of the trading engine can't do that yet." },
];

const lostAnswers = [
  { pattern: /\bRPC \S+ timed out after \d+ms$/, reason: "took too long to answer" },
  { pattern: /\bbackend exited$/, reason: "stopped before it answered" },
  { pattern: /\bUnreadableReplyError:/, reason: "gave an answer that can't be read" },
];

/** One sentence a trader can act on, whatever was thrown. */
export function friendlyError(error?: unknown, fallback = FALLBACK): string {
  const { code, message } = parseErrorCode(errorMessageOf(error));
  const known = code !== null && Object.hasOwn(errorCodeTexts, code) ? errorCodeTexts[code] : undefined;
  if (known) return (known.ownMessageFirst && message) || known.text;
  return knownMessages.find(({ pattern }) => pattern.test(message))?.text ?? (message || fallback);
}

/**
 * What to say instead of a change that the engine may have stored before it ended, or may store late, and may trade by:
 * it must not read as one that failed. Null for every other error.
 */
export function unknownOutcomeText(error: unknown, whereToLook: string): string | null {
  const text = errorMessageOf(error);
  const lost = lostAnswers.find(({ pattern }) => pattern.test(text));
  return lost
    ? `The trading engine ${lost.reason}. The outcome is unknown: look at ${whereToLook} before trying again.`
    : null;
}

/** Splits an error's text into its code, if it carries one, and the words meant for people. */
export function parseErrorCode(text: unknown): { code: string | null; message: string } {
  let message = String(text ?? "")
    .trim()
    .replace(bridgeWrapping, "");
  let code: string | null = null;
  for (let pass = 0; pass < MAX_PREFIXES; pass++) {
    const before = message;
    message = message.replace(errorClassPrefix, "");
    const tag = codeTag.exec(message);
    if (tag) {
      code ??= tag[1]?.toLowerCase() ?? null;
      message = message.slice(tag[0].length);
    }
    if (message === before) break;
  }
  return { code, message: message.trim() };
}

export function errorMessageOf(error: unknown): string {
  if (error === null || error === undefined) return "";
  if (typeof error === "object") {
    const { message, error: reason } = error as { message?: unknown; error?: unknown };
    if (typeof message === "string") return message;
    if (typeof reason === "string") return reason;
  }
  return textOf(error);
}

/** Records without words of their own have none to show. */
function textOf(value: unknown): string {
  try {
    const text = String(value);
    return text === "[object Object]" ? "" : text;
  } catch {
    return "";
  }
}
