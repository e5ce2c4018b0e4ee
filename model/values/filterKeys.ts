/** A copy of a record with only those of its keys that the test keeps. */
export function filterKeys<T extends object>(
  record: T,
  keep: (key: string, value: unknown) => boolean,
): Partial<T> {
  return Object.fromEntries(Object.entries(record).filter(([key, value]) => keep(key, value))) as Partial<T>;
}
