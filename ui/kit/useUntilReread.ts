import { useState } from "react";

/**
 * A value that follows from what was `read` last. What the answer to a change said counts in its place until that is read
 * again: an engine may be slow, and whoever has just changed something can take it back at once.
 */
export function useUntilReread<Value>(read: object | null, value: Value): [Value, (changed: Value) => void] {
  const [change, setChange] = useState({ read, value });
  return [change.read === read ? change.value : value, (changed) => setChange({ read, value: changed })];
}
