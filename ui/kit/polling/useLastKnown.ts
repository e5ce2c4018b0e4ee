import { useState } from "react";

/** A value that comes and goes, without the gaps: the last one stays until there is another. */
export function useLastKnown<Value>(value: Value | null): Value | null {
  const [last, setLast] = useState(value);
  if (value !== null && value !== last) setLast(value);
  return value ?? last;
}
