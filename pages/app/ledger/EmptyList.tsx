/*
 * Chooses what stands in for a list without rows: the given texts once it has been read, otherwise
 * a loading note with any problem.
 */
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import type { ListStatus } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import "./ledger.css";

interface EmptyListProps {
  status: ListStatus;
  title: string;
  description: string;
}

/** Says that there are no rows only once the list has been read. */
export function EmptyList({ status, ...texts }: EmptyListProps) {
  return status.isLoaded ? <EmptyState {...texts} /> : <UnreadList problem={status.error} />;
}

export function UnreadList({ problem }: { problem?: string | null }) {
  // A stopped or crashed engine takes precedence over the problem, so the loading note appears
  // only in other states.
  const isDown = useApp(({ backend: { status } }) => status === "stopped" || status === "crashed");
  if (isDown) return <EmptyState description="This shows again when the trading engine runs." />;
  return (
    <div className="tavrek-ledger-note">
      <LoadingNote problem={problem} />
    </div>
  );
}
