import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainButton } from "#ui/glass/PlainButton";

export interface Choice<Id> {
  id: Id;
  label: ReactNode;
  /** Its tooltip. */
  hint?: string;
  /** Its color when it is chosen, for what means gain or loss. */
  tone?: "win" | "loss";
}

export interface ChoicesProps<Id> {
  choices: readonly Choice<Id>[];
  chosen: Id;
  onChoose: (id: Id) => void;
  isSmall?: boolean;
  disabled?: boolean;
}

/** A few buttons side by side, one of them chosen. To switch between views, use `SegmentedControl`. */
export function Choices<Id extends string | number | boolean>({
  choices,
  chosen,
  onChoose,
  isSmall,
  disabled,
}: ChoicesProps<Id>) {
  return (
    <div className="tavrek-choices">
      {choices.map(({ id, label, hint, tone }) => (
        <PlainButton
          key={String(id)}
          aria-pressed={id === chosen}
          className={joinClasses(
            "tavrek-choice",
            isSmall && "is-sm",
            id === chosen && "is-on",
            tone && `is-${tone}`,
          )}
          title={hint}
          disabled={disabled}
          onClick={() => onChoose(id)}
        >
          {label}
        </PlainButton>
      ))}
    </div>
  );
}
