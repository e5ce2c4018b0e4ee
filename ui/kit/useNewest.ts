import { type RefObject, useLayoutEffect, useRef } from "react";

/** The value as it is now, for what goes on after a question or a slow answer. */
export function useNewest<Value>(value: Value): RefObject<Value> {
  const newest = useRef(value);
  useLayoutEffect(() => {
    newest.current = value;
  });
  return newest;
}
