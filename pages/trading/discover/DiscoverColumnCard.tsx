import { Maximize2 } from "lucide-react";
import type { DiscoverResult } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { FilterCounts } from "./FilterCounts";
import { type ListingActions, MarketList } from "./MarketList";

export interface DiscoverColumnCardProps extends ListingActions {
  label: string;
  hint: string;
  /** Null until the first answer. */
  result: DiscoverResult | null;
  /** Why the last request failed. */
  problem?: string | null;
  onExpand: () => void;
}

const SKIPPED_HINT =
  "These rows are missing the metric your filter tests, so the filter could not judge them. They are skipped, not excluded.";

/** One column of the page: what the engine ranked highest. */
export function DiscoverColumnCard({
  label,
  hint,
  result,
  problem,
  onExpand,
  ...list
}: DiscoverColumnCardProps) {
  const header = (
    <>
      <button
        type="button"
        className="tavrek-expand"
        title={`Open every ${label.toLowerCase()} market in a full table`}
        onClick={onExpand}
      >
        <h3>
          {label}
          <Maximize2 className="tavrek-icon" aria-hidden />
        </h3>
        <span className="tavrek-hint">{hint}</span>
      </button>
      {result && (
        <div className="tavrek-hint tavrek-counts">
          <span>{result.rows.length} shown</span>
          <FilterCounts result={result} skippedHint={SKIPPED_HINT} />
        </div>
      )}
    </>
  );
  return (
    <Card header={header} className="is-column">
      {result && result.rows.length > 0 ? (
        <MarketList rows={result.rows} {...list} />
      ) : (
        <div className="tavrek-card-body">
          <NoRows result={result} problem={problem} />
        </div>
      )}
    </Card>
  );
}

function NoRows({ result, problem }: Pick<DiscoverColumnCardProps, "result" | "problem">) {
  if (!result) return <LoadingNote problem={problem} />;
  if (result.note) return <NoticeBox>{result.note}</NoticeBox>;
  return <EmptyState title="Nothing here" description="No markets matched." />;
}
