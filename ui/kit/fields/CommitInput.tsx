/*
 * Shows the stored value until something is typed, then the typed text until the field is left.
 * Enter leaves the field too, so the blur handler is the only place that commits. The parent stays
 * the owner of the value: after a commit the field shows the `value` prop again, old or new.
 */
import { type CSSProperties, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { blurOnEnter } from "./blurOnEnter";
import { NumberInput } from "./NumberInput";
import { numberText, readNumberField } from "./numberFieldText";

export interface CommitInputProps {
  value: string | number;
  /** Gets the trimmed text when the field is left with another one; a number comes with a full stop. */
  onCommit: (text: string) => void;
  type?: "text" | "number";
  /**
   * Limits only the arrow keys of a number field; a smaller number that is typed is still
   * committed.
   */
  min?: number;
  placeholder?: string;
  title?: string;
  className?: string;
  style?: CSSProperties;
  ariaLabel?: string;
}

/** Commits what was typed when the field is left. */
export function CommitInput({
  value,
  onCommit,
  type = "text",
  min,
  placeholder,
  title,
  className,
  style,
  ariaLabel,
}: CommitInputProps) {
  // Null means that nothing was typed since the last commit, which differs from "", a field that
  // was emptied.
  const [typed, setTyped] = useState<string | null>(null);
  const isNumber = type === "number";
  const stored = String(value);

  const commit = () => {
    setTyped(null);
    if (typed === null) return;
    const text = isNumber ? numberText(readNumberField(typed)) : typed.trim();
    // A number field that is blank or unreadable gives "" and commits nothing, while a text field
    // may be emptied: "abc" replaced by spaces commits "".
    if (text !== stored && !(isNumber && text === "")) onCommit(text);
  };

  const text = typed ?? stored;
  const input = {
    placeholder,
    title,
    style,
    "aria-label": ariaLabel,
    onBlur: commit,
    onKeyDown: blurOnEnter,
  };
  return isNumber ? (
    <NumberInput {...input} className={className} min={min} text={text} onTextChange={setTyped} />
  ) : (
    <input
      {...input}
      className={joinClasses("tavrek-input", className)}
      value={text}
      onChange={(event) => setTyped(event.target.value)}
    />
  );
}
