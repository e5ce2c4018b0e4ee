import { asText } from "../values/asText";
import { AGENT_GUIDE_MAX, AGENT_NAME_MAX } from "./agentRecord";

const TIMESTAMP_MAX = 40;
const EMOJI_MAX = 8;

const lineBreakPattern = /[\t\n\r\v\f\u2028\u2029]/g;
/** Control characters, line separators, direction marks and embeddings. */
export const controlCharPattern = /[\p{Cc}\u2028\u2029\u200E\u200F\u202A-\u202E\u2066-\u2069]/gu;
/** A guide keeps its tabs and line ends, and the marks that right-to-left text needs. */
const guideControlCharPattern = /(?![\t\n\r])[\p{Cc}\u202A-\u202E\u2066-\u2069]/gu;
/**
 * Invisible, but a model can read them. The flags of England, Scotland and Wales are written with a few of them, and a
 * Chinese character may have one after it that selects its form.
 */
const hiddenCharPattern =
  /(\u{1F3F4}\u{E0067}\u{E0062}(?:\u{E0065}\u{E006E}\u{E0067}|\u{E0073}\u{E0063}\u{E0074}|\u{E0077}\u{E006C}\u{E0073})\u{E007F})|[\u{E0020}-\u{E007F}]|(?<!\p{Script=Han})[\u{E0100}-\u{E01EF}]/gu;

/** A name on one line, free of characters that could disguise it. */
export function cleanAgentName(value: unknown, fallback = "Agent"): string {
  const line = asVisibleText(value)
    .replace(lineBreakPattern, " ")
    .replace(controlCharPattern, "")
    .replace(/\s+/g, " ")
    .trim();
  return takeCodePoints(line, AGENT_NAME_MAX).trim() || fallback;
}

export function cleanAgentGuide(value: unknown): string {
  const text = asVisibleText(value).replace(guideControlCharPattern, "").replace(/\r\n?/g, "\n").trim();
  return takeCodePoints(text, AGENT_GUIDE_MAX);
}

export function cleanAgentEmoji(value: unknown, fallback: string): string {
  return takeCodePoints(removeControlChars(value), EMOJI_MAX) || fallback;
}

export function cleanAgentTimestamp(value: unknown): string | null {
  return removeControlChars(value).slice(0, TIMESTAMP_MAX) || null;
}

/** Cuts by code points, so that no character ends up as half of a surrogate pair. */
export function takeCodePoints(text: string, count: number): string {
  if (text.length <= count) return text;
  return [...text.slice(0, 2 * count)].slice(0, count).join("");
}

function removeControlChars(value: unknown): string {
  return asVisibleText(value).replace(controlCharPattern, "").trim();
}

function asVisibleText(value: unknown): string {
  return asText(value).replace(hiddenCharPattern, "$1");
}
