import { type DependencyList, useCallback, useEffect, useRef, useState } from "react";

/**
 * Fetches now, when an input changes and on `reload`; the newest request wins. Unlike a poll, it never skips a reload
 * because an older request is in flight. The answer is undefined until the first one, and null after a failure.
 * `fetchData` must keep its identity between renders.
 */
export function useNewestAnswer<Data>(
  fetchData: () => Promise<Data>,
  inputs: DependencyList,
): [answer: Data | null | undefined, reload: () => Promise<void>] {
  const [answer, setAnswer] = useState<Data | null>();
  const newestRequest = useRef(0);

  const reload = useCallback(async () => {
    const request = ++newestRequest.current;
    const data = await fetchData().catch(() => null);
    if (request === newestRequest.current) setAnswer(data ?? null);
  }, [fetchData]);
  useEffect(() => void reload(), [reload, ...inputs]);
  return [answer, reload];
}
