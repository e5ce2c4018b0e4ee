import { EmptyState, type EmptyStateProps } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { useApp } from "../store/useApp";

interface EmptyListProps extends EmptyStateProps {
  isLoaded?: boolean;
  /** Why the last request failed. */
  error: string | null;
}

/** Stands in for rows. It says that there are none only once they have been read. */
export function EmptyList({ isLoaded = false, error, ...texts }: EmptyListProps) {
  const isDown = useApp(({ backend: { status } }) => status === "stopped" || status === "crashed");
  if (isLoaded) return <EmptyState {...texts} />;
  if (isDown) return <EmptyState description="This shows again when the trading engine runs." />;
  return (
    <div className="tavrek-unread">
      <LoadingNote problem={error} />
    </div>
  );
}
