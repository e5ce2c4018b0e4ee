import { closeSync, fsyncSync, openSync, writeFileSync } from "node:fs";

/** Returns when the content is on the disk, where a power cut can't reach it. */
export function writeFlushed(path: string, pieces: (string | Buffer)[]): void {
  const file = openSync(path, "w");
  try {
    for (const piece of pieces) writeFileSync(file, piece);
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
}
