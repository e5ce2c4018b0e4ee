import { useLayoutEffect, useRef, useState } from "react";
import { clamp } from "#model/values/clamp";
import { blurOnEnter } from "./blurOnEnter";
import { NumberInput, type NumberInputProps } from "./NumberInput";
import { readNumberField } from "./numberFieldText";

export interface NumberFieldProps
  extends Pick<NumberInputProps, "min" | "max" | "step" | "prefix" | "suffix" | "disabled" | "className"> {
  value: number;
  /**
   * Called when the field is left with another number. A returned promise makes the field show the stored value
   * again once it settles.
   */
  onChange: (value: number) => unknown;
  /** What an emptied field stands for; without it, the field shows `value` again. */
  whenEmptied?: number;
  /** A typed -80 means 80. */
  ignoresSign?: boolean;
  /** For fields without a label around them. */
  ariaLabel?: string;
}

/** Keeps its own text while it has the focus, and reports a number within its bounds when it is left. */
export function NumberField({
  value,
  onChange,
  whenEmptied,
  ignoresSign,
  ariaLabel,
  ...input
}: NumberFieldProps) {
  const [text, setText] = useState(() => decimalText(value));
  const hasFocus = useRef(false);
  const isEdited = useRef(false);
  const newestValue = useRef(value);

  const showValue = () => {
    if (!hasFocus.current) setText(decimalText(newestValue.current));
  };
  useLayoutEffect(() => {
    newestValue.current = value;
    if (!hasFocus.current) setText(decimalText(value));
  }, [value]);

  const commit = () => {
    hasFocus.current = false;
    const read = text.trim() === "" ? (whenEmptied ?? null) : readNumberField(text);
    const typed = isEdited.current ? read : null;
    isEdited.current = false;
    if (typed === null) return showValue();
    const committed = clamp(ignoresSign ? Math.abs(typed) : typed, input.min, input.max);
    setText(decimalText(committed));
    if (committed === value) return;
    const stored = onChange(committed);
    if (stored instanceof Promise) stored.then(showValue, showValue);
  };

  return (
    <NumberInput
      {...input}
      aria-label={ariaLabel}
      text={text}
      onTextChange={(typed) => {
        isEdited.current = true;
        setText(typed);
      }}
      onFocus={() => {
        hasFocus.current = true;
      }}
      onBlur={commit}
      onKeyDown={blurOnEnter}
    />
  );
}

/** A narrow number without bounds, for rows. */
export function InlineNumberInput({ onCommit, ...field }: InlineNumberInputProps) {
  return <NumberField {...field} className="is-inline" onChange={onCommit} />;
}

interface InlineNumberInputProps extends Pick<NumberFieldProps, "value" | "ariaLabel"> {
  onCommit: NumberFieldProps["onChange"];
}

function decimalText(value: number): string {
  return Number.isFinite(value) ? String(value) : "";
}
