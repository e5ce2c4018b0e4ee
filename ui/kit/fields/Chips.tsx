/*
 * Draws a row of toggle buttons for a set of ids that the caller owns. A press hands the id to
 * `onToggle`, whether the chip was on or off, and the look changes only when a new `chosen` comes
 * in, so the caller has to add or remove the id.
 */
import type { LucideIcon } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainButton } from "#ui/glass/PlainButton";

export interface ChipOption<Id> {
  /**
   * Must stay distinct as a string, since `String(id)` is the React key: `null` and "null" would
   * collide.
   */
  id: Id;
  label: ReactNode;
  icon?: LucideIcon;
  /** Its tooltip. */
  hint?: string;
}

export interface ChipsProps<Id> {
  options: readonly ChipOption<Id>[];
  chosen: readonly Id[];
  onToggle: (id: Id) => void;
  /** The color of the chosen ones, where they allow or forbid something. */
  tone?: "win" | "loss";
  isSmall?: boolean;
  disabled?: boolean;
}

/** Options of which any number can be chosen. */
export function Chips<Id extends string | null>({
  options,
  chosen,
  onToggle,
  tone,
  isSmall,
  disabled,
}: ChipsProps<Id>) {
  return (
    <div className="tavrek-chips">
      {options.map(({ id, label, icon: Icon, hint }) => (
        <PlainButton
          key={String(id)}
          aria-pressed={chosen.includes(id)}
          className={joinClasses(
            "tavrek-chip",
            isSmall && "is-sm",
            chosen.includes(id) && "is-on",
            tone && `is-${tone}`,
          )}
          title={hint}
          disabled={disabled}
          onClick={() => onToggle(id)}
        >
          {Icon && <Icon className="tavrek-icon" aria-hidden />}
          {label}
        </PlainButton>
      ))}
    </div>
  );
}
