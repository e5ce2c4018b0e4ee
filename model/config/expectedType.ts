import { isRecord } from "../values/isRecord";
import { type ConfigKey, defaultConfig } from "./appConfig";

export function isKnownConfigKey(key: string): key is ConfigKey {
  return Object.hasOwn(defaultConfig, key);
}

/** Names the type that a setting needs when the value has another one; null when the value fits. */
export function expectedType(key: ConfigKey, value: unknown): string | null {
  if (key === "orderExpirationSec" && value === null) return null;
  const fallback: unknown = defaultConfig[key];
  if (fallback === null) {
    return isRecord(value) || typeof value === "boolean" || value === undefined ? "a value" : null;
  }
  if (Array.isArray(fallback)) return Array.isArray(value) ? null : "array";
  if (typeof fallback === "number") return Number.isFinite(value) ? null : "number";
  return typeof value === typeof fallback ? null : typeof fallback;
}
