import { type DependencyList, useCallback, useLayoutEffect, useRef, useState } from "react";
import { friendlyError } from "../toasts/friendlyError";
import { pollWhileVisible } from "./pollWhileVisible";

export interface PolledData<Data> {
  /** The last answer; null until the first one since the inputs changed. */
  data: Data | null;
  /** Why the last request failed. */
  error: string | null;
  /** True until the first request since the inputs changed is answered. */
  loading: boolean;
  /** Fetches again now, unless a request is in flight. */
  reload: () => void;
}

export interface Poll<Data> extends PolledData<Data> {
  /** For after a change. A request in flight may predate it, so one more follows that one. */
  invalidate: () => void;
}

/**
 * Fetches now, every `periodMs` while the window can be seen, and when it can be seen again; 0 fetches once. A
 * change of the inputs starts afresh, and answers to earlier ones are dropped: `useLastKnown` keeps those on screen.
 */
export function usePolledData<Data>(
  fetchData: () => Promise<Data>,
  periodMs: number,
  inputs: DependencyList = [],
  isEnabled = true,
): Poll<Data> {
  const [answer, setAnswer] = useState<Omit<PolledData<Data>, "reload">>({
    data: null,
    error: null,
    loading: isEnabled,
  });
  const newestFetch = useRef(fetchData);
  const generation = useRef(0);
  const generationInFlight = useRef<number | null>(null);
  const invalidGeneration = useRef<number | null>(null);

  useLayoutEffect(() => {
    newestFetch.current = fetchData;
  });

  const fetchFor = useCallback(async (requestedIn: number) => {
    if (generationInFlight.current === requestedIn) return;
    generationInFlight.current = requestedIn;
    invalidGeneration.current = null;
    const change = await settle(newestFetch.current);
    if (generationInFlight.current === requestedIn) generationInFlight.current = null;
    if (generation.current !== requestedIn) return;
    setAnswer((answer) => ({ ...answer, ...change, loading: false }));
    if (invalidGeneration.current === requestedIn) void fetchFor(requestedIn);
  }, []);

  // Before the window is painted, so that nobody sees the data of other inputs.
  useLayoutEffect(() => {
    generation.current += 1;
    const current = generation.current;
    if (!isEnabled) {
      setAnswer((answer) => ({ ...answer, loading: false }));
      return;
    }
    setAnswer((answer) => ({ ...answer, data: null, loading: true }));
    void fetchFor(current);
    if (periodMs > 0) return pollWhileVisible(() => fetchFor(current), periodMs);
  }, [periodMs, isEnabled, fetchFor, ...inputs]);

  const reload = useCallback(() => void fetchFor(generation.current), [fetchFor]);
  const invalidate = useCallback(() => {
    invalidGeneration.current = generation.current;
    reload();
  }, [reload]);
  return { ...answer, reload, invalidate };
}

async function settle<Data>(fetchData: () => Promise<Data>) {
  try {
    return { data: await fetchData(), error: null };
  } catch (error) {
    return { error: friendlyError(error) };
  }
}
