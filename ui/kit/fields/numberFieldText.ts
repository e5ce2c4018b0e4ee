/** What a text field shows of a limit; empty for none. */
export function numberText(value: number | null): string {
  return value === null ? "" : String(value);
}

/** The number in a text field: null when it is empty, NaN when it is none. */
export function parseNumberField(text: string): number | null {
  const trimmed = text.trim();
  if (trimmed === "") return null;
  const value = Number(trimmed);
  return Number.isFinite(value) ? value : Number.NaN;
}
