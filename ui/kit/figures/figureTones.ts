/*
 * Turns a number into the class or accent that colours it, settling missing ones first, since NaN
 * would otherwise fail each comparison and read as a loss.
 */
import type { Maybe } from "#model/engine/maybe";
import { isMissing } from "../formatters";
import type { StatTileAccent } from "./StatTile";

/**
 * Zero is muted here, whereas `pnlToneClass` counts it as a win.
 */
export function signToneClass(value: Maybe<number>): string {
  if (isMissing(value)) return "tavrek-missing";
  if (value === 0) return "tavrek-muted";
  return value > 0 ? "tavrek-win" : "tavrek-loss";
}

export function pnlAccent(amountUsd: Maybe<number>): StatTileAccent {
  if (isMissing(amountUsd)) return "neutral";
  return amountUsd >= 0 ? "good" : "bad";
}

/** Zero does not get the loss color. */
export function pnlToneClass(amountUsd: Maybe<number>): string {
  if (isMissing(amountUsd)) return "tavrek-missing";
  return amountUsd >= 0 ? "tavrek-win" : "tavrek-loss";
}
