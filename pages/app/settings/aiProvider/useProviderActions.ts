/*
 * Runs the connection test, key changes and model loading for one provider, and keeps the last
 * check and the last received models as state for the fields. Saving, removing and loading go
 * through one useAction, while the test tracks its own progress.
 */
import { useCallback, useEffect, useState } from "react";
import { isLocalProvider } from "#model/ai/aiProviders";
import type { ProviderCheck } from "#model/engine/ai";
import { tavrek } from "#ui/bridge";
import { useAction } from "#ui/kit/useAction";
import { requestProviderCheck } from "#ui/shell/ai/requestProviderCheck";
import type { ProviderDescription } from "./describeProvider";

export type ProviderActions = ReturnType<typeof useProviderActions>;

/** The requests about one provider, and what they brought. Its component must be keyed by the provider. */
export function useProviderActions({ id, label }: ProviderDescription, reloadStatus: () => Promise<void>) {
  const [check, setCheck] = useState<ProviderCheck | null>(null);
  const [isChecking, setIsChecking] = useState(false);
  const [receivedModels, setReceivedModels] = useState<string[]>([]);
  const { isBusy, busyKey, run } = useAction<"save" | "remove" | "load">();

  const runCheck = useCallback(async () => {
    setIsChecking(true);
    const answer = await requestProviderCheck(id);
    setCheck(answer);
    setIsChecking(false);
    // An answer without models ends here and leaves the earlier list in place.
    if (!answer.models?.length) return;
    setReceivedModels(answer.models);
    await reloadStatus();
  }, [id, reloadStatus]);

  // A local provider is tested as soon as its fields appear; others wait for the button.
  useEffect(() => {
    if (isLocalProvider(id)) void runCheck();
  }, [id, runCheck]);

  /** An empty key removes the saved one. */
  const setKey = (key: string, onStored?: () => void) =>
    run(() => tavrek.ai.setKey(id, key), {
      key: key ? "save" : "remove",
      refusal: "The key was not saved.",
      // The old verdict is dropped because it was reached with the previous key. The status is
      // reloaded last, so hasKey follows the change.
      async onSuccess({ models }) {
        onStored?.();
        setCheck(null);
        if (models?.length) setReceivedModels(models);
        await reloadStatus();
      },
      success: ({ message }) => (key ? message || `${label} key saved.` : `${label} key removed.`),
    });

  const loadModels = () =>
    run(() => tavrek.ai.listModels(id), {
      key: "load",
      refusal: "Could not load models.",
      // Unlike the check, an answer without models empties the list.
      onSuccess: ({ models }) => setReceivedModels(models ?? []),
      success: ({ models }) => `${models?.length ?? 0} models available.`,
    });

  return { check, isChecking, receivedModels, isBusy, busyKey, runCheck, setKey, loadModels };
}
