import { EmptyState, type EmptyStateProps } from "#ui/kit/EmptyState";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import type { Reading } from "./useTrackData";

export interface EmptyListProps extends EmptyStateProps {
  list: Reading<unknown>;
}

/** Stands in for rows. It says that there are none only once the list has been read. */
export function EmptyList({ list, ...texts }: EmptyListProps) {
  const isEngineRunning = useEngineRunning();
  if (!list.data && isEngineRunning) return <LoadingNote problem={list.error} />;
  return (
    <div className="tavrek-tabnote">
      {list.data ? (
        <EmptyState {...texts} />
      ) : (
        <ValueCell title="The trading engine is not running, so nobody knows what belongs here." />
      )}
    </div>
  );
}
