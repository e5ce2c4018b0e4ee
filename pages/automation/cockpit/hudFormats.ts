import type { AccountSnapshot } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { formatGrouped, isMissing, missingMark } from "#ui/kit/formatters";

let logTimeFormat: Intl.DateTimeFormat | undefined;

/** 97,250, 187.25, 0.1834 */
export function formatSpotPrice(usd: Maybe<number>): string {
  if (isMissing(usd)) return missingMark;
  return usd >= 1000 ? formatGrouped(usd, 0, 0) : usd.toFixed(usd >= 1 ? 2 : 4);
}

export function formatProbability(probability: Maybe<number>): string {
  return isMissing(probability) ? missingMark : probability.toFixed(2);
}

/** 62c */
export function formatWholeCents(cents: Maybe<number>): string {
  return isMissing(cents) ? missingMark : `${Math.round(cents)}c`;
}

/** Takes a fraction or a percentage: 0.85 and 85 both give 85. */
export function formatConfidence(confidence: Maybe<number>): string {
  return isMissing(confidence) ? missingMark : String(Math.round(asPercentOrCents(confidence)));
}

/** An account's rate is always a percentage, and means nothing before the first settled trade. */
export function formatWinRate(account: Pick<AccountSnapshot, "winRate" | "wins" | "losses"> | null): string {
  const { winRate, wins, losses } = account ?? {};
  return isMissing(winRate) || (wins === 0 && losses === 0) ? missingMark : `${Math.round(winRate)}%`;
}

/** Engines send confidences and prices in either scale: up to 1 a value is a fraction, above it percent or cents. */
export function asPercentOrCents(value: number): number {
  return value <= 1 ? value * 100 : value;
}

/** The time since a start, with hours that don't wrap: 27:03:09. */
export function formatSessionClock(startedAt: Maybe<string>, nowMs: number): string {
  const sec = Math.max(0, Math.floor((nowMs - Date.parse(startedAt ?? "")) / 1000) || 0);
  return [Math.floor(sec / 3600), Math.floor(sec / 60) % 60, sec % 60]
    .map((field) => String(field).padStart(2, "0"))
    .join(":");
}

/** 24 hours in any locale, so that the lines of the log align. */
export function formatLogTime(time: string): string {
  const timeMs = Date.parse(time);
  if (Number.isNaN(timeMs)) return missingMark;
  logTimeFormat ??= new Intl.DateTimeFormat("en-GB", { timeStyle: "medium" });
  return logTimeFormat.format(timeMs);
}

export function formatInterval(interval: Maybe<string>): string {
  return interval === "hourly" ? "1h" : interval || "15m";
}
