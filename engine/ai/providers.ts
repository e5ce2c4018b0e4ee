/*
 * Holds a fixed table with one entry for each AiProviderId: the provider's models, their prices
 * and what it can do. An entry first spreads one of two shared bases, one for the cloud and one
 * for this computer, and then adds or replaces fields, so the spread has to come first. The Record
 * type makes the compiler reject the table when an id has no entry.
 */
import type { AiProviderId } from "#model/ai/aiProviderId";
import type { AiCapability, ModelPrice } from "#model/engine/ai";
import type { Complete } from "#model/engine/maybe";

export interface PracticeModel {
  id: string;
  /** Null when the provider publishes none. */
  price: Complete<ModelPrice> | null;
  /**
   * Kept per model because `toolsHow` speaks for the provider as a whole: OpenRouter and Ollama
   * each list one model here that can't call tools.
   */
  tools: boolean;
}

export interface PracticeProvider extends AiCapability {
  /** The first is the one to recommend. */
  models: readonly PracticeModel[];
}

/**
 * Zero is a known price, unlike null, which stands for an unpublished one. The three local models
 * share this one object, so changing it changes them all.
 */
const free: Complete<ModelPrice> = { inPerMTok: 0, outPerMTok: 0 };

/** What most providers in the cloud have in common. */
const cloud = {
  local: false,
  needsKey: true,
  webSearch: true,
  webSearchHow: "the provider's own web search",
  toolsHow: "every model in the list can call tools",
  tokens: "reported with every answer",
};
/**
 * `as const` keeps "open" from widening to a plain string. `toolsHow` and `tokens` are left out
 * because Ollama and LM Studio word them differently.
 */
const onThisComputer = { local: true, needsKey: false, catalogue: "open", webSearch: false } as const;

/** What the practice engine knows of each provider; it asks none of them. Prices are examples. */
export const providers: Record<AiProviderId, PracticeProvider> = {
  anthropic: {
    ...cloud,
    label: "Claude",
    catalogue: "curated",
    models: [
      { id: "claude-opus-5", price: { inPerMTok: 5, outPerMTok: 25 }, tools: true },
      { id: "claude-sonnet-5", price: { inPerMTok: 3, outPerMTok: 15 }, tools: true },
      { id: "claude-haiku-5", price: { inPerMTok: 1, outPerMTok: 5 }, tools: true },
    ],
  },
  openai: {
    ...cloud,
    label: "OpenAI",
    catalogue: "curated",
    models: [
      { id: "gpt-5", price: { inPerMTok: 1.25, outPerMTok: 10 }, tools: true },
      { id: "gpt-5-mini", price: { inPerMTok: 0.25, outPerMTok: 2 }, tools: true },
    ],
  },
  openrouter: {
    ...cloud,
    label: "OpenRouter",
    catalogue: "open",
    webSearchHow: "a search that OpenRouter adds to any model",
    toolsHow: "most models can call tools, and the list says which",
    tokens: "reported with every answer, with its real cost",
    models: [
      { id: "anthropic/claude-sonnet-5", price: { inPerMTok: 3, outPerMTok: 15 }, tools: true },
      { id: "openai/gpt-5-mini", price: { inPerMTok: 0.25, outPerMTok: 2 }, tools: true },
      { id: "practice/storyteller", price: null, tools: false },
    ],
  },
  gemini: {
    ...cloud,
    label: "Gemini",
    catalogue: "open",
    models: [
      { id: "gemini-3-pro", price: null, tools: true },
      { id: "gemini-3-flash", price: { inPerMTok: 0.3, outPerMTok: 2.5 }, tools: true },
    ],
  },
  ollama: {
    ...onThisComputer,
    label: "Ollama",
    toolsHow: "only some local models can, llama3.1 among them",
    tokens: "reported with every answer",
    models: [
      { id: "llama3.1:8b", price: free, tools: true },
      { id: "gemma2:9b", price: free, tools: false },
    ],
  },
  lmstudio: {
    ...onThisComputer,
    label: "LM Studio",
    toolsHow: "it depends on the model that is loaded",
    tokens: "estimated from the length of the texts",
    models: [{ id: "qwen2.5-7b-instruct", price: free, tools: true }],
  },
};
