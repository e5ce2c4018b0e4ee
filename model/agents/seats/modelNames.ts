const SHORT_NAME_MAX = 16;

const knownWords = ["opus", "sonnet", "haiku"];

const families: [RegExp, string][] = [
  [/claude|opus|sonnet|haiku/, "Claude"],
  [/gpt|(^|\/)o\d/, "GPT"],
  [/gemini/, "Gemini"],
];

/** "sonnet" for "anthropic/claude-3-5-sonnet-latest"; null without a model. */
export function modelShortName(model: string | null | undefined): string | null {
  const name = model?.trim().toLowerCase().split("/").at(-1);
  if (!name) return null;
  return knownWords.find((word) => name.includes(word)) ?? shorten(name, SHORT_NAME_MAX);
}

/** "GPT" for "openai/gpt-4o"; a model of no known family keeps its short name. */
export function modelFamily(model: string | null | undefined): string | null {
  const id = model?.toLowerCase() ?? "";
  return families.find(([pattern]) => pattern.test(id))?.[1] ?? modelShortName(model);
}

/** Ends a text that is too long with "…", within `max` characters. */
export function shorten(text: string, max: number): string {
  return text.length > max ? `${text.slice(0, max - 1)}…` : text;
}
