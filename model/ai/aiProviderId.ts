export const aiProviderIds = ["anthropic", "openai", "openrouter", "gemini", "ollama", "lmstudio"] as const;

export type AiProviderId = (typeof aiProviderIds)[number];

/** The provider that a value names, whatever its letter case and blanks around it. */
export function normalizeAiProvider(value: unknown): AiProviderId | null {
  const id = String(value ?? "")
    .trim()
    .toLowerCase();
  return aiProviderIds.find((known) => known === id) ?? null;
}
