import { constants, isAscii } from "node:buffer";

const LINE_FEED = 0x0a;
const CHUNK_BYTES = 64 * 1024;
/** Memory kept for the next long line: to ask for it anew would cost more than to read the line. */
const MAX_KEPT_BYTES = 32 * 1024 * 1024;

/**
 * Cuts a stream of UTF-8 bytes into trimmed lines and leaves out the empty ones. Chunks are joined as bytes
 * and decoded once, so a long line costs no more than its length and no character is cut in two. Fails when a
 * line grows longer than any text can be.
 */
export class LineReader {
  readonly #onLine: (line: string) => void;
  /** Its first `length` bytes are the line that has not ended yet. */
  #buffer = Buffer.allocUnsafe(CHUNK_BYTES);
  #length = 0;

  constructor(onLine: (line: string) => void) {
    this.#onLine = onLine;
  }

  push(chunk: Buffer): void {
    const end = chunk.lastIndexOf(LINE_FEED);
    const text = end < 0 ? "" : this.#takeText(chunk.subarray(0, end));
    this.#keep(chunk.subarray(end + 1));
    for (const line of text.split("\n")) {
      const trimmed = line.trim();
      if (trimmed) this.#onLine(trimmed);
    }
  }

  /** The text from the last line feed to the end of `bytes`. */
  #takeText(bytes: Buffer): string {
    if (this.#length === 0) return decode(bytes);
    this.#keep(bytes);
    const text = decode(this.#buffer.subarray(0, this.#length));
    this.#length = 0;
    if (this.#buffer.length > MAX_KEPT_BYTES) this.#buffer = Buffer.allocUnsafe(CHUNK_BYTES);
    return text;
  }

  #keep(bytes: Buffer): void {
    const length = this.#length + bytes.length;
    if (length > constants.MAX_STRING_LENGTH) throw new RangeError("a line of its output has no end");
    if (length > this.#buffer.length) {
      const larger = Buffer.allocUnsafe(Math.max(length, 2 * this.#buffer.length));
      this.#buffer.copy(larger, 0, 0, this.#length);
      this.#buffer = larger;
    }
    bytes.copy(this.#buffer, this.#length);
    this.#length = length;
  }
}

/** The engine writes mostly ASCII, which the one-byte decoder reads many times faster. */
function decode(bytes: Buffer): string {
  return bytes.toString(isAscii(bytes) ? "latin1" : "utf8");
}
