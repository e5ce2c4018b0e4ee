import type { Maybe } from "#model/engine/maybe";
import { formatDateTime, formatTime, type Time } from "#ui/kit/formatters";
import { shortId } from "#ui/kit/shortFormatters";

/** The time of day; the date is in the tooltip. */
export function TimeCell({ at }: { at: Time }) {
  return <span title={formatDateTime(at)}>{formatTime(at)}</span>;
}

export function MarketCell({ title, conditionId }: { title: Maybe<string>; conditionId: string }) {
  return <span title={conditionId}>{title || shortId(conditionId)}</span>;
}
