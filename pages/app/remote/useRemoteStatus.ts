import { useCallback, useEffect, useRef, useState } from "react";
import type { RemoteStatus } from "#model/engine/remote";
import { tavrek } from "#ui/bridge";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

const POLL_MS = 6000;

/** The state of the chat bots, from the poll or a sync, whichever was asked last. A failure keeps the last one. */
export function useRemoteStatus() {
  const [status, setStatus] = useState<RemoteStatus | null>(null);
  const requests = useRef({ sent: 0, shown: 0 });
  const isRunning = useEngineRunning();

  const show = useCallback(async (request: Promise<RemoteStatus>) => {
    const order = ++requests.current.sent;
    const reply = await request.catch(() => null);
    if (!reply || order < requests.current.shown) return;
    requests.current.shown = order;
    setStatus(reply);
  }, []);
  const reload = useCallback(() => show(tavrek.remote.status()), [show]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an engine that stops or comes back is asked at once
  useEffect(() => {
    void reload();
    return pollWhileVisible(reload, POLL_MS);
  }, [reload, isRunning]);

  return { status, reload, sync: () => show(tavrek.remote.sync()) };
}
