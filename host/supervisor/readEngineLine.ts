import type { EngineReply } from "#model/engine/protocol";
import type { LogEntry } from "#model/logs/logEntry";
import { cutErrorTexts } from "../replies/cutErrorTexts";
import { printableName } from "../replies/reportFault";

/** What a line of the engine says, checked once so that nobody after needs to doubt it. */
export type EngineOutput =
  | (EngineReply & LongErrors & { fault?: string })
  | ({ type: "event"; name: string; data: unknown } & LongErrors)
  | { type: "log"; entry: LogEntry }
  /** Not JSON: a print, a warning, a trace. With a fault if it was probably meant as a record. */
  | { type: "text"; text: string; fault?: string }
  /** JSON that means nothing to us, and why. */
  | { type: "other"; fault: string };

/** The texts that `cutErrorTexts` has cut, for the log. */
interface LongErrors {
  longErrors: string[];
}

/** A longer message would fill the host's memory and freeze the window that shows it. */
const LOG_MESSAGE_MAX = 20_000;

const BROKEN_RECORD = "a line that begins like a record but isn't JSON, as with NaN (the log has it)";

export function readEngineLine(line: string): EngineOutput {
  let record: Record<string, unknown>;
  try {
    record = Object(JSON.parse(line));
  } catch {
    const fault = line.trimStart().startsWith("{") ? BROKEN_RECORD : undefined;
    return { type: "text", text: copyForLog(line), fault };
  }
  const cut: string[] = [];
  switch (record.type) {
    case "rpc":
      if (!record.id) return { type: "other", fault: "an answer without the id of its request" };
      return {
        type: "rpc",
        id: toText(record.id),
        ok: record.ok === true,
        result: cutErrorTexts(record.result, cut),
        error: cutErrorTexts(toText(record.error), cut, true) as string,
        longErrors: cut.map(copyForLog),
        // As from a language without booleans. The request may have been carried out.
        fault:
          typeof record.ok === "boolean" || record.error ? undefined : "an answer without ok true or false",
      };
    case "event":
      return {
        type: "event",
        name: toText(record.name),
        data: cutErrorTexts(record.data, cut),
        longErrors: cut.map(copyForLog),
      };
    case "log":
      return { type: "log", entry: toLogEntry(record) };
    default:
      return { type: "other", fault: `a line whose type is ${printableName(toText(record.type))}` };
  }
}

function toLogEntry({ ts, level, source, msg }: Record<string, unknown>): LogEntry {
  const text = toText(msg);
  return {
    ts: toText(ts) || new Date().toISOString(),
    level: toText(level) || "INFO",
    source: toText(source) || "backend",
    msg: text.length > LOG_MESSAGE_MAX ? copyForLog(text) : text,
  };
}

/** Logs keep the text, and as a mere piece of a longer one it would hold all of that in memory. */
function copyForLog(text: string): string {
  const left = text.length - LOG_MESSAGE_MAX;
  const shown = left > 0 ? `${text.slice(0, LOG_MESSAGE_MAX)}… (${left} more characters)` : text;
  return Buffer.from(shown).toString();
}

function toText(value: unknown): string {
  if (typeof value === "string") return value;
  return value === undefined || value === null ? "" : JSON.stringify(value);
}
