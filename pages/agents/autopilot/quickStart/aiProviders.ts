/*
 * Extends the app's list of AI providers with what the wizard shows for each: a blurb, a link and
 * whether it needs a key or a local server. Also holds the setup steps for the local ones.
 */
import type { AiProviderId } from "#model/ai/aiProviderId";
import { type AiProviderOption, aiProviderOptions, isLocalProvider } from "#model/ai/aiProviders";

export interface AiProviderRow extends AiProviderOption {
  needs: "key" | "local";
  blurb: string;
  /** The link to the provider's keys, or to its download. */
  getLabel: string;
  getUrl: string;
}

/**
 * The full Record makes the compiler demand an entry here for a newly added provider id.
 */
const details: Record<AiProviderId, Pick<AiProviderRow, "blurb" | "getLabel" | "getUrl">> = {
  anthropic: {
    blurb: "Anthropic. Strong at reading resolution rules and reasoning. Pay per use.",
    getLabel: "Get a Claude key",
    getUrl: "https://console.anthropic.com/settings/keys",
  },
  openai: {
    blurb: "GPT models. Pay per use.",
    getLabel: "Get an OpenAI key",
    getUrl: "https://platform.openai.com/api-keys",
  },
  openrouter: {
    blurb: "One key for hundreds of models. Reports what each run really cost.",
    getLabel: "Get an OpenRouter key",
    getUrl: "https://openrouter.ai/keys",
  },
  gemini: {
    blurb: "Google. Has a free tier with tight limits.",
    getLabel: "Get a Gemini key",
    getUrl: "https://aistudio.google.com/apikey",
  },
  ollama: {
    blurb: "Runs a model on this computer. Free, private, needs a decent PC.",
    getLabel: "Download Ollama",
    getUrl: "https://ollama.com/download",
  },
  lmstudio: {
    blurb: "Runs a model on this computer with a friendly app. Free and private.",
    getLabel: "Download LM Studio",
    getUrl: "https://lmstudio.ai/download",
  },
};

/**
 * Derives needs from isLocalProvider, so that it cannot disagree with the rest of the app.
 */
const toRow = (option: AiProviderOption): AiProviderRow => ({
  ...option,
  ...details[option.id],
  needs: isLocalProvider(option.id) ? "local" : "key",
});

/**
 * Taking the first option apart gives aiProviders a type with a certain first element, which
 * useProviderConnection uses as its fallback.
 */
const [first, ...others] = aiProviderOptions;

export const aiProviders = [toRow(first), ...others.map(toRow)] as const;

/**
 * Quotes the check button's label in ConnectStep; the two must change together.
 */
const COME_BACK = 'Come back here and press "Check again".';

/**
 * Providers that need a key have no entry. ConnectStep uses each text as its React key, so texts
 * within a list must differ.
 */
export const localProviderSteps: Partial<Record<AiProviderId, readonly string[]>> = {
  ollama: [
    "Install Ollama and open it.",
    "Download a model that can use tools. In a terminal: ollama pull llama3.1:8b",
    COME_BACK,
  ],
  lmstudio: [
    "Install LM Studio and download a model.",
    "Open the Developer tab and start the local server.",
    COME_BACK,
  ],
};
