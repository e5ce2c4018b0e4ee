import { useCallback } from "react";
import { friendlyError } from "../toasts/friendlyError";
import { useToast } from "../toasts/useToast";
import { type ConfigChange, changeConfig } from "./changeConfig";

/**
 * How controls change the configuration. The promise resolves to whether the change was stored; a refusal shows as
 * a toast. Return it to the control, so that it goes back to the stored value:
 * `onChange={(usd) => change({ hardMaxPositionUsd: usd })}`.
 */
export function useConfigChange(
  write: (change: ConfigChange) => Promise<unknown> = changeConfig,
): (change: ConfigChange) => Promise<boolean> {
  const toast = useToast();
  return useCallback(
    async (change) => {
      try {
        await write(change);
        return true;
      } catch (error) {
        toast.error(friendlyError(error));
        return false;
      }
    },
    [toast, write],
  );
}
