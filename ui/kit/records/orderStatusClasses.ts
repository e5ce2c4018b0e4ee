import type { PillTone } from "../Pill";

/** The tone of the pill that shows an order's status. */
export const orderStatusClasses: Record<string, PillTone> = {
  submitted: "warn",
  partial: "warn",
  filled: "indigo",
  canceled: "neutral",
  expired: "neutral",
  gone: "neutral",
  error: "loss",
  dry_run: "accent",
};
