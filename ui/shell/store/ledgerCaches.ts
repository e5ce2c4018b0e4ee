import { Store } from "#ui/state/store";

const caches: Pick<Store<null>, "set">[] = [];

/** A cache for `usePollCache` that holds trading records, and is emptied when the engine deletes them. */
export function createLedgerCache<Data>(): Store<Data | null> {
  const cache = new Store<Data | null>(null);
  caches.push(cache);
  return cache;
}

export function clearLedgerCaches(): void {
  for (const cache of caches) cache.set(null);
}
