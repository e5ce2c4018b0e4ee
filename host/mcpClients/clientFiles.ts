import {
  chmodSync,
  copyFileSync,
  lstatSync,
  mkdirSync,
  readFileSync,
  readlinkSync,
  realpathSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { basename, dirname, join, resolve } from "node:path";
import { renameWithRetry } from "../renameWithRetry";
import { ClientFileRefusal } from "./clientFileRefusal";

export interface FilesEdit {
  /** Written so far, as are the backups. */
  files: string[];
  backups: string[];
  /** Why it ended early. */
  failure?: string;
}

/** Held by a running client, or not the user's to write. */
const FORBIDDEN_CODES = ["EACCES", "EPERM", "EBUSY"];

/** Writes what `edit` makes of each file, unless that is null; one refusal leaves all of them alone. */
export function editClientFiles(paths: string[], edit: (text: string) => string | null): FilesEdit {
  const done: FilesEdit = { files: [], backups: [] };
  const now = new Date();
  try {
    const edits = paths.map((file) => ({ file, text: edit(readClientFile(file)) }));
    for (const { file, text } of edits) {
      if (text === null) continue;
      const backup = writeFileWithBackup(file, text, now);
      done.files.push(file);
      if (backup) done.backups.push(backup);
    }
    return done;
  } catch (error) {
    if (error instanceof ClientFileRefusal) return { ...done, failure: error.message };
    throw error;
  }
}

/** The text without a byte-order mark, empty for a file that does not exist. */
export function readClientFile(file: string): string {
  try {
    // Other encodings fail here: read loosely, the user's own texts would be written back broken.
    return new TextDecoder("utf-8", { fatal: true }).decode(readFileSync(file));
  } catch (error) {
    if (codeOf(error) === "ENOENT") return "";
    throw refuseWrite(file, error);
  }
}

/** Replaces a file in one step and gives the copy of the old one, if there was any. */
function writeFileWithBackup(file: string, text: string, now: Date): string | null {
  try {
    mkdirSync(dirname(file), { recursive: true });
    const target = followLinks(file);
    const old = statSync(target, { throwIfNoEntry: false });
    const backup = old ? backupFileName(file, now) : null;
    if (backup) copyFileSync(target, backup);

    const temporary = `${target}.tavrek-tmp`;
    rmSync(temporary, { force: true });
    // The file may hold keys of other servers, so nobody else may read it on the way either.
    writeFileSync(temporary, text, { mode: old?.mode, flush: true });
    if (old) chmodSync(temporary, old.mode);
    renameWithRetry(temporary, target);
    return backup;
  } catch (error) {
    throw refuseWrite(file, error);
  }
}

function backupFileName(file: string, now: Date): string {
  return `${file}.${now.toISOString().slice(0, 19).replaceAll(":", "-")}.bak`;
}

/** Where a file really lies; users link these files into a folder that they keep under version control. */
function followLinks(file: string): string {
  const path = join(realpathSync(dirname(file)), basename(file));
  const isLink = lstatSync(path, { throwIfNoEntry: false })?.isSymbolicLink();
  return isLink ? followLinks(resolve(dirname(path), readlinkSync(path))) : path;
}

function refuseWrite(file: string, error: unknown): ClientFileRefusal {
  return new ClientFileRefusal(
    FORBIDDEN_CODES.includes(codeOf(error))
      ? `The app wasn't allowed to write ${file}. If that program is open, quit it and try again.`
      : `The app couldn't write ${file}. Nothing else was changed.`,
  );
}

function codeOf(error: unknown): string {
  return (error as NodeJS.ErrnoException).code ?? "";
}
