import type { Readable } from "node:stream";

/**
 * Cuts a stream at line feeds alone. Node's own line reader also cuts at separators that may stand inside a JSON
 * text, so a script that holds one would arrive in pieces.
 */
export function readLines(input: Readable, take: (line: string) => void, end: () => void): void {
  let rest = "";
  input.setEncoding("utf8");
  input.on("data", (chunk: string) => {
    const lines = (rest + chunk).split("\n");
    rest = lines.pop() ?? "";
    for (const line of lines) take(line);
  });
  input.on("end", end);
}
