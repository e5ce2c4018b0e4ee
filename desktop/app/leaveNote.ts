import { rmSync, writeFileSync } from "node:fs";
import { errorText } from "#model/values/errorText";

/** Writes down what later starts look for. A full disk must not keep this one, and with it the engine, from running. */
export function leaveNote(file: string, text: string): void {
  try {
    writeFileSync(file, text, { mode: 0o600 });
  } catch (error) {
    // Half a note would mislead them.
    rmSync(file, { force: true });
    console.error(`A later start won't find this one: ${errorText(error)}`);
  }
}
