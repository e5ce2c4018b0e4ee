import { type AiProviderId, normalizeAiProvider } from "#model/ai/aiProviderId";

const keyedProviders: readonly AiProviderId[] = ["anthropic", "openai", "openrouter", "gemini"];

/** Printable ASCII without blanks. */
const API_KEY = /^[!-~]{0,400}$/;

/** The provider that a value names, if it takes a key. */
export function keyedAiProvider(value: unknown): AiProviderId | null {
  const provider = normalizeAiProvider(value);
  return provider && keyedProviders.includes(provider) ? provider : null;
}

/** The key without blanks around it, empty to remove the stored one; null for what can't be a key. */
export function sanitizeApiKey(value: unknown): string | null {
  const key = String(value ?? "").trim();
  return API_KEY.test(key) ? key : null;
}
