import { type CSSProperties, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface CommitInputProps {
  value: string | number;
  /** Gets the trimmed text when the field is left with another one; the caller converts and checks it. */
  onCommit: (text: string) => void;
  type?: "text" | "number";
  min?: number;
  placeholder?: string;
  title?: string;
  className?: string;
  style?: CSSProperties;
  ariaLabel?: string;
}

/** Keeps what is typed to itself until the field is left. */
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

  const leave = () => {
    setTyped(null);
    const text = typed?.trim() ?? stored;
    if (text === stored || (isNumber && text === "")) return;
    onCommit(text);
  };

  return (
    <input
      type={type}
      value={typed ?? stored}
      min={min}
      placeholder={placeholder}
      title={title}
      style={style}
      aria-label={ariaLabel}
      className={joinClasses("tavrek-input", isNumber && "tavrek-num", className)}
      onChange={(event) => setTyped(event.target.value)}
      onBlur={leave}
      onKeyDown={(event) => {
        if (event.key !== "Enter") return;
        event.preventDefault();
        event.currentTarget.blur();
      }}
      // Scrolling the page over a focused field would otherwise change its number.
      onWheel={isNumber ? (event) => event.currentTarget.blur() : undefined}
    />
  );
}
