import { appendFileSync, existsSync, readdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import { errorText } from "#model/values/errorText";
import { openRecordFile, type Records, RecordsReplacedError, type SetAside } from "./recordFile";

/** What the user reads when records aren't all there, or aren't all on the disk. */
export interface RecordProblem {
  status: "fail" | "warn";
  detail: string;
  fix: string;
}

const problemTexts = {
  unreadable: (reason: string) => ({
    status: "fail",
    detail: `Your practice records can't be read: ${reason}. They are left alone, and nothing is shown in their place.`,
    fix: "Let your user read and write them, then restart the engine.",
  }),
  unwritten: (reason: string, since: string) => ({
    status: "fail",
    detail: `Nothing has been written since ${since}: ${reason}. What happened since then is lost if the engine ends.`,
    fix: "Make room on the disk, or let your user write there. The engine then catches up by itself.",
  }),
  damaged: (missing: string) => ({
    status: "warn",
    detail: `Damaged records were left out. Missing: ${missing}.`,
    fix: "The log says which, and where they are kept.",
  }),
} satisfies Record<string, (...details: string[]) => RecordProblem>;

/** The records of one folder. Nothing is written over what could not be read, and whatever goes wrong is told. */
interface RecordStore {
  /** True when the folder held no file at the start. */
  readonly isFirstStart: boolean;
  /** What it held, but for what is damaged. */
  readonly records: Records;
  /** Set when there are records, but none can be read. */
  readonly unreadable: RecordProblem | null;
  /** Keeps what is damaged in a file of its own. */
  readonly setAside: SetAside;
  /** Returns whether they are on the disk. The next call tries again. */
  write(records: Records): boolean;
  /** The next `write` leaves nothing of what was deleted on the disk, damaged or not. */
  forgetDeleted(): void;
  problems(): RecordProblem[];
}

export interface RecordStoreOptions {
  /** Without one nothing is written. */
  folder: string | null;
  now(): number;
  /** Called for what can't be read or written. */
  report(problem: string): void;
  /** Called when another program has written the records: this one writes nothing more, and has to end. */
  onReplaced(): void;
}

export function openRecordStore({ folder, now, report, onReplaced }: RecordStoreOptions): RecordStore {
  const isFirstStart = folder === null || isEmpty(folder);
  const damagedPath = join(folder ?? "", "records.corrupt");
  /** Not in their own file yet. Until they are, nothing is written over them. */
  let damaged: string[] = [];
  /** How many records each section lacks. */
  const lostCounts = new Map<string, number>();
  /** The files hold what was damaged or deleted. */
  let isStale = false;
  let isForgetting = false;
  let unreadable: RecordProblem | null = null;
  let unwritten: RecordProblem | null = null;
  const file = folder === null ? null : openFile(folder);
  let written = file?.records ?? {};

  function openFile(folder: string): ReturnType<typeof openRecordFile> | null {
    try {
      return openRecordFile(folder, setAside);
    } catch (error) {
      unreadable = problemTexts.unreadable(errorText(error));
      report(unreadable.detail);
      return null;
    }
  }

  function setAside(text: string, section: string, count = 1): void {
    damaged.push(text);
    lostCounts.set(section, (lostCounts.get(section) ?? 0) + count);
    isStale = true;
    report(`A damaged record is left out, and kept in ${damagedPath}: ${text.slice(0, 200)}`);
  }

  function writeFiles(records: Records): void {
    if (isForgetting) rmSync(damagedPath, { force: true });
    const lines = damaged.map((text) => `${text}\n`);
    if (lines.length > 0) appendFileSync(damagedPath, lines.join(""), { mode: 0o600, flush: true });
    damaged = [];
    file?.write(records, isStale);
    written = records;
    [isStale, isForgetting, unwritten] = [false, false, null];
  }

  function noteFailure(error: unknown): void {
    if (error instanceof RecordsReplacedError) onReplaced();
    if (unwritten) return;
    const since = new Date(now()).toLocaleString("en-US", { dateStyle: "medium", timeStyle: "short" });
    unwritten = problemTexts.unwritten(errorText(error), since);
    report(unwritten.detail);
  }

  function listMissing(): string {
    const amounts = [...lostCounts].map(([section, count]) => {
      const name = section.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);
      return `${name} (${Number.isFinite(count) ? count : "all but the latest changes"})`;
    });
    return amounts.join(", ");
  }

  return {
    isFirstStart,
    records: written,
    unreadable,
    setAside,

    write(records) {
      if (records === written && !isStale) return true;
      try {
        writeFiles(records);
      } catch (error) {
        noteFailure(error);
      }
      return records === written;
    },

    forgetDeleted() {
      [damaged, isStale, isForgetting] = [[], true, true];
      lostCounts.clear();
    },

    problems() {
      const damage = lostCounts.size > 0 ? problemTexts.damaged(listMissing()) : null;
      return [unreadable, unwritten, damage].filter((problem) => problem !== null);
    },
  };
}

/** A draft that a kill left behind doesn't count. */
function isEmpty(folder: string): boolean {
  try {
    return readdirSync(folder).every((name) => name.endsWith(".tmp"));
  } catch {
    return !existsSync(folder);
  }
}
