/*
 * Keeps the wizard's provider, model, key entry and check result in one state object that is
 * replaced as a whole when another provider is chosen. Requests can outlast that choice, so each
 * writes through an updater tied to the generation in which it began. Saving a key runs a check
 * straight after, with the same updater.
 */
import { useRef, useState } from "react";
import type { AiProviderId } from "#model/ai/aiProviderId";
import { providerModels } from "#model/ai/aiProviders";
import type { ProviderCheck } from "#model/engine/ai";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { requestProviderCheck } from "#ui/shell/ai/requestProviderCheck";
import { useAiStatus } from "#ui/shell/ai/useAiStatus";
import { type AiProviderRow, aiProviders } from "./aiProviders";

/** Everything that starts afresh with another provider. */
interface ConnectionState {
  provider: AiProviderRow;
  check: ProviderCheck | null;
  isChecking: boolean;
  isSaving: boolean;
  /** The key box is shown although a key is saved. */
  isKeyBoxForced: boolean;
  /** Empty for the recommended one. */
  model: string;
}

export type ProviderConnection = ReturnType<typeof useProviderConnection>;

const initialState = (provider: AiProviderRow): ConnectionState => ({
  provider,
  check: null,
  isChecking: false,
  isSaving: false,
  isKeyBoxForced: false,
  model: "",
});

/** The chosen provider and model, and whether they can be reached. */
export function useProviderConnection(initialId: AiProviderId) {
  const { current: status, invalidate: reloadStatus } = useAiStatus();
  // An id that matches no row starts with the first provider.
  const [state, setState] = useState(() =>
    initialState(aiProviders.find(({ id }) => id === initialId) ?? aiProviders[0]),
  );
  const { provider, check, model } = state;
  // A ref, because a request still under way must see the current number and not the one from its
  // own render.
  const generation = useRef(0);

  /** A setter that does nothing once another provider has been chosen, so that late answers are dropped. */
  const createUpdater = () => {
    const createdIn = generation.current;
    return (changes: Partial<ConnectionState>) => {
      if (generation.current === createdIn) setState((state) => ({ ...state, ...changes }));
    };
  };
  const failure = (message: string): ProviderCheck => ({ ok: false, provider: provider.id, message });

  const runCheck = async (update = createUpdater()): Promise<boolean> => {
    update({ isChecking: true });
    const answer = await requestProviderCheck(provider.id);
    // The id that was asked for overrides the one in the answer, so the result and its provider
    // always agree.
    update({ check: { ...answer, provider: provider.id }, isChecking: false });
    if (answer.models?.length) void reloadStatus();
    return answer.ok;
  };

  /** `onSaved` runs as soon as the engine has the key, before it is tested. */
  const saveKey = async (key: string, onSaved: () => void): Promise<void> => {
    // Created before the first await and handed on to runCheck; one created later could belong to
    // a provider chosen in the meantime.
    const update = createUpdater();
    update({ isSaving: true });
    const answer = await tavrek.ai.setKey(provider.id, key).catch((error) => failure(friendlyError(error)));
    if (answer.ok) {
      onSaved();
      // Keeps the key box open during the test, since the reloaded status may already report a
      // saved key.
      update({ check: null, isKeyBoxForced: true });
      const [isConnected] = await Promise.all([runCheck(update), reloadStatus()]);
      // The box closes only if the key works.
      update({ isKeyBoxForced: !isConnected, isSaving: false });
    } else {
      const refusal = failure(answer.message || "The key was not accepted.");
      update({ check: refusal, isKeyBoxForced: true, isSaving: false });
    }
  };

  // Prefers the model named by the check, then the first one known for the provider; an empty name
  // is passed over too.
  const recommendedModel = check?.model || providerModels(status, provider.id)[0] || null;
  return {
    ...state,
    status,
    recommendedModel,
    effectiveModel: model || recommendedModel,
    chooseProvider(chosen: AiProviderRow) {
      // Choosing the same row again keeps the check and the model.
      if (chosen === provider) return;
      // From here on, updaters of the former provider do nothing.
      generation.current += 1;
      setState(initialState(chosen));
    },
    chooseModel: (model: string) => createUpdater()({ model }),
    openKeyBox: () => createUpdater()({ isKeyBoxForced: true }),
    checkProvider: () => void runCheck(),
    saveKey,
  };
}
