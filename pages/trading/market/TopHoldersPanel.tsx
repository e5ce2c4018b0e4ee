/*
 * Loads the largest holders of a market and shows them by outcome, with the value, average price
 * and profit of each. The reply of useEngineData passes through groupHolders, and each group
 * becomes a section of HolderRow lines. Loading, failure, an empty reply and a filled one each
 * have their own display.
 */
import type { TopHolder } from "#model/engine/venueData";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatCents1, formatPnlUsd, formatUsd, isMissing } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { shortAddress } from "#ui/kit/shortFormatters";
import { useEngineData } from "#ui/shell/store/useEngineData";
import "./topHolders.css";

export interface TopHoldersPanelProps {
  conditionId: string;
  /** The market's own words for its outcomes, the first one first. */
  outcomes?: readonly string[];
}

const ASKED_HOLDERS = 8;

const SHOWN_OF_EACH = 5;

/** Who holds most of each outcome, and how they stand with it. */
export function TopHoldersPanel({ conditionId, outcomes = [] }: TopHoldersPanelProps) {
  // The condition id is part of the key, so another market counts as another request.
  const { current, error, loading } = useEngineData(["topHolders", conditionId], () =>
    tavrek.polydata.holders(conditionId, ASKED_HOLDERS),
  );
  // A request can succeed and still carry a refusal with ok false. An empty message falls back to
  // "unavailable" as well.
  const refusal = current && !current.ok ? current.message || "unavailable" : null;
  // Nothing is reported while loading, and a failed request takes precedence over a refusal.
  const problem = loading ? null : (error ?? refusal);
  const groups = groupHolders(current?.holders ?? []);
  const header = (
    <>
      <h3>Top holders</h3>
      <p className="tavrek-hint">P&L on this position</p>
    </>
  );
  return (
    <Card header={header}>
      <div className="tavrek-card-body tavrek-holders">
        {loading && <LoadingNote />}
        {problem && <p className="tavrek-hint">{problem}</p>}
        {current?.ok && groups.length === 0 && <p className="tavrek-hint">No holders reported.</p>}
        {groups.map(({ outcomeIndex, holders }) => (
          <section key={outcomeIndex}>
            <h4 className="tavrek-label">{outcomes[outcomeIndex] ?? `Outcome ${outcomeIndex}`}</h4>
            <ul>
              {holders.map((holder) => (
                <HolderRow key={holder.wallet} holder={holder} />
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Card>
  );
}

function HolderRow({ holder }: { holder: TopHolder }) {
  // The average price is a fraction of a dollar, hence the factor 100: 0.4567 becomes 45.67¢. A
  // missing profit is toned like zero, but the formatter still gets the missing value itself.
  const { wallet, name, currentValue, avgPrice, totalPnl } = holder;
  return (
    <li>
      <span className="is-name" title={wallet}>
        {name || shortAddress(wallet)}
      </span>
      <span className="tavrek-num">{formatUsd(currentValue)}</span>
      <span className="tavrek-num tavrek-muted">
        {isMissing(avgPrice) ? "" : `@${formatCents1(avgPrice * 100)}`}
      </span>
      <span className={`tavrek-num ${pnlToneClass(totalPnl ?? 0)}`}>{formatPnlUsd(totalPnl)}</span>
    </li>
  );
}

interface HolderGroup {
  outcomeIndex: number;
  /** The largest ones, in the order of the reply. */
  holders: TopHolder[];
}

function groupHolders(holders: readonly TopHolder[]): HolderGroup[] {
  const groups = new Map<number, TopHolder[]>();
  for (const holder of holders) {
    // A holder without an outcome index is counted under the first outcome.
    const outcomeIndex = holder.outcomeIndex ?? 0;
    groups.set(outcomeIndex, [...(groups.get(outcomeIndex) ?? []), holder]);
  }
  // Cutting each group relies on the reply listing larger holders first, since nothing here
  // compares values. The sort is needed because a Map keeps insertion order: a reply that starts
  // with outcome 1 would otherwise show that section first.
  return [...groups]
    .map(([outcomeIndex, all]) => ({ outcomeIndex, holders: all.slice(0, SHOWN_OF_EACH) }))
    .sort((a, b) => a.outcomeIndex - b.outcomeIndex);
}
