import { EmptyState, type EmptyStateProps } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import type { Reading } from "./useTrackData";

export interface EmptyListProps extends EmptyStateProps {
  list: Reading<unknown>;
}

const unreadTexts = { description: "This shows again when the trading engine runs." };

/** Stands in for rows. It says that there are none only once the list has been read. */
export function EmptyList({ list, ...texts }: EmptyListProps) {
  const isEngineRunning = useBackendRunning();
  if (!list.last && isEngineRunning) return <LoadingNote problem={list.error} />;
  return (
    <div className="tavrek-tabnote">
      <EmptyState {...(list.last ? texts : unreadTexts)} />
    </div>
  );
}
