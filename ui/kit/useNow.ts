import { useEffect, useState } from "react";
import { pollWhileVisible } from "./polling/pollWhileVisible";

/** The time. It renders the component again every `periodMs` while the window can be seen. */
export function useNow(periodMs: number): number {
  const [nowMs, setNowMs] = useState(Date.now);
  useEffect(() => pollWhileVisible(() => setNowMs(Date.now()), periodMs), [periodMs]);
  return nowMs;
}
