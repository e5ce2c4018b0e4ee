import { type DependencyList, useCallback, useLayoutEffect, useRef, useState } from "react";
import { friendlyError } from "../toasts/friendlyError";
import { useNewest } from "../useNewest";
import { pollWhileVisible } from "./pollWhileVisible";

interface PolledData<Data> {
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
  /** For after a change: a request in flight may predate it, so one more follows that one. Resolves when it has ended. */
  invalidate: () => Promise<void>;
}

/** One record for all, so that a page that has just been drawn isn't drawn again to say the same. */
const UNANSWERED = { data: null, error: null, loading: true };

interface Request {
  generation: number;
  end: Promise<void>;
}

/**
 * Fetches now, every `periodMs` while the window can be seen, and when it can be seen again; 0 fetches once. A
 * change of the inputs starts afresh, and answers to earlier ones are dropped.
 */
export function usePolledData<Data>(
  fetchData: () => Promise<Data>,
  periodMs: number,
  inputs: DependencyList = [],
  isEnabled = true,
  repeat = pollWhileVisible,
): Poll<Data> {
  const [answer, setAnswer] = useState<Omit<PolledData<Data>, "reload">>(
    isEnabled ? UNANSWERED : { ...UNANSWERED, loading: false },
  );
  const newestFetch = useNewest(fetchData);
  const generation = useRef(0);
  const inFlight = useRef<Request | null>(null);

  const fetchNow = useCallback((): Promise<void> => {
    const current = generation.current;
    if (inFlight.current?.generation === current) return inFlight.current.end;
    const request = async () => {
      const change = await settle(newestFetch.current);
      if (inFlight.current?.generation === current) inFlight.current = null;
      if (generation.current === current) setAnswer((answer) => ({ ...answer, ...change, loading: false }));
    };
    const end = request();
    inFlight.current = { generation: current, end };
    return end;
  }, [newestFetch]);

  // Before the window is painted, so that nobody sees the data of other inputs.
  useLayoutEffect(() => {
    generation.current += 1;
    if (!isEnabled) {
      setAnswer((answer) => ({ ...answer, loading: false }));
      return;
    }
    setAnswer(UNANSWERED);
    void fetchNow();
    if (periodMs > 0) return repeat(fetchNow, periodMs);
  }, [periodMs, isEnabled, repeat, fetchNow, ...inputs]);

  const reload = useCallback(() => void fetchNow(), [fetchNow]);
  const invalidate = useCallback(async () => {
    await inFlight.current?.end;
    await fetchNow();
  }, [fetchNow]);
  return { ...answer, reload, invalidate };
}

async function settle<Data>(fetchData: () => Promise<Data>) {
  try {
    return { data: await fetchData(), error: null };
  } catch (error) {
    return { error: friendlyError(error) };
  }
}
