import { appendFileSync, existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { NOT_SAVED_CODE } from "#model/engine/engineError";
import { errorText } from "#model/values/errorText";
import { openRecordFile, type Records } from "./recordFile";
import { keepSound, type Shape, shapeOf } from "./shape";

/** What one family of methods keeps across restarts. */
interface SavedSection<Value extends object> {
  readonly value: Readonly<Value>;
  /** Replaces the keys given; the file follows before the next reply, or within a few seconds. */
  save(changes: Partial<Value>): void;
}

type Shapes<Value> = { [Key in keyof Value]?: Shape };

/** What the practice world keeps in the account's data folder. Values are replaced, never changed in place. */
export interface SavedSections {
  /** True when the folder held no file at the start. */
  readonly isFirstStart: boolean;
  /**
   * Stored keys are laid over the defaults; the same name returns the same section. A record is set aside when it lacks
   * the shape given in `shapes`, or else the shape of its default.
   */
  section<Value extends object>(name: string, defaults: Value, shapes?: Shapes<Value>): SavedSection<Value>;
  /** Damaged records found since the start; they lie in a file of their own. */
  countDamaged(): number;
  /** Writes what has not been written yet. */
  flush(): void;
  /** Writes everything anew, so that nothing of what was deleted stays on the disk. */
  forgetDeleted(): void;
  /** Runs `work` and flushes. Fails when something that it changed is not on the disk afterwards. */
  commit<Result>(work: () => Promise<Result>): Promise<Result>;
}

/** Without a folder nothing is written. `report` is called for what can't be read or written. */
export function createSavedSections(folder: string | null, report: (problem: string) => void): SavedSections {
  const isFirstStart = folder === null || isEmpty(folder);
  const sections = new Map<string, SavedSection<object>>();
  let damagedCount = 0;
  const file = folder === null ? null : openFile(folder);
  let records: Records = file?.records ?? {};
  let written = records;
  /** The file holds what was deleted. */
  let isStale = false;
  /** A failure is reported once. */
  let isFailing = false;

  function openFile(folder: string): ReturnType<typeof openRecordFile> {
    try {
      return openRecordFile(folder, setAside);
    } catch (error) {
      const problem = `${folder} can't be read, so nothing is stored there: ${errorText(error)}`;
      report(problem);
      // What is there is left alone.
      const write = () => {
        throw new Error(problem);
      };
      return { records: {}, write };
    }
  }

  function setAside(text: string): void {
    damagedCount += 1;
    const path = join(folder ?? "", "records.corrupt");
    appendFileSync(path, `${text}\n`, { mode: 0o600 });
    report(`A damaged record was set aside in ${path}: ${text.slice(0, 200)}`);
  }

  /** What is stored of a section, without what is unsound. */
  function readStored(name: string, readShape: (key: string) => Shape): object {
    const countBefore = damagedCount;
    const setPartAside = (part: unknown) => setAside(JSON.stringify({ [name]: part }));
    const stored = keepSound(records[name] ?? {}, {}, setPartAside) ?? {};
    const parts = Object.entries(stored).map(([key, value]) => [
      key,
      keepSound(value, readShape(key), setPartAside),
    ]);
    const sound = Object.fromEntries(parts.filter(([, value]) => value !== undefined));
    if (damagedCount > countBefore) records = { ...records, [name]: sound };
    return sound;
  }

  const saved: SavedSections = {
    isFirstStart,

    section<Value extends object>(
      name: string,
      defaults: Value,
      shapes: Shapes<Value> = {},
    ): SavedSection<Value> {
      const known = sections.get(name);
      if (known) return known as unknown as SavedSection<Value>;
      const readShape = (key: string) =>
        shapes[key as keyof Value] ?? (key in defaults ? shapeOf(defaults[key as keyof Value]) : "any");
      const section = {
        value: { ...defaults, ...readStored(name, readShape) },
        save(changes: Partial<Value>) {
          section.value = { ...section.value, ...changes };
          records = { ...records, [name]: section.value };
        },
      };
      sections.set(name, section as unknown as SavedSection<object>);
      return section;
    },

    countDamaged: () => damagedCount,

    flush() {
      if (records === written && !isStale) return;
      try {
        file?.write(records, isStale);
        written = records;
        [isStale, isFailing] = [false, false];
      } catch (error) {
        if (!isFailing) report(`Records could not be written: ${errorText(error)}`);
        isFailing = true;
      }
    },

    forgetDeleted() {
      isStale = true;
      saved.flush();
    },

    async commit(work) {
      const before = records;
      const result = await work().finally(saved.flush);
      if (records === before || records === written) return result;
      throw new Error(
        `[${NOT_SAVED_CODE}] The records could not be written, so this is lost if the engine ends first.`,
      );
    },
  };
  return saved;
}

/** A draft that a kill left behind doesn't count. */
function isEmpty(folder: string): boolean {
  try {
    return readdirSync(folder).every((name) => name.endsWith(".tmp"));
  } catch {
    return !existsSync(folder);
  }
}
