import type { ComponentType, ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";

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
  /** `SpendingChoice` where it decides what is traded, or for how much. */
  Button?: ComponentType<PlainButtonProps>;
}

/**
 * A few buttons side by side, one of them chosen. To press that one changes nothing: somebody else may just have chosen
 * another, which isn't shown yet. To switch between views, use `SegmentedControl`.
 */
export function Choices<Id extends string | number | boolean>({
  choices,
  chosen,
  onChoose,
  isSmall,
  disabled,
  Button = PlainButton,
}: ChoicesProps<Id>) {
  return (
    <div className="tavrek-choices">
      {choices.map(({ id, label, hint, tone }) => (
        <Button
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
          onClick={() => id !== chosen && onChoose(id)}
        >
          {label}
        </Button>
      ))}
    </div>
  );
}
