/*
 * Turns the AI status into the first obstacle to a request, checked in the order offline, switched
 * off, no key, so the user reads one reason at a time.
 */
import { isLocalProvider, providerHasKey } from "#model/ai/aiProviders";
import type { AiStatus } from "#model/engine/ai";

/** What keeps the AI provider from being asked, as a sentence for the user; null when nothing does. */
export function whyAnalysisIsBlocked(status: AiStatus | null): string | null {
  if (!status) return "Checking…";
  const { offline, enabled, capabilities, keys } = status;
  const provider = status.provider || "anthropic";
  const capability = capabilities?.[provider];
  const isLocal = capability?.local ?? isLocalProvider(provider);
  const key = keys?.[provider];
  // A `needsKey` in the status wins, also when it is false; without one, a provider needs a key
  // unless it is local.
  const needsKey = (typeof key === "object" ? key.needsKey : undefined) ?? !isLocal;

  if (offline && !isLocal) return "Offline mode is on, so nothing is sent to a cloud provider.";
  if (!enabled) return "AI analysis is off. Turn it on in Settings → AI analysis.";
  if (needsKey && !providerHasKey(status, provider)) {
    return `No ${capability?.label ?? provider} API key is stored. Add one in Settings → AI analysis.`;
  }
  return null;
}
