import { type CSSProperties, type KeyboardEvent, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { blurOnEnter } from "./blurOnEnter";
import { NumberInput } from "./NumberInput";
import { numberText, readNumberField } from "./numberFieldText";
import { useLeave } from "./useLeave";

export interface CommitInputProps {
  value: string | number;
  /** Gets the trimmed text when the field is left with another one; a number comes with a full stop. */
  onCommit: (text: string) => void;
  type?: "text" | "number";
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
  const [typed, setTyped] = useState<string | null>(null);
  const isNumber = type === "number";
  const stored = String(value);

  const commit = (isHidden: boolean) => {
    setTyped(null);
    if (typed === null) return;
    const text = isNumber ? numberText(readNumberField(typed)) : typed.trim();
    // Cut short by a window that closes, a 0 would lift a limit.
    const isRefused = isNumber && (text === "" || (isHidden && text === "0"));
    if (text !== stored && !isRefused) onCommit(text);
  };

  const text = typed ?? stored;
  const input = {
    placeholder,
    title,
    style,
    "aria-label": ariaLabel,
    onBlur: useLeave(commit),
    onKeyDown: (event: KeyboardEvent) => {
      blurOnEnter(event);
      if (event.key === "Escape") setTyped(null);
    },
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
