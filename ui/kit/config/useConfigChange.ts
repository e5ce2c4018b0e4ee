import { useCallback } from "react";
import { friendlyError } from "../toasts/friendlyError";
import { useToast } from "../toasts/useToast";
import { type ConfigChange, changeConfig } from "./changeConfig";

/**
 * Gives the function through which controls change the configuration. Its answer comes when the change is
 * stored or was refused; a refusal is shown as a toast. Hand the answer on to the control, so that it goes
 * back to the stored value: `onChange={(usd) => change({ maxBetUsd: usd })}`.
 */
export function useConfigChange(): (change: ConfigChange) => Promise<boolean> {
  const toast = useToast();
  return useCallback(
    async (change) => {
      try {
        await changeConfig(change);
        return true;
      } catch (error) {
        toast.error(friendlyError(error));
        return false;
      }
    },
    [toast],
  );
}
