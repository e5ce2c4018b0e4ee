import { useState } from "react";

/**
 * A value that follows from what was `read` last. What the answer to a change said counts in its place until that is read
 * again: an engine may be slow, and whoever has just changed something can take it back at once. With `askedAt`, a reading
 * that was on its way by then doesn't count either.
 */
export function useUntilReread<Value>(
  read: object | null,
  value: Value,
  askedAt = Number.POSITIVE_INFINITY,
): [Value, (changed: Value) => void] {
  const [change, setChange] = useState({ read, value, at: 0 });
  const isReread = change.read !== read && askedAt >= change.at;
  return [isReread ? value : change.value, (changed) => setChange({ read, value: changed, at: Date.now() })];
}
