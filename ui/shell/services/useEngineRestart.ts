/*
 * Tells whether the engine is down and offers a restart for buttons to call. A restart shows its
 * notice, asks the host, waits for the settling time and then has the store read the backend
 * again.
 */
import { tavrek } from "#ui/bridge";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "../store/useApp";

/** How long the old process needs to make room for the new one. */
const SETTLE_MS = 1200;

export function useEngineRestart({ notice = "Restarting engine…", settleMs = SETTLE_MS } = {}) {
  const isDown = useApp(({ backend: { status } }) => status === "crashed" || status === "stopped");
  const readBackend = useApp(({ refresh }) => refresh.backend);
  const toast = useToast();
  const { isBusy: isRestarting, run } = useAction();

  const restart = () =>
    run(
      async () => {
        toast.info(notice);
        await tavrek.backend.restart();
      },
      {
        errorPrefix: "Restart failed: ",
        onSettled: async () => {
          await new Promise((resolve) => setTimeout(resolve, settleMs));
          // Not awaited, so that the action ends with the delay and not with the read.
          void readBackend();
        },
      },
    );
  return { isDown, isRestarting, restart };
}
