import { useEffect, useRef } from "react";

/** Calls `onChange` when the value has changed since the last render, so never for the first one. */
export function useOnChange(value: unknown, onChange: () => unknown): void {
  const last = useRef(value);
  useEffect(() => {
    if (value === last.current) return;
    last.current = value;
    onChange();
  });
}
