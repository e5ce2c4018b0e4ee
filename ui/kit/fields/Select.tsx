import { joinClasses } from "#ui/glass/joinClasses";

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
      onChange={({ target }) => {
        const chosen = entries.find(({ id }) => String(id) === target.value);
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
