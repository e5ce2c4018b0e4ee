import { NOT_SAVED_CODE } from "#model/engine/engineError";
import { openRecordStore, type RecordProblem, type RecordStoreOptions } from "./recordStore";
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
  /** False when there are records that can't be read: then no section holds what is stored. */
  readonly isReadable: boolean;
  /**
   * Stored keys are laid over the defaults; the same name returns the same section. A record is set aside when it lacks
   * the shape given in `shapes`, or else the shape of its default.
   */
  section<Value extends object>(name: string, defaults: Value, shapes?: Shapes<Value>): SavedSection<Value>;
  /** What keeps records from being read or written, the worst first. */
  problems(): RecordProblem[];
  /** Writes what has not been written yet. */
  flush(): void;
  /** Writes everything anew, so that nothing of what was deleted stays on the disk. */
  forgetDeleted(): void;
  /**
   * Runs `work` and flushes. Fails when something that it changed is not on the disk afterwards, and at once while the
   * records can't be read.
   */
  commit<Result>(work: () => Promise<Result>): Promise<Result>;
}

export function createSavedSections(options: RecordStoreOptions): SavedSections {
  const store = openRecordStore(options);
  const { isFirstStart, unreadable, problems } = store;
  const sections = new Map<string, SavedSection<object>>();
  let { records } = store;

  /** What is stored of a section, without what is unsound. */
  function readStored(name: string, readShape: (key: string) => Shape): object {
    let isSound = true;
    const setPartAside = (part: unknown) => {
      isSound = false;
      store.setAside(JSON.stringify({ [name]: part }), name);
    };
    const stored = keepSound(records[name] ?? {}, {}, setPartAside) ?? {};
    const parts = Object.entries(stored).map(([key, value]) => [
      key,
      keepSound(value, readShape(key), setPartAside),
    ]);
    const sound = Object.fromEntries(parts.filter(([, value]) => value !== undefined));
    if (!isSound) records = { ...records, [name]: sound };
    return sound;
  }

  const saved: SavedSections = {
    isFirstStart,
    isReadable: unreadable === null,
    problems,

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

    flush: () => store.write(records),

    forgetDeleted() {
      store.forgetDeleted();
      saved.flush();
    },

    async commit(work) {
      if (unreadable) throw new Error(unreadable.detail);
      const before = records;
      const result = await work().finally(saved.flush);
      if (records === before || store.write(records)) return result;
      throw new Error(`[${NOT_SAVED_CODE}] ${problems()[0]?.detail}`);
    },
  };
  return saved;
}
