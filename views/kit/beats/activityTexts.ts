/*
 * Turns trading events and raw values into the short phrases shown in the views' bubbles and feed
 * lines. The functions keep no state and read only the constant tables at the top. Small helpers
 * such as clipText, centsDelta and shortStrategyName supply the pieces that the longer texts join
 * with " · ". Input that is null often has a wording of its own, such as "no fair value" or "no
 * reason given".
 */
import type { PositionSource, SignalRecord } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { isMissing } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { signOf } from "../hud/hudFormatters";
import { cutText, shortMarketLabel } from "../shortMarketLabel";
import type { AiAnalysisEvent, BacktestEvent } from "./stagedEvents";

const MAX_STRATEGY_NAME_LENGTH = 20;
/** Below this t-statistic a gain can't be told from chance. */
const SIGNIFICANT_T = 2;

export const ENGINE_LABELS: Record<BacktestEvent["engine"], string> = {
  "15m": "15m",
  main: "main",
  script: "script",
};

const PROVIDER_NAMES = new Map([
  ["openai", "GPT"],
  ["anthropic", "Claude"],
  ["openrouter", "OpenRouter"],
  ["gemini", "Gemini"],
  ["ollama", "Ollama"],
  ["lmstudio", "LM Studio"],
]);

/** The first that fits holds. */
const refusalPhrases: [RegExp, string][] = [
  [/forecast_id|commit to a fair value|older than \d+ minutes|record a new one/i, "no recent forecast"],
  [/after fees; the minimum is/i, "edge below the minimum"],
  [/per-order cap/i, "over the per-order cap"],
  [/daily cap|agent spend/i, "over the daily spend cap"],
  [/daily loss stop/i, "daily loss stop"],
  [/already holds \d+ positions/i, "position cap reached"],
  [/trading is off/i, "agent trading is off"],
  [/paper cash/i, "not enough paper cash"],
  [/unknown or disabled tool/i, "tool not enabled"],
  [/rate limit/i, "rate limit"],
  [/the user's|only sell what it opened|not placed by an agent/i, "not the agent's to touch"],
  [/approval/i, "needs your approval"],
];

/** On one line, and at most `length` characters long. */
export function clipText(text: Maybe<string>, length = Number.POSITIVE_INFINITY): string {
  // Whitespace is collapsed before the cut, so line breaks and indentation don't use up the
  // length.
  return cutText((text ?? "").replace(/\s+/g, " ").trim(), length);
}

/** +0.50¢, −3.2¢ */
export function centsDelta(cents: number): string {
  // The sign is written separately, so toFixed must see the absolute amount or a loss would carry
  // two signs. Under one cent two decimals are kept: 0.5 gives "0.50", 3.2 gives "3.2".
  const amount = Math.abs(cents);
  return `${signOf(cents)}${amount.toFixed(amount < 1 ? 2 : 1)}¢`;
}

/** To append to an order's text: " @62¢", or nothing. */
export function atCents(cents: Maybe<number>): string {
  // The leading space belongs to the result, so a caller can append it without checking whether
  // there is a price.
  return isMissing(cents) ? "" : ` @${Math.round(cents)}¢`;
}

/** "★ BTC 15m Late Favorite — tuned" is "Late Favorite". */
export function shortStrategyName(name: string): string {
  const [head = ""] = name.replace("★", "").split(/ — | \(/);
  // The trim has to come first: removing the star leaves a space, and the pattern matches only at
  // the very start.
  const short = head.trim().replace(/^(BTC|ETH|SOL|XRP|DOGE|HYPE|BNB)\s+15m\s+/i, "");
  // A name that is still too long keeps its last two words, so "A very long winded strategy name"
  // becomes "strategy name". Two long words may still exceed the limit.
  return short.length > MAX_STRATEGY_NAME_LENGTH ? short.split(/\s+/).slice(-2).join(" ") : short;
}

export function refusalReason(reason: Maybe<string>): string {
  const known = refusalPhrases.find(([pattern]) => pattern.test(reason ?? ""));
  // This needs || because clipText returns an empty string, not null, for a reason that is missing
  // or blank.
  return known?.[1] ?? (clipText(reason, 44) || "no reason given");
}

export function forecastText({
  fairCents,
  edgeCents,
  side,
}: Pick<AgentCallEvent, "fairCents" | "edgeCents" | "side">): string {
  const forecast = `forecast ${isMissing(fairCents) ? "no number" : `${Math.round(fairCents)}¢`}`;
  // Without an edge the side is left out, even when the event has one.
  if (isMissing(edgeCents)) return `${forecast} · no side offered`;
  const amount = Math.abs(edgeCents);
  // Edges under one cent keep a decimal, since rounding would show −0.3 as zero; from one cent up
  // they are whole cents.
  const edge = `${signOf(edgeCents)}${amount >= 1 ? Math.round(amount) : amount.toFixed(1)}¢`;
  return `${forecast} · edge ${edge}${side ? ` ${side.toUpperCase()}` : ""}`;
}

/** +1.2¢/sh ✓ */
export function backtestVerdict(netCents: number): string {
  // Breaking even at exactly 0 counts as a failure, the same test that backtestSummary uses for
  // `pass`.
  return `${centsDelta(netCents)}/sh ${netCents > 0 ? "✓" : "✗"}`;
}

export function backtestSummary(event: BacktestEvent): { text: string; pass: boolean | null } {
  const { engine, strategy, days, trades, netCents, t } = event;
  // Shortening can leave nothing, as with a name that starts with " (", and then the full name is
  // shown.
  const parts = [ENGINE_LABELS[engine], shortStrategyName(strategy) || strategy];
  if (days) parts.push(`${days}d`);
  // Null means the count is unknown and is left out, while 0 is spelled out.
  if (trades !== null)
    parts.push(trades === 0 ? "0 trades — nothing to score" : formatCount(trades, "trade"));
  // With no trades, or an unknown number, netCents is ignored and there is no verdict.
  if (!trades || netCents === null) return { text: parts.join(" · "), pass: null };

  const pass = netCents > 0;
  // Only a gain is doubted, and the doubt changes the text but not `pass`: +0.50¢ with t = 1.4
  // still passes, marked as noise.
  const doubt = pass && t !== null && t < SIGNIFICANT_T ? ` (t=${t.toFixed(1)}, noise)` : "";
  return { text: [...parts, backtestVerdict(netCents) + doubt].join(" · "), pass };
}

export function aiAnalysisText({
  provider,
  conditionId,
  title,
  fairCents,
  verdict,
}: AiAnalysisEvent): string {
  const fairValue = fairCents === null ? "no fair value" : `fair ${Math.round(fairCents)}¢`;
  return `${providerName(provider)}: ${shortMarketLabel(conditionId, title)} · ${fairValue} · ${verdict}`;
}

export function providerName(id: Maybe<string>): string {
  // An id that isn't in the table is shown as it stands; a missing or empty one becomes "AI".
  return id ? (PROVIDER_NAMES.get(id) ?? id) : "AI";
}

export function signalRouteText({ source, traded }: SignalRecord): { traded: boolean; text: string } {
  return traded
    ? { traded: true, text: `${source.toUpperCase()} → desk` }
    : { traded: false, text: "skipped" };
}

/** Who traded. What was found in the user's wallet is not the bot's doing. */
export function positionSourceLabel(source: PositionSource): "SCRIPT" | "BOT" | "EXTERNAL" {
  // Any source that is neither "external" nor prefixed with "script:" falls through to BOT.
  if (source === "external") return "EXTERNAL";
  return source.startsWith("script:") ? "SCRIPT" : "BOT";
}
