/*
 * Runs the launcher with Node in Electron's place and checks how signals, crashes and refusals
 * pass between the two. launch() writes the application into a temporary folder, starts a launcher
 * that calls runElectron on it and gathers the output of both. Tests about quitting first wait
 * until both have spoken, since a signal sent earlier could find no listener. The last test checks
 * isRunning by itself, against a copy of Node.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { copyFileSync, existsSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { afterEach, beforeEach, expect, it } from "vitest";
import { isRunning } from "./electron.mjs";

const isWindows = process.platform === "win32";
/** For machines that do much else. */
const patiently = { timeout: 15_000 };
/** What launcher and application say once both listen. */
const BOTH_READY = /(?=.*To quit)(?=.*ready)/s;

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "electron "));
});
afterEach(() => rmSync(folder, { recursive: true, maxRetries: 5 }));

/** Node runs `code` in Electron's place, started by a launcher. */
function launch(code: string, program = process.execPath) {
  const application = join(folder, "application.mjs");
  writeFileSync(application, code);
  const module = pathToFileURL(join(import.meta.dirname, "electron.mjs"));
  // JSON.stringify turns the paths into literals, so that spaces and backslashes in them survive.
  const launcher = `import { runElectron } from "${module}";
    await runElectron(${JSON.stringify(program)}, [${JSON.stringify(application)}]);`;
  const child = spawn(process.execPath, ["--input-type=module", "--eval", launcher], {
    // Leads a group, as a program does that a terminal starts. On Windows it would open a terminal.
    detached: !isWindows,
  });
  // The application inherits the launcher's output, so these two pipes carry the words of both.
  let output = "";
  for (const stream of [child.stdout, child.stderr]) stream.on("data", (chunk) => (output += chunk));
  return { child, output: () => output };
}

// Windows ends a program that another one sends a signal to.
it.skipIf(isWindows).each(["SIGINT", "SIGTERM", "SIGHUP"] as const)(
  "on %s the application hears that it must quit, and the launcher ends as it does",
  async (signal) => {
    const { child, output } = launch(`
      process.on("message", (message) => {
        console.log("told to", message);
        setTimeout(() => process.exit(7), 50);
      });
      console.log("ready");`);
    await expect.poll(output, patiently).toMatch(BOTH_READY);
    // A terminal tells every process of the group, and the user may press twice.
    for (let press = 0; press < 2; press += 1) process.kill(-(child.pid ?? 0), signal);
    // The application leads a group of its own, so the signal reaches it only as the launcher's
    // message. Its code 7 comes back through the launcher's process.exit.
    expect(await once(child, "close")).toEqual([7, null]);
    expect(output()).toContain("told to quit");
  },
);

it("the application outlives a launcher that is killed, until it has shut down", async () => {
  const mark = join(folder, "has shut down");
  const { child, output } = launch(`
    import { writeFileSync } from "node:fs";
    process.on("disconnect", () => setTimeout(() => writeFileSync(${JSON.stringify(mark)}, ""), 50));
    console.log("ready");`);
  await expect.poll(output, patiently).toMatch(BOTH_READY);
  // SIGKILL leaves the launcher no time for a message; the application learns of its end by the
  // closed channel.
  child.kill("SIGKILL");
  await expect.poll(() => existsSync(mark), patiently).toBe(true);
});

it("a program that the system doesn't run is named, for the browser to take its place", async () => {
  const program = join(folder, "electron.exe");
  // Text in place of a program makes the spawn fail, which runElectron turns into the message
  // expected below.
  writeFileSync(program, "blocked");
  const { child, output } = launch("", program);
  await once(child, "close");
  expect(output()).toContain(`refuses to run ${program}`);
});

it.skipIf(isWindows)(
  "a crash has a browser take over, as for want of a sandbox, but not while quitting",
  async () => {
    const crash = 'process.kill(process.pid, "SIGTRAP")';
    const early = launch(crash);
    await once(early.child, "close");
    expect(early.output()).toContain("Electron crashed");

    const late = launch(`process.on("message", () => ${crash}); console.log("ready");`);
    await expect.poll(late.output, patiently).toMatch(BOTH_READY);
    // Only the launcher gets this signal. It notes that it is quitting before its message makes
    // the application crash, so the same SIGTRAP now counts as an ordinary end.
    late.child.kill("SIGINT");
    await once(late.child, "close");
    expect(late.output()).not.toContain("Electron crashed");
  },
);

// macOS lets a running program be replaced.
it.skipIf(process.platform === "darwin")("a program is seen to run", async () => {
  // Node's own program is already running this test, so it takes a copy to see one both idle and
  // running.
  const program = join(folder, "copy.exe");
  copyFileSync(process.execPath, program);
  expect(isRunning(program)).toBe(false);
  const child = spawn(program, ["--eval", "setInterval(() => {}, 1000)"]);
  await once(child, "spawn");
  expect(isRunning(program)).toBe(true);
  child.kill();
  await once(child, "close");
});
