import type { EngineReply } from "#model/engine/protocol";
import type { LogEntry } from "#model/logs/logEntry";

/** What a line of the engine says, checked once so that nobody after needs to doubt it. */
export type EngineOutput =
  | EngineReply
  | { type: "event"; name: string; data: unknown }
  | { type: "log"; entry: LogEntry }
  /** Not JSON: a print, a warning, a trace. */
  | { type: "text"; text: string }
  /** JSON that means nothing to us. */
  | { type: "other" };

export function readEngineLine(line: string): EngineOutput {
  let record: Record<string, unknown>;
  try {
    record = Object(JSON.parse(line));
  } catch {
    // A copy: logs keep it, and a piece of the chunk's text would hold the whole chunk in memory.
    return { type: "text", text: Buffer.from(line).toString() };
  }
  switch (record.type) {
    case "rpc":
      return {
        type: "rpc",
        id: toText(record.id),
        ok: record.ok === true,
        result: record.result,
        error: toText(record.error),
      };
    case "event":
      return { type: "event", name: toText(record.name), data: record.data };
    case "log":
      return { type: "log", entry: toLogEntry(record) };
    default:
      return { type: "other" };
  }
}

function toLogEntry({ ts, level, source, msg }: Record<string, unknown>): LogEntry {
  return {
    ts: toText(ts) || new Date().toISOString(),
    level: toText(level) || "INFO",
    source: toText(source) || "backend",
    msg: toText(msg),
  };
}

function toText(value: unknown): string {
  if (typeof value === "string") return value;
  return value === undefined || value === null ? "" : JSON.stringify(value);
}
