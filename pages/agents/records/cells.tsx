import type { Maybe } from "#model/engine/maybe";
import { Card } from "#ui/kit/Card";
import { formatDateTime, formatTime, type Time } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { shortId } from "#ui/kit/shortFormatters";

/** Stands in for a record that is not read yet, or can't be. */
export function AbsentRecord({ isUnavailable }: { isUnavailable: boolean }) {
  return <Card className="tavrek-record-absent">{isUnavailable ? "Unavailable." : <LoadingNote />}</Card>;
}

/** The time of day; the date is in the tooltip. */
export function TimeCell({ at }: { at: Time }) {
  return <span title={formatDateTime(at)}>{formatTime(at)}</span>;
}

export function MarketCell({ title, conditionId }: { title: Maybe<string>; conditionId: string }) {
  return <span title={conditionId}>{title || shortId(conditionId)}</span>;
}
