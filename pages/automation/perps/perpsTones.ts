import type { Maybe } from "#model/engine/maybe";
import { isMissing } from "#ui/kit/formatters";
import type { StatAccent } from "../widgets/stats";

/** Zero counts as good; a missing figure has no colour. */
export function signAccent(value: Maybe<number>): StatAccent | undefined {
  if (isMissing(value)) return undefined;
  return value >= 0 ? "good" : "bad";
}

/** For figures that are only coloured when they go against the user. */
export function lossClass(value: Maybe<number>): string | undefined {
  return signAccent(value) === "bad" ? "tavrek-loss" : undefined;
}
