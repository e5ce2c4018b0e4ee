import type { AiStatus } from "../engine/ai";
import type { AiProviderId } from "./aiProviderId";

export interface AiProviderOption {
  id: AiProviderId;
  name: string;
  /** How the provider's keys begin; null for one that runs on the user's computer and takes none. */
  keyHint: string | null;
}

type LocalProviderId = "ollama" | "lmstudio";

export const aiProviderOptions: readonly [AiProviderOption, ...AiProviderOption[]] = [
  { id: "anthropic", name: "Claude", keyHint: "sk-ant-…" },
  { id: "openai", name: "OpenAI", keyHint: "sk-…" },
  { id: "openrouter", name: "OpenRouter", keyHint: "sk-or-…" },
  { id: "gemini", name: "Gemini", keyHint: "AIza…" },
  { id: "ollama", name: "Ollama", keyHint: null },
  { id: "lmstudio", name: "LM Studio", keyHint: null },
];

/** How to set a local provider up. */
export const localProviderHelp: Record<LocalProviderId, string> = {
  ollama:
    "Install Ollama, start it (`ollama serve`, or open the app) and pull a model that can call tools, e.g. `ollama pull llama3.1:8b`.",
  lmstudio:
    "In LM Studio, download a model, then open the Developer tab and start the local server (or run `lms server start`). Leave the model blank to use whichever one is loaded.",
};

/** It needs no key and costs nothing. */
export function isLocalProvider(id: AiProviderId): id is LocalProviderId {
  return id in localProviderHelp;
}

/** The models that the engine lists for a provider. */
export function providerModels(status: AiStatus | null, id: AiProviderId): string[] {
  const listed: unknown = status?.models?.[id];
  const models = Array.isArray(listed) ? listed : [listed];
  return models.filter((model) => typeof model === "string" && model !== "");
}

/** Whether a key for the provider is saved. */
export function providerHasKey(status: AiStatus | null, id: AiProviderId): boolean {
  const key = status?.keys?.[id];
  return typeof key === "object" ? key?.present === true : key === true;
}
