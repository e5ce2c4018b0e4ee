import type { SyntheticEvent } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { uncoverBox } from "../spending/watchPlace";

export interface SelectOption<Id> {
  id: Id;
  label: string;
  disabled?: boolean;
  /** The heading that it is listed under, after the options without one. */
  group?: string;
}

export interface SelectProps<Id> {
  options: readonly SelectOption<Id>[];
  value: Id;
  onChange: (id: Id) => void;
  disabled?: boolean;
  className?: string;
  /** For one without a label around it. */
  ariaLabel?: string;
}

const TALLEST_OPTION_PX = 30;

/** The browser draws the list, above or below: the second press of a double click meets what lay there. */
function uncoverList({ currentTarget: select }: SyntheticEvent<HTMLSelectElement>): void {
  const { x, y, width, height } = select.getBoundingClientRect();
  const listHeight = select.length * TALLEST_OPTION_PX;
  uncoverBox(new DOMRect(x, y - listHeight, width, height + 2 * listHeight));
}

/** A value that is none of the options gets an entry of its own, so that the first option doesn't pass for it. */
export function Select<Id extends string | number | boolean>({
  options,
  value,
  onChange,
  disabled,
  className,
  ariaLabel,
}: SelectProps<Id>) {
  const isListed = options.some(({ id }) => id === value);
  const entries: typeof options = isListed ? options : [{ id: value, label: String(value) }, ...options];
  const groups = new Set(entries.flatMap(({ group }) => group ?? []));
  const renderOptions = (group?: string) =>
    entries
      .filter((entry) => entry.group === group)
      .map((entry) => (
        <option key={String(entry.id)} value={String(entry.id)} disabled={entry.disabled}>
          {entry.label}
        </option>
      ));
  return (
    <select
      className={joinClasses("tavrek-input", className)}
      aria-label={ariaLabel}
      disabled={disabled}
      value={String(value)}
      // Also comes from the list, when the option that is pressed there was chosen already.
      onClick={uncoverList}
      onChange={(event) => {
        uncoverList(event);
        const chosen = entries.find(({ id }) => String(id) === event.currentTarget.value);
        if (chosen) onChange(chosen.id);
      }}
    >
      {renderOptions()}
      {[...groups].map((group) => (
        <optgroup key={group} label={group}>
          {renderOptions(group)}
        </optgroup>
      ))}
    </select>
  );
}
