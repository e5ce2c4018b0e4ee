import { EmptyState, type EmptyStateProps } from "#ui/kit/EmptyState";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

/** The empty state of a list. While the engine is stopped the list is unknown, not empty. */
export function EmptyList(props: EmptyStateProps) {
  const isKnown = useEngineRunning();
  return (
    <div className="tavrek-tabnote">
      {isKnown ? (
        <EmptyState {...props} />
      ) : (
        <ValueCell title="The trading engine is not running, so nobody knows what belongs here." />
      )}
    </div>
  );
}
