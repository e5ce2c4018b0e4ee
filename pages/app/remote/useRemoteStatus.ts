import { useCallback, useEffect, useRef, useState } from "react";
import type { RemoteStatus } from "#model/engine/remote";
import { tavrek } from "#ui/bridge";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

interface Answer {
  status: RemoteStatus | null;
  /** Why the last request failed. */
  problem: string | null;
}

const POLL_MS = 6000;

/** The state of the chat bots, from the poll or a sync, whichever was asked last. A failure keeps the last one. */
export function useRemoteStatus() {
  const [answer, setAnswer] = useState<Answer>({ status: null, problem: null });
  const requests = useRef({ sent: 0, shown: 0 });
  const isRunning = useEngineRunning();

  const show = useCallback(async (request: Promise<RemoteStatus>) => {
    const order = ++requests.current.sent;
    const change = await request.then(
      (status) => ({ status, problem: null }),
      (error) => ({ problem: friendlyError(error) }),
    );
    if (order < requests.current.shown) return;
    requests.current.shown = order;
    setAnswer((answer) => ({ ...answer, ...change }));
  }, []);
  const reload = useCallback(() => show(tavrek.remote.status()), [show]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an engine that stops or comes back is asked at once
  useEffect(() => {
    void reload();
    return pollWhileVisible(reload, POLL_MS);
  }, [reload, isRunning]);

  return { ...answer, reload, sync: () => show(tavrek.remote.sync()) };
}
