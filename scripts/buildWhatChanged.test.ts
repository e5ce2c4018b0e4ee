/*
 * Runs `buildWhatChanged` in child processes inside a temporary clone, where a stub takes the
 * place of the real build script. The tests and the processes talk through files in that clone:
 * `builds` gets a letter for each build, `unfinished` holds a build open, and `flushed` lists what
 * was synced before the final stamps.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join, normalize } from "node:path";
import { pathToFileURL } from "node:url";
import { expect, it, onTestFinished } from "vitest";
import { buildTargets } from "./buildTargets.mjs";

/**
 * Looks every 20 ms and exits once `unfinished` is gone, or at the first look if it never existed.
 */
const BUILD = `import { appendFileSync, existsSync } from "node:fs";
appendFileSync("builds", "x");
setInterval(() => existsSync("unfinished") || process.exit(), 20);`;

/** Notes each file that is flushed before the stamps say that it is built. */
const WATCH_FLUSHES = `import fs from "node:fs";
import { syncBuiltinESMExports } from "node:module";
const { open } = fs.promises;
fs.promises.open = async (path, flags) => {
  const file = await open(path, flags);
  const sync = file.sync.bind(file);
  file.sync = async () => {
    await sync();
    if (fs.readFileSync("build/stamps.json", "utf8") === "{}") fs.appendFileSync("flushed", path + "\\n");
  };
  return file;
};
syncBuiltinESMExports();`;

it("a start beside one that builds waits for it instead of building the same files", async () => {
  const { folder, write, start } = makeClone();
  write("unfinished");
  const first = start();
  // The second start may begin only when the first is surely building, or either of them could
  // take the turn.
  await expect.poll(() => existsSync(join(folder, "builds")), { timeout: 15_000 }).toBe(true);
  const second = start();
  expect(await second.message).toContain("Waiting for an earlier start");
  rmSync(join(folder, "unfinished"));
  for (const { ended } of [first, second]) expect(await ended).toEqual([0, null]);
  // A single letter means one build: after its wait, the second start found nothing outdated.
  expect(readFileSync(join(folder, "builds"), "utf8")).toBe("x");
});

it("what was built is on the disk before it counts as built, so that a power cut leaves no empty pages", async () => {
  const { folder, start } = makeClone();
  expect(await start(WATCH_FLUSHES).ended).toEqual([0, null]);
  const flushed = readFileSync(join(folder, "flushed"), "utf8").split("\n");
  const outputs = Object.values(buildTargets).map(({ output }) => normalize(output));
  expect(flushed).toEqual(expect.arrayContaining(outputs));
});

/** A clone in which nothing is built yet. */
function makeClone() {
  const folder = mkdtempSync(join(tmpdir(), "clone "));
  onTestFinished(() => rmSync(folder, { recursive: true, maxRetries: 5 }));
  const write = (path: string, content = "") => {
    mkdirSync(dirname(join(folder, path)), { recursive: true });
    writeFileSync(join(folder, path), content);
  };
  write("scripts/build.mjs", BUILD);
  // The stub writes no outputs, so they must lie there beforehand to be found and flushed. With no
  // stamps yet, every target still counts as outdated.
  for (const { output } of Object.values(buildTargets)) write(output);
  const start = (preparation = "") => {
    const module = pathToFileURL(join(import.meta.dirname, "buildWhatChanged.mjs"));
    const code = `${preparation}
const { buildWhatChanged } = await import("${module}");
await buildWhatChanged();`;
    // The script under test uses relative paths, so the working directory makes it read and write
    // in the clone.
    const child = spawn(process.execPath, ["--input-type=module", "--eval", code], { cwd: folder });
    // Holds the first piece of stderr only, which for a waiting start is the notice that it waits.
    return { ended: once(child, "exit"), message: once(child.stderr, "data").then(String) };
  };
  return { folder, write, start };
}
