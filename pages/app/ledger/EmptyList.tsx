import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import type { ListStatus } from "#ui/shell/store/appStoreValue";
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
  return (
    <div className="tavrek-ledger-note">
      <LoadingNote problem={problem} />
    </div>
  );
}
