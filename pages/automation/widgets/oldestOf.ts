/** The `asOf` of several records that share one `AsOf`; null while all are current. */
export function oldestOf(...times: (number | null)[]): number | null {
  const dated = times.filter((at) => at !== null);
  return dated.length > 0 ? Math.min(...dated) : null;
}
