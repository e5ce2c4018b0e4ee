import { useState } from "react";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useApp } from "../store/useApp";

/** How long the old process needs to make room for the new one. */
const SETTLE_MS = 1200;

export function useEngineRestart() {
  const isDown = useApp(({ backend: { status } }) => status === "crashed" || status === "stopped");
  const readBackend = useApp(({ refresh }) => refresh.backend);
  const toast = useToast();
  const [isRestarting, setIsRestarting] = useState(false);

  const restart = async () => {
    setIsRestarting(true);
    toast.info("Restarting engine…");
    try {
      await tavrek.backend.restart();
    } catch (error) {
      toast.error(`Restart failed: ${friendlyError(error)}`);
    }
    setTimeout(() => {
      setIsRestarting(false);
      void readBackend();
    }, SETTLE_MS);
  };
  return { isDown, isRestarting, restart };
}
