import type { StandingKind } from "./terminalOrders";

interface StandingTraits {
  /** Which way the price has to pass the trigger. */
  direction: "up" | "down";
  /** Otherwise it only tells the user. */
  sells: boolean;
}

export const standingTraits: Record<StandingKind, StandingTraits> = {
  stopLoss: { direction: "down", sells: true },
  takeProfit: { direction: "up", sells: true },
  alertAbove: { direction: "up", sells: false },
  alertBelow: { direction: "down", sells: false },
};

export function isTriggered(kind: StandingKind, triggerCents: number, priceCents: number): boolean {
  return standingTraits[kind].direction === "up" ? priceCents >= triggerCents : priceCents <= triggerCents;
}
