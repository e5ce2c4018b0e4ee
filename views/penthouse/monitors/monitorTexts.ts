/*
 * Turns calls, prices and times into the short texts the monitors show. deskCallText picks the
 * wording by outcome first and by kind of call second, and builds on the smaller helpers for cents
 * and for joining parts. A missing figure becomes the common missing mark, while a missing part of
 * a joined line disappears along with its separator.
 */
import type { Maybe } from "#model/engine/maybe";
import { isMissing, missingMark } from "#ui/kit/formatters";
import { refusalReason } from "../../kit/beats/activityTexts";
import { type AgentDesk, type CallOutcome, type DeskCall, isForecast } from "../rules/agentDesk";
import { MONITOR_COLORS } from "./monitorKit";

/** The mark of an outcome, its color, and the color of the call's text. */
export const OUTCOME_STYLES: Record<CallOutcome, { mark: string; color: string; textColor: string }> = {
  ok: { mark: "✓", color: MONITOR_COLORS.good, textColor: MONITOR_COLORS.body },
  refused: { mark: "⛔", color: MONITOR_COLORS.bad, textColor: "#FCA5A5" },
  error: { mark: "⚠", color: MONITOR_COLORS.warn, textColor: "#FDE68A" },
};

/**
 * From large to small, because ageText takes the first unit that fits.
 */
const AGE_UNITS = [
  { unit: "d", seconds: 86_400 },
  { unit: "h", seconds: 3600 },
  { unit: "m", seconds: 60 },
];

/** 9.5¢, 12¢ */
export function centsFigure(cents: Maybe<number>): string {
  // The number of decimals is chosen before rounding, so 9.96 still gets one and reads 10.0¢.
  return isMissing(cents) ? missingMark : `${cents.toFixed(Math.abs(cents) >= 10 ? 0 : 1)}¢`;
}

/**
 * The sign is put in front of the absolute value, so the minus is the typographic one and zero
 * reads +0.0¢.
 */
export function signedCentsFigure(cents: number): string {
  return `${cents < 0 ? "−" : "+"}${centsFigure(Math.abs(cents))}`;
}

/** 59s, 1m, 3h, 2d */
export function ageText(at: number | null, now: number): string {
  if (at === null) return missingMark;
  // Rounded to whole seconds before a unit is chosen: 59.6 s becomes 60 and reads 1m. A time in
  // the future counts as 0s.
  const age = Math.max(0, Math.round((now - at) / 1000));
  const largest = AGE_UNITS.find(({ seconds }) => age >= seconds);
  // Rounds down within the unit, so 7199 s is still 1h.
  return largest ? `${Math.floor(age / largest.seconds)}${largest.unit}` : `${age}s`;
}

export function agoText(at: number | null, now: number): string {
  return at === null ? missingMark : `${ageText(at, now)} ago`;
}

/**
 * Drops empty strings as well as null and false, so callers can write a condition && text as a
 * part.
 */
export function joinKnown(...parts: Maybe<string | false>[]): string {
  return parts.filter(Boolean).join(" · ");
}

/** Empty until a client has called. */
export function clientText({ client, model }: AgentDesk): string {
  // Keeps only what stands before the first space of the client's name.
  return joinKnown(client?.split(" ")[0], model);
}

export function deskCallText(call: DeskCall): string {
  const { outcome, reason, summary, group, mode } = call;
  // Outcomes are checked before the kind of call, so a refused forecast shows its refusal and not
  // its figures.
  if (outcome === "refused") return joinKnown(`refused: ${refusalReason(reason)}`, summary);
  // An empty reason falls through to the summary too.
  if (outcome === "error") return `failed: ${reason || summary || ""}`;
  if (isForecast(call)) return forecastLine(call);
  return `${group === "order" && mode ? `${mode.toUpperCase()} ` : ""}${summary ?? ""}`;
}

function forecastLine({ fairCents, midCents, edgeCents, side, title, summary }: DeskCall): string {
  const sideText = side ? ` ${side.toUpperCase()}` : "";
  return joinKnown(
    `fair ${centsFigure(fairCents)} vs ${centsFigure(midCents)}`,
    !isMissing(edgeCents) && `edge ${signedCentsFigure(edgeCents)}${sideText}`,
    title || summary,
  );
}
