import type { Maybe } from "#model/engine/maybe";

/** A price or a fair value that a market can have: from 1 to 99 cents. */
export function validCents(price: Maybe<number>): number | null {
  return typeof price === "number" && price >= 1 && price <= 99 ? price : null;
}
