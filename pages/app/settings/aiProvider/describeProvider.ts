/*
 * Merges the engine's status with the local provider table into the one description that the
 * provider's fields and requests work from.
 */
import type { AiProviderId } from "#model/ai/aiProviderId";
import { aiProviderOptions, isLocalProvider, providerHasKey } from "#model/ai/aiProviders";
import type { AiStatus } from "#model/engine/ai";

export type ProviderDescription = ReturnType<typeof describeProvider>;

/** What the engine says about a provider, completed from our own table where it says nothing. */
export function describeProvider(status: AiStatus | null, id: AiProviderId) {
  const option = aiProviderOptions.find((option) => option.id === id);
  const capability = status?.capabilities?.[id];
  const key = status?.keys?.[id];
  // The ?? keeps an explicit false from the engine; only a missing value falls back. The label
  // uses || instead, so an empty one falls back too. Web search counts as present unless the
  // engine denies it.
  const isLocal = capability?.local ?? isLocalProvider(id);
  return {
    id,
    capability,
    label: capability?.label || option?.name || id,
    isLocal,
    needsKey: capability?.needsKey ?? !isLocal,
    hasKey: providerHasKey(status, id),
    maskedKey: typeof key === "object" ? key?.masked : null,
    keyHint: option?.keyHint,
    hasWebSearch: capability?.webSearch !== false,
  };
}
