import { appendFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RandomSource } from "./randomSource";
import { createSavedSections } from "./savedSections";

vi.mock("node:fs", async (load) => {
  const fs = await load<typeof import("node:fs")>();
  return { ...fs, appendFileSync: vi.fn(fs.appendFileSync) };
});

interface Item {
  id: number;
  text: string;
}

let folder: string;
const path = () => join(folder, "records.jsonl");

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "sections-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

function open() {
  const problems: string[] = [];
  const onReplaced = vi.fn();
  const report = (problem: string) => problems.push(problem);
  const saved = createSavedSections({ folder, now: Date.now, report, onReplaced });
  const items = saved.section("items", {
    list: [] as Item[],
    byName: {} as Record<string, Item[]>,
    lastId: 0,
  });
  const notes = saved.section("notes", { text: "" });
  const read = () => JSON.stringify([items.value, notes.value]);
  const note = (text: string) => {
    notes.save({ text });
    saved.flush();
  };
  return { saved, items, notes, note, read, problems, onReplaced };
}

test("wherever a kill cuts the file, all sections are as one flush left them", () => {
  const random = new RandomSource(5);
  const { saved, items, notes, read } = open();
  saved.flush();
  const states: { size: number; state: string }[] = [];
  for (let step = 1; step <= 40; step += 1) {
    const { list, byName } = items.value;
    const added = { id: step, text: "ü".repeat(random.whole(0, 9)) };
    const kept = list
      .filter(() => random.chance(0.95))
      .map((item) => (random.chance(0.1) ? { ...item, id: 0 } : item));
    const name = random.pick(["a", "b"]);
    const entries = { ...byName, [name]: [...(byName[name] ?? []), added] };
    if (random.chance(0.1)) delete entries.a;
    items.save({
      list: random.chance(0.2) ? [added, ...kept] : [...kept, added],
      byName: entries,
      lastId: step,
    });
    notes.save({ text: `step ${step}` });
    saved.flush();
    states.push({ size: readFileSync(path()).length, state: read() });
  }
  const whole = readFileSync(path());
  for (let cut = states[0]?.size ?? 0; cut <= whole.length; cut += random.whole(1, 80)) {
    writeFileSync(path(), whole.subarray(0, cut));
    const after = open();
    // A change is whole without its line break, which some editors leave out.
    const state = states.findLast(({ size }) => size - 1 <= cut)?.state;
    expect([after.read(), after.problems]).toEqual([state, []]);
  }
});

test("a damaged line costs only what it alone had changed", () => {
  const { saved, items } = open();
  const add = (id: number) => items.save({ list: [...items.value.list, { id, text: "new" }] });
  const steps = [
    () => add(1),
    () => add(2),
    () => add(3),
    () => add(4),
    () =>
      items.save({
        list: items.value.list.map((item) => (item.id === 3 ? { ...item, text: "filled" } : item)),
      }),
    () => items.save({ list: items.value.list.filter(({ id }) => id !== 1) }),
  ];
  for (const step of steps) {
    step();
    saved.flush();
  }
  const lines = readFileSync(path(), "utf8").split("\n");
  writeFileSync(path(), lines.map((line) => (line.includes('"id":2,') ? "{damaged" : line)).join("\n"));
  const after = open();
  expect(after.items.value.list).toEqual([
    { id: 3, text: "filled" },
    { id: 4, text: "new" },
  ]);
  expect(after.saved.problems()).toMatchObject([{ detail: expect.stringContaining("unreadable lines (1)") }]);
});

test("a file that has lost its end is told of, also when it is empty", () => {
  const { items, note } = open();
  items.save({ lastId: 1 });
  note("kept");
  const whole = readFileSync(path(), "utf8");
  for (const left of ["", whole.slice(0, 20), "\0".repeat(99), whole.slice(0, -9)]) {
    writeFileSync(path(), left);
    expect(open().saved.problems()).toMatchObject([
      { detail: expect.stringContaining("Missing: the rest of the file") },
    ]);
  }
});

test("whoever finds the file changed by another writes nothing more", () => {
  const older = open();
  older.note("older");
  const next = open();
  next.note("newer");
  older.note("out of date");
  expect([older.onReplaced.mock.calls.length, next.onReplaced.mock.calls.length]).toEqual([1, 0]);
  expect(open().notes.value.text).toBe("newer");
});

test("a full disk is told of until it has room again, and what a failed write left behind does no harm", () => {
  const { saved, note, onReplaced } = open();
  note("first");
  vi.mocked(appendFileSync).mockImplementationOnce((file, data) => {
    writeFileSync(file, String(data).slice(0, 20), { flag: "a" });
    throw new Error("ENOSPC: no space left on device");
  });
  note("second");
  expect(saved.problems()).toMatchObject([
    { status: "fail", detail: expect.stringMatching(/^Nothing has been written since .*ENOSPC/) },
  ]);
  note("third");
  expect([saved.problems(), onReplaced.mock.calls]).toEqual([[], []]);
  expect(open().notes.value.text).toBe("third");
});

test("until what is damaged can be set aside, the file stays as it is", () => {
  const before = open();
  before.items.save({ list: [{ id: 1, text: "old" }] });
  before.note("kept");
  const whole = readFileSync(path(), "utf8").replace('"id":1', "damaged");
  writeFileSync(path(), whole);
  const aside = join(folder, "records.corrupt");
  mkdirSync(aside);
  const { saved, note, read } = open();
  note("goes on");
  expect(readFileSync(path(), "utf8")).toBe(whole);
  expect(saved.problems()).toMatchObject([
    { detail: expect.stringContaining("records.corrupt") },
    { detail: expect.stringContaining("items (all but the latest changes)") },
  ]);
  rmSync(aside, { recursive: true });
  saved.flush();
  expect(readFileSync(aside, "utf8")).toContain("damaged");
  expect(open().read()).toBe(read());
});

test("the file stays small, however long it is written to", () => {
  const { saved, items, read } = open();
  for (let step = 0; step < 300; step += 1) {
    items.save({ list: [...items.value.list, { id: step, text: "x".repeat(5000) }].slice(-10) });
    saved.flush();
  }
  expect(readFileSync(path()).length).toBeLessThan(700_000);
  expect(open().read()).toBe(read());
});
