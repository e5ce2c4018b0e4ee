import { isRecord } from "#model/values/isRecord";

/**
 * Where a value of the engine holds lists and records, so that pages can walk it without a check at each step. It
 * is no schema: fields that it doesn't name pass as they came.
 */
export interface Shape {
  kind: "record" | "rows" | "texts" | "values" | "map" | "text" | "scalar" | "flag" | "anything";
  /** Of the record, or of each row. */
  fields?: Record<string, Shape | undefined>;
  /** Without it, what is missing or can't be read becomes empty; with "empty", only what is missing does. */
  whenMissing?: "fail" | "null" | "omit" | "empty";
  /** The text that stands in for a missing one. */
  fallback?(record: Record<string, unknown>): string;
}

/** The shape of a type. A list or record that it leaves out, at any depth, fails the type check. */
export type ShapeOf<Value> =
  | typeof anything
  | ([Value] extends [readonly (infer Row)[]]
      ? [Row] extends [string]
        ? typeof texts
        : typeof values | { kind: "rows"; fields: FieldsOf<Row> }
      : typeof map | { kind: "record"; fields: FieldsOf<Value> });

type FieldsOf<Value> = {
  [Key in ContainerKey<Value>]: ShapeOf<NonNullable<Value[Key]>>;
} & { [Key in Exclude<keyof Value, ContainerKey<Value>>]?: Shape };

type ContainerKey<Value> = {
  [Key in keyof Value]-?: NonNullable<Value[Key]> extends string | number | boolean ? never : Key;
}[keyof Value];

type NoFields = Record<never, never>;

export const record = <Fields = NoFields>(fields = {} as Fields) => ({ kind: "record" as const, fields });
/**
 * A list of records. Rows that are none, or lack a required field, are left out; if that leaves none, the list can't
 * be read.
 */
export const rows = <Fields = NoFields>(fields = {} as Fields) => ({ kind: "rows" as const, fields });
export const texts = { kind: "texts" } as const;
/** A list of any values but null. */
export const values = { kind: "values" } as const;
/** A record with free keys; those that hold null are dropped. */
export const map = { kind: "map" } as const;
export const text = (fallback: Shape["fallback"]) => ({ kind: "text" as const, fallback });
/** A number or text without which its record is of no use. */
export const key = { kind: "scalar", whenMissing: "fail" } as const;
/** Exactly true or false. */
export const flag = { kind: "flag", whenMissing: "fail" } as const;
export const anything = { kind: "anything" } as const;

export const required = <S>(shape: S) => ({ ...shape, whenMissing: "fail" as const });
export const nullable = <S>(shape: S) => ({ ...shape, whenMissing: "null" as const });
export const optional = <S>(shape: S) => ({ ...shape, whenMissing: "omit" as const });
/** It may be left out, but nothing unreadable may stand in its place. */
export const readableIfSent = <S>(shape: S) => ({ ...shape, whenMissing: "empty" as const });

/** Fields that pages print, and in which an engine may put a record or a list, such as the exchange's own error. */
const PROSE_FIELD =
  /^(?:message|error|reason|detail|note|title|summary|result|fix|blocked)$|(?:Error|Note|Reason)$/;

/** Stands in for a value that lacks something required. */
export class Unreadable {
  constructor(readonly problem: string) {}
}

interface Reading {
  /** It need not bring its required lists. */
  isRefusal: boolean;
  /** Gets the problem of each row that is left out, except in the lists within a row. */
  lostRows: string[];
}

/**
 * The value with everything in place that its shape names; `undefined` for one of another kind. Records are changed
 * in place, since replies can be megabytes long.
 */
export function conform(value: unknown, shape: Shape, reading: Reading): unknown {
  return readers[shape.kind](value, shape, reading);
}

const readers: Record<Shape["kind"], (value: unknown, shape: Shape, reading: Reading) => unknown> = {
  record: (value, shape, reading) => (isRecord(value) ? readRecord(value, shape, reading) : undefined),
  rows: (value, shape, { lostRows }) => (Array.isArray(value) ? readRows(value, shape, lostRows) : undefined),
  // A lone text stands for a list of one: dropped, it could be the blocker of an order.
  texts: (value) => listOf(typeof value === "string" && value ? [value] : value)?.map(toProse),
  values: listOf,
  map: (value) =>
    isRecord(value)
      ? Object.fromEntries(Object.entries(value).filter(([, item]) => item !== null))
      : undefined,
  text: (value) => toProse(value) || undefined,
  // Of a longer number the last digits are lost: as an id it could name another order.
  scalar: (value) =>
    typeof value === "string" || (typeof value === "number" && Math.abs(value) <= Number.MAX_SAFE_INTEGER)
      ? value
      : undefined,
  flag: (value) => (typeof value === "boolean" ? value : undefined),
  anything: (value) => value,
};

function readRows(sent: unknown[], shape: Shape, lostRows: string[]): unknown[] | Unreadable {
  const withinRow = { isRefusal: false, lostRows: [] };
  const rows: unknown[] = [];
  let problem = "";
  for (const row of sent) {
    const result = isFilledRecord(row)
      ? readRecord(row, shape, withinRow)
      : new Unreadable("a row without data");
    if (result instanceof Unreadable) {
      problem = result.problem;
      lostRows.push(problem);
    } else rows.push(row);
  }
  return rows.length === 0 && problem ? new Unreadable(problem) : rows;
}

function readRecord(result: Record<string, unknown>, { fields = {} }: Shape, reading: Reading): unknown {
  for (const name in result) {
    const value = result[name];
    if (typeof value === "object" && value && PROSE_FIELD.test(name)) result[name] = toProse(value);
  }
  for (const name in fields) {
    const shape = fields[name];
    if (!shape || (shape.kind === "anything" && !shape.whenMissing)) continue;
    const value = conform(result[name], shape, reading);
    if (value !== undefined && !(value instanceof Unreadable)) result[name] = value;
    else if (isNeeded(shape, result[name]) && !reading.isRefusal)
      return value ?? new Unreadable(`no ${name}`);
    else if (shape.whenMissing === "omit") delete result[name];
    else result[name] = shape.whenMissing === "null" ? null : emptyValue(shape, result);
  }
  return result;
}

/** Whether its record is of no use without it. */
function isNeeded({ whenMissing }: Shape, sent: unknown): boolean {
  return whenMissing === "fail" || (whenMissing === "empty" && sent !== undefined && sent !== null);
}

function emptyValue(shape: Shape, owner: Record<string, unknown>): unknown {
  if (shape.fallback) return shape.fallback(owner);
  if (shape.kind === "flag") return false;
  const reading = { isRefusal: true, lostRows: [] };
  return conform([], shape, reading) ?? conform({}, shape, reading);
}

function listOf(value: unknown): unknown[] | undefined {
  return Array.isArray(value) ? value.filter((item) => item !== null) : undefined;
}

export function isFilledRecord(value: unknown): value is Record<string, unknown> {
  if (isRecord(value)) for (const _name in value) return true;
  return false;
}

/** The words in a value: those of a record's own message where it has one, else its JSON. */
export function toProse(value: unknown): string {
  if (value === null || value === undefined) return "";
  if (typeof value !== "object") return String(value);
  if (Array.isArray(value)) return value.map(toProse).filter(Boolean).join("; ");
  const { message, error, detail } = value as Record<string, unknown>;
  return toProse(message ?? error ?? detail) || (isFilledRecord(value) ? JSON.stringify(value) : "");
}
