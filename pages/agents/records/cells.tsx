import type { Maybe } from "#model/engine/maybe";
import { formatDateTime, formatShortDateTime, type Time } from "#ui/kit/formatters";
import { MarketName } from "#ui/kit/market/MarketName";
import { shortId } from "#ui/kit/shortFormatters";

/** Date and minute, since these tables span days; the second is in the tooltip. */
export function TimeCell({ at }: { at: Time }) {
  return <span title={formatDateTime(at)}>{formatShortDateTime(at)}</span>;
}

export function MarketCell({ title, conditionId }: { title: Maybe<string>; conditionId: string }) {
  return (
    <span title={conditionId}>
      <MarketName name={title || shortId(conditionId)} />
    </span>
  );
}
