import { isRecord } from "#model/values/isRecord";

/**
 * What a stored value has to look like: a type's name, `[item]` for a list, or a record of required fields. The key
 * "*" stands for every value of a record. Fields that aren't named may hold anything. A date is text, a time a number
 * of milliseconds, and "some" anything but null.
 */
export type Shape =
  | "string"
  | "number"
  | "boolean"
  | "date"
  | "time"
  | "some"
  | "any"
  | readonly [Shape]
  | { readonly [field: string]: Shape };

function hasShape(value: unknown, shape: Shape): boolean {
  if (shape === "number") return Number.isFinite(value);
  if (shape === "date") return typeof value === "string" && isMoment(value);
  if (shape === "time") return typeof value === "number" && isMoment(value);
  if (shape === "some") return value !== null;
  if (typeof shape === "string") return shape === "any" || typeof value === shape;
  if (isListShape(shape)) return Array.isArray(value) && value.every((item) => hasShape(item, shape[0]));
  if (!isRecord(value)) return false;
  return Object.entries(shape).every(([field, fieldShape]) =>
    (field === "*" ? Object.values(value) : [value[field]]).every((item) => hasShape(item, fieldShape)),
  );
}

function isMoment(value: string | number): boolean {
  return !Number.isNaN(new Date(value).getTime());
}

/**
 * The value when it is sound, or else what is left without the unsound items of its lists and entries under "*", which
 * go to `drop`. Undefined when that doesn't help: then the value itself went there.
 */
export function keepSound(value: unknown, shape: Shape, drop: (unsound: unknown) => void): unknown {
  if (hasShape(value, shape)) return value;
  const rest = keepSoundParts(value, shape, drop);
  if (hasShape(rest, shape)) return rest;
  drop(value);
  return undefined;
}

function keepSoundParts(value: unknown, shape: Shape, drop: (unsound: unknown) => void): unknown {
  if (typeof shape === "string") return value;
  if (isListShape(shape)) {
    if (!Array.isArray(value)) return value;
    return value.map((item) => keepSound(item, shape[0], drop)).filter((item) => item !== undefined);
  }
  if (!isRecord(value)) return value;
  const entries = Object.entries(value).map(([field, part]) => {
    const partShape = shape[field] ?? shape["*"] ?? "any";
    return [field, typeof partShape === "string" ? part : keepSound(part, partShape, drop)];
  });
  return Object.fromEntries(entries.filter(([, part]) => part !== undefined));
}

/** The shape that a default value implies: null leaves the type open, and a list that of its items. */
export function shapeOf(example: unknown): Shape {
  if (Array.isArray(example)) return ["some"];
  if (isRecord(example)) {
    return Object.fromEntries(Object.entries(example).map(([field, value]) => [field, shapeOf(value)]));
  }
  const type = typeof example;
  return type === "string" || type === "number" || type === "boolean" ? type : "any";
}

function isListShape(shape: Shape): shape is readonly [Shape] {
  return Array.isArray(shape);
}
