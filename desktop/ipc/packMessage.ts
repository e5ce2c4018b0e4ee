/** What JSON drops or turns into null, while a window's message channel keeps it. */
const lostValues = {
  undefined: undefined,
  NaN: Number.NaN,
  Infinity: Number.POSITIVE_INFINITY,
  "-Infinity": Number.NEGATIVE_INFINITY,
};

/** Where such a value stands in a message, and which it is; "bytes" for the next of the byte arrays. */
type Exception = [path: string[], value: keyof typeof lostValues | "bytes"];

interface Envelope {
  message: unknown;
  exceptions: Exception[];
}

type Bytes = Uint8Array<ArrayBuffer>;

/** What a channel carries for one message: a text, then its byte arrays as they are. */
export type MessageParts = [text: string, ...arrays: Bytes[]];

export function packMessage(message: unknown): MessageParts {
  const exceptions: Exception[] = [];
  const arrays: Bytes[] = [];
  collectExceptions(message, [], exceptions, arrays);
  const envelope: Envelope = { message, exceptions };
  return [JSON.stringify(envelope, arrays.length > 0 ? leaveOutBytes : undefined), ...arrays];
}

/** Puts messages together again from their parts, which arrive in order. */
export function createUnpacker(onMessage: (message: unknown) => void): (part: string | Uint8Array) => void {
  let envelope: Envelope = { message: null, exceptions: [] };
  let arrays: Uint8Array[] = [];
  return (part) => {
    if (typeof part === "string") {
      envelope = JSON.parse(part);
      arrays = [];
    } else {
      arrays.push(part);
    }
    const awaited = envelope.exceptions.filter(([, value]) => value === "bytes").length;
    if (arrays.length === awaited) onMessage(restore(envelope, arrays));
  };
}

/** `path` is one list that grows and shrinks with the walk: states of many thousand values pass here. */
function collectExceptions(value: unknown, path: string[], exceptions: Exception[], arrays: Bytes[]): void {
  if (value instanceof Uint8Array) {
    exceptions.push([[...path], "bytes"]);
    arrays.push(value as Bytes);
  } else if (typeof value === "object" && value !== null) {
    for (const key of Object.keys(value)) {
      path.push(key);
      collectExceptions((value as Record<string, unknown>)[key], path, exceptions, arrays);
      path.pop();
    }
  } else if (value === undefined || (typeof value === "number" && !Number.isFinite(value))) {
    exceptions.push([[...path], String(value) as keyof typeof lostValues]);
  } else if (typeof value === "function" || typeof value === "symbol") {
    throw new Error("An object could not be cloned.");
  }
}

function leaveOutBytes(_key: string, value: unknown): unknown {
  return value instanceof Uint8Array ? null : value;
}

function restore(envelope: Envelope, arrays: Uint8Array[]): unknown {
  for (const [path, value] of envelope.exceptions) {
    place(envelope, path, value === "bytes" ? arrays.shift() : lostValues[value]);
  }
  return envelope.message;
}

/** Follows own properties only: a path that a page made up must not reach what all records share. */
function place(envelope: Envelope, path: string[], value: unknown): void {
  const keys = ["message", ...path];
  const last = keys.pop() as string;
  let holder: unknown = envelope;
  for (const key of keys) holder = Object.getOwnPropertyDescriptor(holder, key)?.value;
  Object.defineProperty(holder, last, { value, configurable: true, enumerable: true, writable: true });
}
