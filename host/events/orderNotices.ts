/*
 * Turns engine events about orders into the texts of desktop notices. Each function depends on its
 * argument alone and shows nothing itself; missing fields are replaced by general words or a dash,
 * as events may be incomplete.
 */
import type { AgentOrderUpdate, StandingEvent } from "#model/engine/events";
import type { DesktopNotice } from "#model/texts/desktopNotice";

const standingLabels = new Map<string, string>([
  ["stopLoss", "Stop loss"],
  ["takeProfit", "Take profit"],
  ["alertAbove", "Alert"],
  ["alertBelow", "Alert"],
]);

/** Asks the user to approve a real order of an agent; null for every other update. */
export function approvalRequestNotice({ approvalId, message }: AgentOrderUpdate): DesktopNotice | null {
  // Number.isFinite converts nothing, so null and undefined both count as no approval.
  if (!Number.isFinite(approvalId)) return null;
  // Spreading splits the text by code points, so the cut at 180 can't halve an emoji.
  const request =
    typeof message === "string" && message
      ? [...message].slice(0, 180).join("")
      : "Open AI Agents to approve or reject it.";
  return {
    title: "An AI agent is asking to place a LIVE order",
    body: `${request} It expires in 10 minutes.`,
    isCritical: true,
  };
}

/** Says that a standing instruction reached its trigger, and whether it could act. */
export function standingInstructionNotice(event: Partial<StandingEvent>): DesktopNotice {
  // `||` also skips an empty title. Twelve characters of the id are "0x" and ten digits.
  const market = event.title || event.conditionId?.slice(0, 12) || "a market";
  const label = standingLabels.get(event.kind ?? "") ?? "Instruction";
  if (event.blocked) {
    return {
      title: `${label} did NOT fire — ${market}`,
      body: event.result || "The trigger was hit but nothing was sold. Open Tavrek Wendrel to see why.",
      isCritical: true,
    };
  }
  // The type check keeps a price of 0, which a truthiness test would turn into a dash.
  const price = typeof event.priceCents === "number" ? `${event.priceCents}¢` : "—";
  return {
    title: `${label} fired at ${price} — ${market}`,
    body: event.result || `Trigger ${event.triggerCents ?? "—"}¢, market at ${price}.`,
  };
}
