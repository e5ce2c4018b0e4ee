import type { ComponentProps } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface TextAreaProps extends Omit<ComponentProps<"textarea">, "value" | "onChange"> {
  value: string;
  /** Without it the text can only be read and copied. */
  onChange?: (text: string) => void;
  /** Fixed-width, without spell checking. */
  isCode?: boolean;
}

export function TextArea({ onChange, isCode, className, ...attributes }: TextAreaProps) {
  return (
    <textarea
      readOnly={!onChange}
      spellCheck={!isCode}
      {...attributes}
      className={joinClasses("tavrek-input", isCode && "tavrek-num", className)}
      onChange={(event) => onChange?.(event.target.value)}
    />
  );
}
