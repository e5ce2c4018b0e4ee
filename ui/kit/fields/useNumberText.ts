import {
  type ChangeEvent,
  type KeyboardEvent,
  useLayoutEffect,
  useRef,
  useState,
  type WheelEvent,
} from "react";

/** A promise makes the field show the stored value again once it settles. */
export type NumberChange = (value: number) => unknown;

interface Bounds {
  min?: number;
  max?: number;
}

/**
 * What makes an `<input>` a number field: it keeps its own text while it has the focus, reports a number
 * when it is left, and only one that differs from `value`.
 */
export function useNumberText(value: number, onCommit: NumberChange, bounds: Bounds = {}) {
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

  const leave = () => {
    hasFocus.current = false;
    const typed = isEdited.current ? Number.parseFloat(text) : Number.NaN;
    isEdited.current = false;
    if (!Number.isFinite(typed)) return showValue();
    const committed = limit(typed, bounds);
    setText(decimalText(committed));
    if (committed === value) return;
    const stored = onCommit(committed);
    if (stored instanceof Promise) stored.then(showValue, showValue);
  };

  return {
    type: "number",
    value: text,
    onFocus: () => {
      hasFocus.current = true;
    },
    onChange: (event: ChangeEvent<HTMLInputElement>) => {
      isEdited.current = true;
      setText(event.target.value);
    },
    onBlur: leave,
    onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => {
      if (event.key !== "Enter") return;
      event.preventDefault();
      event.currentTarget.blur();
    },
    // Scrolling the page over a focused field would otherwise change its number.
    onWheel: (event: WheelEvent<HTMLInputElement>) => event.currentTarget.blur(),
  };
}

function decimalText(value: number): string {
  return Number.isFinite(value) ? String(value) : "";
}

function limit(value: number, { min, max }: Bounds): number {
  const raised = min === undefined ? value : Math.max(value, min);
  return max === undefined ? raised : Math.min(raised, max);
}
