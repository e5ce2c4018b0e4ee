import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import { expect, it, onTestFinished } from "vitest";
import { buildTargets } from "./buildTargets.mjs";

const BUILD = `import { appendFileSync, existsSync } from "node:fs";
appendFileSync("builds", "x");
setInterval(() => existsSync("unfinished") || process.exit(), 20);`;

it("a start beside one that builds waits for it instead of building the same files", async () => {
  const folder = mkdtempSync(join(tmpdir(), "clone "));
  onTestFinished(() => rmSync(folder, { recursive: true, maxRetries: 5 }));
  const write = (path: string, content = "") => {
    mkdirSync(dirname(join(folder, path)), { recursive: true });
    writeFileSync(join(folder, path), content);
  };
  write("scripts/build.mjs", BUILD);
  write("unfinished");
  for (const { output } of Object.values(buildTargets)) write(output);
  const start = () => {
    const module = pathToFileURL(join(import.meta.dirname, "buildWhatChanged.mjs"));
    const code = `import { buildWhatChanged } from "${module}"; await buildWhatChanged();`;
    const child = spawn(process.execPath, ["--input-type=module", "--eval", code], { cwd: folder });
    return { ended: once(child, "exit"), message: once(child.stderr, "data").then(String) };
  };

  const first = start();
  await expect.poll(() => existsSync(join(folder, "builds")), { timeout: 15_000 }).toBe(true);
  const second = start();
  expect(await second.message).toContain("Waiting for an earlier start");
  rmSync(join(folder, "unfinished"));
  for (const { ended } of [first, second]) expect(await ended).toEqual([0, null]);
  expect(readFileSync(join(folder, "builds"), "utf8")).toBe("x");
});
