import { isRecord } from "../values/isRecord";
import { type ConfigKey, defaultConfig } from "./appConfig";
import { configWords } from "./configWords";

export function isKnownConfigKey(key: string): key is ConfigKey {
  return Object.hasOwn(defaultConfig, key);
}

const wordsByKey: { [Key in ConfigKey]?: readonly unknown[] } = configWords;

/** Names the type or the words that a setting needs when the value is none of them; null when it fits. */
export function expectedType(key: ConfigKey, value: unknown): string | null {
  if (key === "orderExpirationSec" && value === null) return null;
  const fallback: unknown = defaultConfig[key];
  if (fallback === null) {
    return isRecord(value) || typeof value === "boolean" || value === undefined ? "a value" : null;
  }
  if (Array.isArray(fallback)) return Array.isArray(value) ? null : "array";
  if (typeof fallback === "number") return Number.isFinite(value) ? null : "number";
  if (typeof value !== typeof fallback) return typeof fallback;
  const words = wordsByKey[key];
  return !words || words.includes(value) ? null : `one of ${words.join(", ")}`;
}
