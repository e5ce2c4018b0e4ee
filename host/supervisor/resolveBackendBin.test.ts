/*
 * Checks which engine is chosen for a given set of files, mode and `TAVREK_ENGINE`. Each row
 * creates its files in a new temporary folder, which serves as both resources and working folder,
 * and resolves once. Rows with several candidates show which of them wins: a packaged application
 * takes its bundled engine even if another one is named, and a folder `python` without its script
 * is an error, not a reason to practise.
 */
import { chmodSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join, sep } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { resolveBackendBin } from "./resolveBackendBin";

const suffix = process.platform === "win32" ? ".exe" : "";
const bundled = join("python", `tavrek-wendrel-backend${suffix}`);
/**
 * Present in the row that expects the source engine, so the resolver asks no system Python for its
 * version and the result doesn't depend on the computer.
 */
const ownPython = join("python", ".venv", suffix ? "Scripts/python.exe" : "bin/python");
/**
 * The sibling of `build/host`, which is passed as `hostFolder` below.
 */
const practice = join("build", "engine", "main.mjs");

let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "engine-locations-"));
});

afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

test.each<[string, { isPackaged?: boolean; named?: string; files: string[] }, object]>([
  ["packaged", { isPackaged: true, named: "mine", files: ["mine", bundled] }, { command: bundled, args: [] }],
  [
    "packaged without its engine",
    { isPackaged: true, files: [practice] },
    { missing: `bundled backend binary missing at ${bundled}` },
  ],
  [
    "named engine",
    { named: "mine", files: ["mine", join("python", "main.py")] },
    { command: "mine", args: [] },
  ],
  ["named engine is gone", { named: "mine", files: [practice] }, { missing: /mine$/ }],
  [
    "source engine",
    { files: [ownPython, join("python", "main.py"), practice] },
    { command: ownPython, args: [join("python", "main.py")], folder: "python" },
  ],
  ["source folder without a script", { files: [ownPython, practice] }, { missing: /main\.py$/ }],
  [
    "practice engine",
    { files: [practice] },
    { command: process.execPath, args: [practice], isPractice: true },
  ],
  [
    "practice engine beside a source engine",
    { named: "practice", files: [ownPython, join("python", "main.py"), practice] },
    { args: [practice], isPractice: true },
  ],
  ["nothing", { files: [] }, { missing: /main\.mjs$/ }],
])("%s", (_name, { isPackaged = false, named = "", files }, expected) => {
  vi.stubEnv("TAVREK_ENGINE", named);
  for (const file of files) writeExecutable(join(folder, file));
  const engine = resolveBackendBin({
    isPackaged,
    resourcesFolder: folder,
    workingFolder: folder,
    hostFolder: join(folder, "build", "host"),
  });
  // Removes the temporary folder from every path, so the rows can hold relative ones. The folder
  // is written as JSON and loses its quotes first, because the backslashes of a Windows path are
  // doubled in the text that is searched.
  const shown = JSON.parse(JSON.stringify(engine).replaceAll(JSON.stringify(folder + sep).slice(1, -1), ""));
  expect(shown).toMatchObject(expected);
  // `toMatchObject` ignores additional keys, so a real engine marked as practice would pass
  // without this line.
  expect("isPractice" in shown).toBe("isPractice" in expected);
});

function writeExecutable(path: string): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, "");
  chmodSync(path, 0o755);
}
