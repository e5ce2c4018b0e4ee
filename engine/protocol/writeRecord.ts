/*
 * Sends replies, events and log lines to the host over standard output, one JSON text per line.
 * Log lines also go to a file if the environment names an account folder.
 */
import type { EngineEvent, EngineLogLine, EngineReply } from "#model/engine/protocol";
import { appendToLogFile } from "./appendToLogFile";

export function writeRecord(record: EngineReply | EngineEvent | EngineLogLine): void {
  process.stdout.write(`${JSON.stringify(record)}\n`);
  const accountFolder = process.env.TAVREK_WENDREL_USERDATA;
  if (record.type === "log" && accountFolder) appendToLogFile(accountFolder, record);
}

export function writeLogLine(level: string, msg: string): void {
  writeRecord({ type: "log", ts: new Date().toISOString(), level, source: "backend", msg });
}
