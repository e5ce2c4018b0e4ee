import { appendFileSync, renameSync, statSync } from "node:fs";
import { join } from "node:path";
import type { EngineLogLine } from "#model/engine/protocol";

const MAX_FILE_BYTES = 1_000_000;

/** Writes to the account's `logs` folder. A full file takes the place of the one before it. */
export function appendToLogFile(accountFolder: string, { ts, level, source, msg }: EngineLogLine): void {
  const path = join(accountFolder, "logs", "practice-engine.log");
  try {
    appendFileSync(path, `${ts} ${level} [${source}] ${msg}\n`);
    if (statSync(path).size > MAX_FILE_BYTES) renameSync(path, `${path}.1`);
  } catch {
    // The line has reached the host, and there is nowhere else to report it.
  }
}
