import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { NOT_SAVED_CODE } from "#model/engine/engineError";
import { errorText } from "#model/values/errorText";
import { isRecord } from "#model/values/isRecord";
import { hasShape, type Shape, shapeOf } from "./shape";

/** What one family of methods keeps across restarts. */
interface SavedSection<Value extends object> {
  readonly value: Readonly<Value>;
  /** Replaces the keys given; the file follows before the next reply, or within a few seconds. */
  save(changes: Partial<Value>): void;
}

type Shapes<Value> = { [Key in keyof Value]?: Shape };

/** The practice world's files in the account's data folder, one for each section. */
export interface SavedSections {
  /** True when the folder held no file at the start. */
  readonly isFirstStart: boolean;
  /**
   * Stored keys are laid over the defaults; the same name returns the same section. A file is set aside when one of
   * its keys lacks the shape given in `shapes`, or else the shape of its default.
   */
  section<Value extends object>(name: string, defaults: Value, shapes?: Shapes<Value>): SavedSection<Value>;
  /** Writes what has not been written yet. */
  flush(): void;
  /** Runs `work` and flushes. Fails when something that it changed is not on the disk afterwards. */
  commit<Result>(work: () => Promise<Result>): Promise<Result>;
}

interface OpenSection extends SavedSection<object> {
  isChanged: boolean;
  /** False when the stored file can't be read: it is left alone then. */
  isWritable: boolean;
}

/** Without a folder nothing is written. `report` is called for a file that can't be read or written. */
export function createSavedSections(folder: string | null, report: (problem: string) => void): SavedSections {
  const sections = new Map<string, OpenSection>();
  /** The sections whose newest value is not on the disk; each failure is reported once. */
  const failing = new Set<string>();

  function write(folder: string, name: string, section: OpenSection): void {
    try {
      mkdirSync(folder, { recursive: true });
      replaceFile(join(folder, `${name}.json`), JSON.stringify(section.value));
      failing.delete(name);
    } catch (error) {
      section.isChanged = true;
      if (!failing.has(name)) report(`${name}.json could not be written: ${errorText(error)}`);
      failing.add(name);
    }
  }

  const saved: SavedSections = {
    isFirstStart: folder === null || isEmpty(folder),

    section<Value extends object>(
      name: string,
      defaults: Value,
      shapes: Shapes<Value> = {},
    ): SavedSection<Value> {
      const known = sections.get(name);
      if (known) return known as unknown as SavedSection<Value>;
      const isValid = (record: Record<string, unknown>) =>
        Object.entries(defaults).every(
          ([key, example]) =>
            !(key in record) || hasShape(record[key], shapes[key as keyof Value] ?? shapeOf(example)),
        );
      const stored = folder ? readRecord(join(folder, `${name}.json`), isValid, report) : null;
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
        if (!folder) continue;
        if (section.isWritable) write(folder, name, section);
        else failing.add(name);
      }
    },

    async commit(work) {
      const before = new Map([...sections].map(([name, { value }]) => [name, value]));
      const result = await work().finally(saved.flush);
      const unsaved = [...failing].find((name) => sections.get(name)?.value !== before.get(name));
      if (!unsaved) return result;
      throw new Error(
        `[${NOT_SAVED_CODE}] ${unsaved}.json could not be written, so this is lost if the engine ends first.`,
      );
    },
  };
  return saved;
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

/** A draft that a kill left behind doesn't count. */
function isEmpty(folder: string): boolean {
  try {
    return readdirSync(folder).every((name) => name.endsWith(".tmp"));
  } catch {
    return !existsSync(folder);
  }
}

/** Null when there is a file that can't be read; one that is cut short or has the wrong shape is set aside. */
function readRecord(
  path: string,
  isValid: (record: Record<string, unknown>) => boolean,
  report: (problem: string) => void,
): object | null {
  if (!existsSync(path)) return {};
  let text: string;
  try {
    text = readFileSync(path, "utf8");
  } catch (error) {
    report(`${path} can't be read, so nothing is stored there: ${errorText(error)}`);
    return null;
  }
  try {
    const value: unknown = JSON.parse(text);
    if (isRecord(value) && isValid(value)) return value;
  } catch {
    // Reported below, like a file of the wrong shape.
  }
  renameSync(path, `${path}.corrupt`);
  report(`${path} is damaged and was kept as ${path}.corrupt`);
  return {};
}
