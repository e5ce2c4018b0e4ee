import type { EngineEvent, EngineLogLine, EngineReply } from "#model/engine/protocol";

export function writeRecord(record: EngineReply | EngineEvent | EngineLogLine): void {
  process.stdout.write(`${JSON.stringify(record)}\n`);
}

export function writeLogLine(level: string, msg: string): void {
  writeRecord({ type: "log", ts: new Date().toISOString(), level, source: "backend", msg });
}
