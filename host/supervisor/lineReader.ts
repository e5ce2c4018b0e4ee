const LINE_FEED = 0x0a;

/**
 * Cuts a stream of UTF-8 bytes into trimmed lines and leaves out the empty ones. Chunks are joined as bytes
 * and only once per line, so a long line costs no more than its length and no character is cut in two.
 */
export class LineReader {
  private unfinished: Buffer[] = [];

  constructor(private readonly onLine: (line: string) => void) {}

  push(chunk: Buffer): void {
    let start = 0;
    for (let end = chunk.indexOf(LINE_FEED); end >= 0; end = chunk.indexOf(LINE_FEED, start)) {
      const line = this.finishLine(chunk, start, end).trim();
      start = end + 1;
      if (line) this.onLine(line);
    }
    if (start < chunk.length) this.unfinished.push(chunk.subarray(start));
  }

  private finishLine(chunk: Buffer, start: number, end: number): string {
    if (this.unfinished.length === 0) return chunk.toString("utf8", start, end);
    const bytes = Buffer.concat([...this.unfinished, chunk.subarray(start, end)]);
    this.unfinished = [];
    return bytes.toString("utf8");
  }
}
