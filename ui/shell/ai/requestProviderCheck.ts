import type { AiProviderId } from "#model/ai/aiProviderId";
import type { ProviderCheck } from "#model/engine/ai";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";

/** Never rejects: a failed request is a failed check. */
export function requestProviderCheck(provider: AiProviderId): Promise<ProviderCheck> {
  return tavrek.ai
    .checkProvider(provider)
    .catch((error) => ({ ok: false, provider, message: friendlyError(error) }));
}
