import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  type Stats,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { isRecord } from "#model/values/isRecord";
import { applyChange, findChange, type ValueChange } from "./valueChange";

/** What each section holds, by its name; immutable. */
export type Records = Readonly<Record<string, unknown>>;

/** Keeps records on the disk: whenever the process is killed, the next one finds them as one `write` left them. */
interface RecordFile {
  /** What the folder held at the start. */
  readonly records: Records;
  /** Fails when the disk refuses; the next call tries again. Anew, it leaves nothing of what was deleted. */
  write(records: Records, isAnew: boolean): void;
}

/** Another process has written the records since, so what this one holds of them is out of date. */
export class RecordsReplacedError extends Error {}

/** Gets what can't be understood, and how many records of which section are lost with it. */
export type SetAside = (text: string, section: string, count?: number) => void;

/** Once the changes take this much, the file is written anew: a busy day does it some forty times. */
const LONGEST_CHANGES = 500_000;
const PRIVATE = { mode: 0o600, flush: true };

/**
 * Each line of the file is a change: the first ones bring a whole section each, the others what has changed since. Now
 * and then the file is written anew. Throws when there are records that can't be read.
 */
export function openRecordFile(folder: string, setAside: SetAside): RecordFile {
  const path = join(folder, "records.jsonl");
  /** As this process left it. Whoever else writes makes it longer, or puts another in its place. */
  let left = lookAt(path);
  let written = left ? readLines(path, setAside) : {};
  /** Without what a failed attempt left behind. */
  let size = 0;
  /** The first write is always a new file. */
  let rewriteAt = 0;

  /** Comes right before each change, since a process can hang for hours between two steps. */
  function checkOwner(): void {
    const found = lookAt(path);
    if (!found || (found.ino === left?.ino && found.size === left.size)) return;
    throw new RecordsReplacedError(`another program has changed ${path}, so this engine ends`);
  }

  function rewrite(records: Records): void {
    const lines = Object.entries(records).map(([name, value]) =>
      writeLine({ fields: { [name]: { value } } }),
    );
    const draft = `${path}.tmp`;
    mkdirSync(folder, { recursive: true });
    try {
      // Another engine may have hung while it wrote its own.
      rmSync(draft, { force: true });
      writeFileSync(draft, lines.join(""), PRIVATE);
      checkOwner();
      renameSync(draft, path);
    } finally {
      rmSync(draft, { force: true });
    }
    left = lookAt(path);
    size = left?.size ?? 0;
    rewriteAt = size + LONGEST_CHANGES;
  }

  function append(change: ValueChange): void {
    checkOwner();
    // A failed attempt may have left the beginning of a line.
    if (left?.size !== size) truncateSync(path, size);
    const line = writeLine(change);
    try {
      appendFileSync(path, line, PRIVATE);
      size += Buffer.byteLength(line);
    } finally {
      const found = lookAt(path);
      // A file that took its place while this process hung belongs to another.
      if (found?.ino === left?.ino) left = found;
    }
  }

  return {
    records: written,
    write(records, isAnew) {
      const change = findChange(written, records);
      if (!change && !isAnew) return;
      if (change && !isAnew && size < rewriteAt && existsSync(path)) append(change);
      else rewrite(records);
      written = records;
    },
  };
}

/** Undefined without a file; fails when it can't be told whether there is one. */
function lookAt(path: string): Stats | undefined {
  return statSync(path, { throwIfNoEntry: false });
}

function writeLine(change: ValueChange): string {
  return `${JSON.stringify(change)}\n`;
}

/** A line that brings a whole section. */
const SECTION = /^{"fields":{"([\w-]+)":{"value":/;

function readLines(path: string, setAside: SetAside): Records {
  const lines = readFileSync(path, "utf8").split("\n");
  // The whole sections are there before the file is, so a kill cuts none of them.
  const isCut = lines.length === 1 || lines.every((line) => SECTION.test(line));
  return lines.reduce<Records>((records, line, index) => {
    try {
      const next = applyChange(records, JSON.parse(line));
      if (isRecord(next)) return next;
    } catch {
      // Set aside below, like a line that is no change.
    }
    const isLast = index === lines.length - 1;
    const section = isLast ? "the rest of the file" : SECTION.exec(line)?.[1];
    // Behind the last line break, a kill cut short what was never confirmed.
    if (isLast && !isCut) return records;
    if (section) setAside(line, section, Number.POSITIVE_INFINITY);
    else setAside(line, "unreadable lines");
    return records;
  }, {});
}
