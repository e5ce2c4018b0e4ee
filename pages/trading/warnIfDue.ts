import type { Maybe } from "#model/engine/maybe";
import { isTriggered, standingTraits } from "#model/engine/standingTraits";
import type { StandingKind } from "#model/engine/terminalOrders";
import { formatCents1, isMissing } from "#ui/kit/formatters";

interface Trigger {
  kind: StandingKind;
  triggerCents: Maybe<number>;
}

/** For an instruction that is not armed yet, when the price of its side has reached the trigger. */
export function warnIfDue({ kind, triggerCents }: Trigger, priceCents: Maybe<number>): string | null {
  // An engine may have kinds of its own.
  if (!Object.hasOwn(standingTraits, kind) || isMissing(triggerCents) || isMissing(priceCents)) return null;
  if (!isTriggered(kind, triggerCents, priceCents)) return null;
  const act = standingTraits[kind].sells ? "sells" : "alerts you";
  return `The price is already ${formatCents1(priceCents)}, so this ${act} as soon as it is armed.`;
}
