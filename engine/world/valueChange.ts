import { isRecord } from "#model/values/isRecord";

/** What turns one immutable value into the next. It is small where most of the two is the same. */
export type ValueChange =
  /** Replaced as a whole; without a value it is gone. */
  | { value?: unknown }
  | { fields: Record<string, ValueChange> }
  /** Of a list whose records have ids of their own. It fits even where an earlier change was lost. */
  | { records: RecordChange }
  /** Any other list: runs of the old one, and what is new. */
  | { items: ([from: number, to: number] | { value: unknown })[] };

interface RecordChange {
  /** Ids. */
  gone: unknown[];
  /** Each takes the place of the one with its id, or else goes to the end. */
  set: unknown[];
}

/** Null when both are the same. Only what is the same object counts as unchanged within a list. */
export function findChange(from: unknown, to: unknown): ValueChange | null {
  if (Object.is(from, to)) return null;
  if (Array.isArray(from) && Array.isArray(to)) {
    const records = findRecordChange(from, to);
    return records ? { records } : { items: findRuns(from, to) };
  }
  if (!isRecord(from) || !isRecord(to)) return { value: to };
  const fields = Object.keys({ ...from, ...to }).flatMap((key) => {
    const change = findChange(from[key], to[key]);
    return change ? [[key, change] as const] : [];
  });
  return fields.length > 0 ? { fields: Object.fromEntries(fields) } : null;
}

export function applyChange(old: unknown, change: ValueChange): unknown {
  if ("records" in change) return changeRecords(Array.isArray(old) ? old : [], change.records);
  if ("items" in change) {
    const list = Array.isArray(old) ? old : [];
    const parts = change.items.map((part) => (Array.isArray(part) ? list.slice(...part) : [part.value]));
    return ([] as unknown[]).concat(...parts);
  }
  if (!("fields" in change)) return change.value;
  const record = isRecord(old) ? { ...old } : {};
  for (const [key, fieldChange] of Object.entries(change.fields)) {
    record[key] = applyChange(record[key], fieldChange);
    if (record[key] === undefined) delete record[key];
  }
  return record;
}

/** Null when ids alone don't tell how the old list becomes the new one. */
function findRecordChange(from: unknown[], to: unknown[]): RecordChange | null {
  // Long lists mostly grow at their end.
  const firstNew = to.findIndex((item, index) => item !== from[index]);
  const start = firstNew < 0 ? to.length : firstNew;
  const [oldRest, newRest] = [from.slice(start), to.slice(start)];
  const [old, kept] = [mapById(oldRest), mapById(newRest)];
  if (from.slice(0, start).some((item) => old.has(idOf(item)) || kept.has(idOf(item)))) return null;
  const change = {
    gone: [...old.keys()].filter((id) => !kept.has(id)),
    set: newRest.filter((item) => old.get(idOf(item)) !== item),
  };
  const result = changeRecords(oldRest, change);
  const isSame = result.length === newRest.length && result.every((item, index) => item === newRest[index]);
  return isSame ? change : null;
}

function changeRecords(list: unknown[], { gone, set }: RecordChange): unknown[] {
  const isGone = new Set(gone);
  const added = mapById(set);
  const kept = list
    .filter((item) => !isGone.has(idOf(item)))
    .map((item) => {
      const next = added.get(idOf(item)) ?? item;
      added.delete(idOf(item));
      return next;
    });
  return [...kept, ...added.values()];
}

function mapById(list: unknown[]): Map<unknown, unknown> {
  const records = new Map<unknown, unknown>();
  for (const item of list) records.set(idOf(item), item);
  return records;
}

function idOf(item: unknown): unknown {
  return isRecord(item) ? (item.id ?? null) : null;
}

/** Lists keep their order, so each item is looked for only behind the one before it. */
function findRuns(from: unknown[], to: unknown[]) {
  const parts: ([from: number, to: number] | { value: unknown })[] = [];
  let next = 0;
  for (const item of to) {
    const place = from[next] === item ? next : from.indexOf(item, next);
    if (place < 0) {
      parts.push({ value: item });
      continue;
    }
    const last = parts.at(-1);
    if (Array.isArray(last) && last[1] === place) last[1] += 1;
    else parts.push([place, place + 1]);
    next = place + 1;
  }
  return parts;
}
