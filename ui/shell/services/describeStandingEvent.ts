/*
 * Turns the event of a standing instruction into one line of text; a blocked event names its
 * market inside the sentence, while any other adds its title at the end if it has one.
 */
import type { StandingEvent } from "#model/engine/events";
import { standingKindLabels } from "#model/texts/standingKinds";
import { formatCentsExact, isMissing, missingMark } from "#ui/kit/formatters";

const SHORT_ID_LENGTH = 10;

export function describeStandingEvent(event: StandingEvent): string {
  const { kind, title, conditionId, priceCents, blocked, result } = event;
  const label = standingKindLabels[kind] ?? kind;
  const price = isMissing(priceCents) ? missingMark : formatCentsExact(priceCents);
  if (!blocked) {
    const outcome = `${label} fired at ${price}: ${result ?? "alert"}`;
    return title ? `${outcome} — ${title}` : outcome;
  }
  // Without a title the id has to name the market, cut short: "0x123456789abc" becomes
  // "0x12345678".
  const market = title ?? conditionId.slice(0, SHORT_ID_LENGTH);
  return `${label} on "${market}" hit ${price} — ${result ?? "nothing was sold."}`;
}
