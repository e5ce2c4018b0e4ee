import type { DesktopNotice } from "../texts/desktopNotice";
import { isRecord } from "../values/isRecord";

export type AgentOrderOutcome = "filled" | "sent" | "refused" | "unknown";

const outcomeOfStatus = new Map<string, AgentOrderOutcome>([
  ["filled", "filled"],
  ["matched", "filled"],
  ["partial", "filled"],
  ["partially_filled", "filled"],
  ["refused", "refused"],
  ["failed", "refused"],
  ["rejected", "refused"],
  ["error", "refused"],
  ["unmatched", "refused"],
  ["blocked", "refused"],
  ["unknown", "unknown"],
]);

/** Read from a message without a status; the first match wins. */
const outcomeOfMessage: [RegExp, AgentOrderOutcome][] = [
  [/\b(refused|rejected|failed|declined)\b/i, "refused"],
  [/\bunknown\b|no response|unconfirmed/i, "unknown"],
  [/\b(filled|matched)\b/i, "filled"],
];

const outcomeTitles: Record<AgentOrderOutcome, string> = {
  filled: "LIVE order filled",
  sent: "LIVE order sent",
  refused: "LIVE order refused",
  unknown: "LIVE order outcome UNKNOWN",
};

/** One line of text with at most `max` characters; whatever is not a text gives none. */
export function trimToLength(value: unknown, max = 120): string {
  return typeof value === "string" ? cut(value.replace(/\s+/g, " ").trim(), max) : "";
}

/** The order in short: "BUY 10 YES @ 45¢ in "Will it rain?"". */
export function agentOrderSummary(update: unknown): string {
  if (!isRecord(update)) return "";
  const order = [
    trimToLength(update.action, 8).toUpperCase(),
    Number.isFinite(update.size) ? String(update.size) : "",
    trimToLength(update.side, 8).toUpperCase(),
    Number.isFinite(update.price) ? `@ ${update.price}¢` : "",
  ]
    .filter(Boolean)
    .join(" ");
  const title = trimToLength(update.title, 60);
  return [order, title && `"${title}"`].filter(Boolean).join(" in ");
}

/** What happened to the order, in the engine's words where it has any. */
export function agentOrderMessage(update: unknown): string | null {
  if (!isRecord(update)) return null;
  const message = trimToLength(update.message, 400);
  if (message) return message;
  const summary = agentOrderSummary(update);
  const status = trimToLength(update.status, 20);
  if (!summary && !status) return null;
  const order = [trimToLength(update.agentName, 40), summary].filter(Boolean).join(" — ");
  return [order, status && `(${status})`].filter(Boolean).join(" ");
}

/** Tells a real order that was acted on from paper orders and from those that await approval. */
export function isLiveAgentOrderUpdate(update: unknown): boolean {
  if (!isRecord(update) || typeof update.approvalId === "number") return false;
  return trimToLength(update.mode, 10).toLowerCase() === "live";
}

export function classifyAgentOrderOutcome(update: unknown): AgentOrderOutcome {
  if (!isRecord(update)) return "sent";
  const status = statusOf(update);
  if (status) return outcomeOfStatus.get(status) ?? "sent";
  const message = trimToLength(update.message, 400);
  return outcomeOfMessage.find(([pattern]) => pattern.test(message))?.[1] ?? "sent";
}

/** The notice about a real order that was acted on; null when there is nothing to tell. */
export function agentOrderNotice(update: unknown): DesktopNotice | null {
  if (!isRecord(update) || !isLiveAgentOrderUpdate(update) || statusOf(update) === "blocked") return null;
  const outcome = classifyAgentOrderOutcome(update);
  const agent = trimToLength(update.agentName, 40) || "An AI agent";
  const text = agentOrderMessage(update) ?? "Open AI Agents to see it.";
  const advice = outcome === "unknown" ? " Check Polymarket: it may have gone through." : "";
  return {
    title: `${agent}: ${outcomeTitles[outcome]}`,
    body: cut(text, 220) + advice,
    isCritical: outcome === "refused" || outcome === "unknown",
  };
}

function statusOf(update: Record<string, unknown>): string {
  return trimToLength(update.status, 20).toLowerCase();
}

/** Cuts between characters, never inside an emoji. */
function cut(text: string, max: number): string {
  return text.length <= max ? text : [...text].slice(0, max).join("");
}
