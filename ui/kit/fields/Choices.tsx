import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface Choice<Id> {
  id: Id;
  label: ReactNode;
  /** Its tooltip. */
  hint?: string;
  /** Its colour when it is chosen, for what means gain or loss. */
  tone?: "win" | "loss";
}

export interface ChoicesProps<Id> {
  choices: readonly Choice<Id>[];
  chosen: Id;
  onChoose: (id: Id) => void;
  isSmall?: boolean;
}

/** A few answers side by side, one of them taken. Where a view is chosen, `SegmentedControl` belongs. */
export function Choices<Id extends string | number>({
  choices,
  chosen,
  onChoose,
  isSmall,
}: ChoicesProps<Id>) {
  return (
    <div className="tavrek-choices">
      {choices.map(({ id, label, hint, tone }) => (
        <button
          key={id}
          type="button"
          aria-pressed={id === chosen}
          className={joinClasses(
            "tavrek-choice",
            isSmall && "is-sm",
            id === chosen && "is-on",
            tone && `is-${tone}`,
          )}
          title={hint}
          onClick={() => onChoose(id)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
