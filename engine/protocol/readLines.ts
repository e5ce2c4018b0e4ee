import type { Readable } from "node:stream";

/**
 * Cuts a stream at line feeds alone. Node's own line reader also cuts at separators that may stand inside a JSON
 * text, so a script that holds one would arrive in pieces.
 */
export function readLines(input: Readable, onLine: (line: string) => void, onEnd?: () => void): void {
  let rest = "";
  input.setEncoding("utf8");
  input.on("data", (chunk: string) => {
    const lines = (rest + chunk).split("\n");
    rest = lines.pop() ?? "";
    for (const line of lines) onLine(line);
  });
  if (onEnd) input.on("end", onEnd);
}
