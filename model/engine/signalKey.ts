/** A signal's id is unique only within its source. */
export function signalKey({ source, id }: { source: string; id: unknown }): string {
  return `${source}:${id}`;
}
