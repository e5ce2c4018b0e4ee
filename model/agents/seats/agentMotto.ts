import { controlCharPattern } from "../agentText";

/** Code points, without the "…" of a motto that was cut. */
const mottoMaxChars = 32;

const MIN_CHARS = 4;
const READ_FRAGMENTS = 4;

/** A guide speaks to its agent; a motto is the agent speaking. */
const firstPerson: [RegExp, string][] = [
  [/^you are\b/i, "I'm"],
  [/^you['’]re\b/i, "I'm"],
  [/^you\b/i, "I"],
];

/** A short line from the beginning of an agent's guide; null when nothing in it serves. */
export function agentMotto(guide: string | null | undefined): string | null {
  const fragments = (guide ?? "").replace(controlCharPattern, "\n").split(/[\n.!?;:]+/);
  for (const fragment of fragments.slice(0, READ_FRAGMENTS)) {
    const motto = readMotto(fragment);
    if (motto) return motto;
  }
  return null;
}

function readMotto(fragment: string): string | null {
  const text = fragment
    .replace(/^[\s\-*•>#]+/, "")
    .replace(/["“”„`*_]/g, "")
    .replace(/\s+/g, " ")
    .trim();
  if ([...text].length < MIN_CHARS || /\d/.test(text)) return null;
  const [pattern, subject] = firstPerson.find(([start]) => start.test(text)) ?? [];
  return cutAtWord(pattern && subject ? text.replace(pattern, subject) : text);
}

/** Null when not even the first word fits. */
function cutAtWord(text: string): string | null {
  if ([...text].length <= mottoMaxChars) return text;
  const start = [...text].slice(0, mottoMaxChars + 1).join("");
  const kept = start.slice(0, Math.max(start.lastIndexOf(" "), 0)).replace(/[,\s]+$/, "");
  return kept ? `${kept}…` : null;
}
