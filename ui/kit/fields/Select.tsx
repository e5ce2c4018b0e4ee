import { joinClasses } from "#ui/glass/joinClasses";

export interface SelectOption<Id> {
  id: Id;
  label: string;
  disabled?: boolean;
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
      {entries.map((entry) => (
        <option key={String(entry.id)} value={String(entry.id)} disabled={entry.disabled}>
          {entry.label}
        </option>
      ))}
    </select>
  );
}
