/**
 * Looks at own enumerable keys, so an empty list passes too.
 */
export function isEmptyObject(record: object): boolean {
  return Object.keys(record).length === 0;
}
