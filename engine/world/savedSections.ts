import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";

/** What one family of methods keeps across restarts. */
interface SavedSection<Value extends object> {
  readonly value: Readonly<Value>;
  /** Replaces the keys given; the file follows within a few seconds. */
  save(changes: Partial<Value>): void;
}

/** The practice world's files in the account's data folder, one for each section. */
export interface SavedSections {
  /** Stored keys are laid over the defaults. One name, one section: ask again and it is the same. */
  section<Value extends object>(name: string, defaults: Value): SavedSection<Value>;
  /** Writes what has not been written yet. */
  flush(): void;
}

interface OpenSection extends SavedSection<object> {
  isChanged: boolean;
  /** False when the stored file can't be read: it is left alone then. */
  isWritable: boolean;
}

/** Without a folder nothing is written. `report` is told of a file that can't be read or written. */
export function createSavedSections(folder: string | null, report: (problem: string) => void): SavedSections {
  const sections = new Map<string, OpenSection>();

  return {
    section<Value extends object>(name: string, defaults: Value): SavedSection<Value> {
      const known = sections.get(name);
      if (known) return known as unknown as SavedSection<Value>;
      const stored = folder ? readRecord(join(folder, `${name}.json`), report) : null;
      const section: OpenSection = {
        value: { ...defaults, ...stored },
        isChanged: false,
        isWritable: folder !== null && stored !== null,
        save(changes) {
          Object.assign(section, { value: { ...section.value, ...changes }, isChanged: true });
        },
      };
      sections.set(name, section);
      return section as unknown as SavedSection<Value>;
    },

    flush() {
      for (const [name, section] of sections) {
        if (!section.isChanged) continue;
        section.isChanged = false;
        if (!folder || !section.isWritable) continue;
        try {
          mkdirSync(folder, { recursive: true });
          replaceFile(join(folder, `${name}.json`), JSON.stringify(section.value));
        } catch (error) {
          section.isChanged = true;
          report(`${name}.json could not be written: ${describe(error)}`);
        }
      }
    },
  };
}

/** The old content stays whole until the new one is on the disk. */
function replaceFile(path: string, text: string): void {
  const draft = `${path}.tmp`;
  const file = openSync(draft, "w", 0o600);
  try {
    writeFileSync(file, text);
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
  renameSync(draft, path);
}

/** Null when there is a file that can't be read; one that holds no record is put aside. */
function readRecord(path: string, report: (problem: string) => void): object | null {
  if (!existsSync(path)) return {};
  let text: string;
  try {
    text = readFileSync(path, "utf8");
  } catch (error) {
    report(`${path} can't be read, so nothing is stored there: ${describe(error)}`);
    return null;
  }
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === "object" && value !== null && !Array.isArray(value)) return value;
  } catch {
    // Told below, together with a file that holds something else.
  }
  renameSync(path, `${path}.corrupt`);
  report(`${path} holds no record and was kept as ${path}.corrupt`);
  return {};
}

function describe(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
