/** A value as text. What is absent gives the empty text, and so do records and lists, which are none. */
export function asText(value: unknown): string {
  return value === undefined || value === null || typeof value === "object" ? "" : String(value);
}
