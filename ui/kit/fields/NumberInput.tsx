/*
 * Draws a text input that behaves as a spin button, with optional text before and after it. The
 * caller owns the text: typing and arrow steps both go out through `onTextChange` and show once
 * `text` comes back. Each render parses the text anew, to mark what can't be read and to give the
 * arrow keys a number to start from.
 */
import type { ComponentProps, KeyboardEvent, ReactNode } from "react";
import { clamp } from "#model/values/clamp";
import { dropFloatError } from "#model/values/dropFloatError";
import { joinClasses } from "#ui/glass/joinClasses";
import { parseNumberField, readNumberField } from "./numberFieldText";
import "./fields.css";

export interface NumberInputProps
  extends Omit<ComponentProps<"input">, "type" | "value" | "onChange" | "prefix"> {
  /** As typed. Read it with `parseNumberField`, never with `Number`. */
  text: string;
  onTextChange: (text: string) => void;
  /** For the arrow keys; what is typed is never corrected. */
  min?: number;
  max?: number;
  step?: number;
  prefix?: ReactNode;
  suffix?: ReactNode;
}

const arrowDirections: Record<string, number> = { ArrowUp: 1, ArrowDown: -1 };
/**
 * Matches what may still become a number, such as "-" or "+.", so that no error flashes up after
 * the first key.
 */
const START_OF_NUMBER = /^\s*[+-]?[.,]?$/;

/**
 * The input of every number field. It is a text input because the browser's number input drops a typed comma,
 * which turns "4,5" into 45.
 */
export function NumberInput({
  text,
  onTextChange,
  min,
  max,
  step = 1,
  prefix,
  suffix,
  className,
  onKeyDown,
  ...attributes
}: NumberInputProps) {
  // Null for a blank field, NaN for text that can't be read.
  const value = parseNumberField(text);
  const isRefused = Number.isNaN(value) && !START_OF_NUMBER.test(text);

  const stepByArrow = (event: KeyboardEvent<HTMLInputElement>) => {
    // The caller's handler runs first, for every key; `CommitInput` and `NumberField` leave the
    // field on Enter through it.
    onKeyDown?.(event);
    const direction = arrowDirections[event.key];
    // Unreadable text is left alone, while a blank field steps from 0.
    if (!direction || Number.isNaN(value)) return;
    event.preventDefault();
    // The float error goes before the clamp: 0.2 + 0.1 gives 0.30000000000000004, which should
    // show as 0.3.
    onTextChange(String(clamp(dropFloatError((value ?? 0) + direction * step), min, max)));
  };

  return (
    <span className="tavrek-affix">
      {prefix && <span className="is-prefix">{prefix}</span>}
      <input
        {...attributes}
        type="text"
        inputMode="decimal"
        autoComplete="off"
        spellCheck={false}
        role="spinbutton"
        aria-valuenow={readNumberField(text) ?? undefined}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-invalid={isRefused}
        className={joinClasses("tavrek-input tavrek-num", isRefused && "is-error", className)}
        value={text}
        onChange={(event) => onTextChange(event.target.value)}
        onKeyDown={stepByArrow}
      />
      {suffix && <span>{suffix}</span>}
      {isRefused && (
        <small role="alert" className="tavrek-number-error">
          Write it like 1000 or 4.5
        </small>
      )}
    </span>
  );
}
