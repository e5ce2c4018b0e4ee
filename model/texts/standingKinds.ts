/*
 * Orders and labels the kinds.
 */
import type { StandingKind } from "../engine/terminalOrders";

/** In the order of the form. */
export const standingKinds: readonly StandingKind[] = ["stopLoss", "takeProfit", "alertAbove", "alertBelow"];

/**
 * A kind added to the type won't compile until it is labelled here.
 */
export const standingKindLabels: Record<StandingKind, string> = {
  stopLoss: "Stop loss",
  takeProfit: "Take profit",
  alertAbove: "Alert above",
  alertBelow: "Alert below",
};
