import { isRecord } from "#model/values/isRecord";

/** What turns one immutable value into the next. It is small where most of the two is the same. */
export type ValueChange =
  /** Replaced as a whole; without a value it is gone. */
  | { value?: unknown }
  | { fields: Record<string, ValueChange> }
  /** The new list: runs of the old one, and what is new. */
  | { items: ([from: number, to: number] | { value: unknown })[] };

/** Null when both are the same. Only what is the same object counts as unchanged within a list. */
export function findChange(from: unknown, to: unknown): ValueChange | null {
  if (Object.is(from, to)) return null;
  if (Array.isArray(from) && Array.isArray(to)) return { items: findRuns(from, to) };
  if (!isRecord(from) || !isRecord(to)) return { value: to };
  const fields = Object.keys({ ...from, ...to }).flatMap((key) => {
    const change = findChange(from[key], to[key]);
    return change ? [[key, change] as const] : [];
  });
  return fields.length > 0 ? { fields: Object.fromEntries(fields) } : null;
}

export function applyChange(old: unknown, change: ValueChange): unknown {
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
