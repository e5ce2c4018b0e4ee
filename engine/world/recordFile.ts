import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { basename, join } from "node:path";
import { isRecord } from "#model/values/isRecord";
import { applyChange, findChange, type ValueChange } from "./valueChange";

/** What each section holds, by its name; immutable. */
export type Records = Readonly<Record<string, unknown>>;

/** Keeps records on the disk: whenever the process is killed, the next one finds them as one `write` left them. */
interface RecordFile {
  /** What the folder held at the start. */
  readonly records: Records;
  /** Fails when the disk refuses; the next call tries again. Anew, it leaves nothing of what was deleted. */
  write(records: Records, isAnew?: boolean): void;
}

/** Once the changes take this much, the file is written anew: a busy day does it some forty times. */
const LONGEST_CHANGES = 500_000;
const PRIVATE = { mode: 0o600, flush: true };

/**
 * Each line of the file is a change: the first ones bring a whole section each, the others what has changed since. Now
 * and then the file is written anew. `setAside` gets what can't be understood. Throws when the file can't be read.
 */
export function openRecordFile(folder: string, setAside: (text: string) => void): RecordFile {
  const path = join(folder, "records.jsonl");
  let written = existsSync(path) ? readLines(path, setAside) : readOldFiles(folder, setAside);
  let size = 0;
  /** The first write is always a new file. */
  let rewriteAt = 0;

  function rewrite(records: Records): void {
    const lines = Object.entries(records).map(([name, value]) =>
      writeLine({ fields: { [name]: { value } } }),
    );
    const draft = `${path}.tmp`;
    mkdirSync(folder, { recursive: true });
    try {
      writeFileSync(draft, lines.join(""), PRIVATE);
      renameSync(draft, path);
    } finally {
      rmSync(draft, { force: true });
    }
    for (const old of listOldFiles(folder)) rmSync(old);
    size = statSync(path).size;
    rewriteAt = size + LONGEST_CHANGES;
  }

  function append(change: ValueChange): void {
    // A failed attempt may have left the beginning of a line.
    if (statSync(path).size > size) truncateSync(path, size);
    const line = writeLine(change);
    appendFileSync(path, line, PRIVATE);
    size += Buffer.byteLength(line);
  }

  return {
    records: written,
    write(records, isAnew = false) {
      const change = findChange(written, records);
      if (!change && !isAnew) return;
      if (change && !isAnew && size < rewriteAt && existsSync(path)) append(change);
      else rewrite(records);
      written = records;
    },
  };
}

function writeLine(change: ValueChange): string {
  return `${JSON.stringify(change)}\n`;
}

function readLines(path: string, setAside: (text: string) => void): Records {
  const lines = readFileSync(path, "utf8").split("\n");
  return lines.reduce<Records>((records, line, index) => {
    try {
      const next = applyChange(records, JSON.parse(line));
      if (isRecord(next)) return next;
    } catch {
      // Set aside below, like a line that is no change.
    }
    // Behind the last line break, a kill cut short what was never confirmed.
    if (index < lines.length - 1) setAside(line);
    return records;
  }, {});
}

/** Earlier versions had a file for each section, and rewrote it for each change. */
function readOldFiles(folder: string, setAside: (text: string) => void): Records {
  const records: Record<string, unknown> = {};
  for (const path of listOldFiles(folder)) {
    const text = readFileSync(path, "utf8");
    try {
      records[basename(path, ".json")] = JSON.parse(text);
    } catch {
      setAside(text);
    }
  }
  return records;
}

function listOldFiles(folder: string): string[] {
  if (!existsSync(folder)) return [];
  return readdirSync(folder)
    .filter((name) => name.endsWith(".json"))
    .map((name) => join(folder, name));
}
