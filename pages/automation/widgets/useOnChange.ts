import { useEffect, useRef } from "react";

/** Calls `react` each time that the value has changed, but not at first. */
export function useOnChange(value: unknown, react: () => unknown): void {
  const before = useRef(value);
  useEffect(() => {
    if (before.current === value) return;
    before.current = value;
    void react();
  }, [value, react]);
}
