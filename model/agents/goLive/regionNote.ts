/*
 * Words a region check as a note with a tone, using the texts and the place suffix that the wallet
 * step uses too.
 */
import type { RegionStatus } from "../../engine/credentials";
import type { VerdictTone } from "./recordVerdict";
import { regionBlockedText, regionCloseOnlyText, regionSuffix } from "./regionCheck";

export interface RegionNote {
  tone: VerdictTone;
  text: string;
}

/** What a region check means for trading; null without one. */
export function regionNote(check: RegionStatus | null): RegionNote | null {
  if (!check) return null;
  const place = regionSuffix(check);
  // Comes first because a refused order outweighs the status: a check that says "allowed" still
  // gives a bad note once an order was refused.
  if (check.refusedOrder || check.status === "blocked") {
    return { tone: "bad", text: regionBlockedText + place };
  }
  if (check.status === "close_only") return { tone: "warn", text: regionCloseOnlyText + place };
  if (check.status === "allowed") {
    return { tone: "good", text: `Polymarket allows trading from this connection${place}.` };
  }
  // Left for an unknown status; the place is not named, as nothing about it was confirmed.
  return {
    tone: "warn",
    text: "Polymarket's region check could not be reached, so whether this connection may trade is unconfirmed.",
  };
}
