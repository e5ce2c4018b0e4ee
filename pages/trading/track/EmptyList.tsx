import { EmptyState, type EmptyStateProps } from "#ui/kit/EmptyState";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

/** Stands for a list without rows. A stopped engine has none to show, which does not mean that there are none. */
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
