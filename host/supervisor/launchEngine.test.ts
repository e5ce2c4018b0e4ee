/*
 * Runs real child processes under a `BackendSupervisor` and checks what its subscribers and
 * callers get to see. Before each test a new temporary folder receives a small Node script as the
 * practice engine; two tests name an engine of their own through `TAVREK_ENGINE` before they start
 * it. The tests set up their waits for a status or event before the call that causes it, so a
 * quick change can't slip past. Afterwards the supervisor stops before the folder is removed,
 * because the engine works inside it.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { BackendInfo } from "#model/engine/backendInfo";
import { BackendSupervisor } from "./backendSupervisor";

/** Answers "ping" byte by byte and leaves after "paperReset", with its reply as the last words. */
const ENGINE = `
import { existsSync } from "node:fs";
import { createInterface } from "node:readline";
const home = process.env.TAVREK_WENDREL_USERDATA;
const folders = ["logs", "data", "credentials"].filter((name) => existsSync(home + "/" + name));
const write = (text) => new Promise((done) => process.stdout.write(text, done));
await write(JSON.stringify({ type: "event", name: "backend:ready", data: { folders } }) + "\\n");
for await (const line of createInterface({ input: process.stdin })) {
  const { id, method } = JSON.parse(line);
  if (method === "shutdown") process.exit(0);
  const reply = Buffer.from(JSON.stringify({ type: "rpc", id, ok: true, result: "50¢ 🏆" }) + "\\n");
  if (method === "paperReset") await write(reply).then(() => process.exit(7));
  for (const byte of reply) {
    await write(Buffer.of(byte));
    await new Promise(setImmediate);
  }
}
`;

let folder: string;
let supervisor: BackendSupervisor;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "engine-"));
  mkdirSync(join(folder, "engine"));
  // The resolver looks for `../engine/main.mjs` from `hostFolder`, which is `host` in this same
  // folder. It joins the paths as text, so `host` itself need not exist.
  writeFileSync(join(folder, "engine", "main.mjs"), ENGINE);
  vi.stubEnv("TAVREK_ENGINE", "");
  supervisor = new BackendSupervisor({
    dataFolder: join(folder, "data folder"),
    appVersion: "1.0.0",
    isPackaged: false,
    resourcesFolder: folder,
    workingFolder: folder,
    hostFolder: join(folder, "host"),
    configStatus: () => ({ isLive: false, isModePending: false, isRefused: false }),
    beforeLaunch: () => {},
    notifyCrashed: () => {},
  });
});

afterEach(async () => {
  await supervisor.stop();
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

test("a real engine finds its folders, answers and ends when asked", async () => {
  const ready = new Promise((resolve) => supervisor.onEvent((_name, data) => resolve(data)));
  await supervisor.start();
  expect(await ready).toEqual({ folders: ["logs", "data", "credentials"] });
  // The script sends the reply one byte at a time, so the two bytes of "¢" and the four of "🏆" can
  // arrive in different chunks. Decoding each chunk by itself would garble them.
  expect(await supervisor.request("ping", {})).toBe("50¢ 🏆");
  const stopped = waitForStatus("stopped");
  await supervisor.stop();
  expect(await stopped).toMatchObject({ pid: null, lastError: null });
});

test("the last words of a real engine still arrive", async () => {
  const running = waitForStatus("running");
  await supervisor.start();
  await running;
  const crashed = waitForStatus("crashed");
  // The script exits with code 7 as soon as this reply is written, so the reply has to be read
  // although its sender is already gone.
  expect(await supervisor.request("paperReset", {})).toBe("50¢ 🏆");
  expect(await crashed).toMatchObject({ lastError: "backend exited (code=7 signal=null)" });
});

// Windows has neither the process groups that `launchEngine` signals nor scripts that start by
// their `#!` line.
test.skipIf(process.platform === "win32")(
  "an engine that hangs ends with the script that started it",
  async () => {
    const trades = join(folder, "trades");
    const trade = `require("node:fs").appendFileSync(${JSON.stringify(trades)}, "buy ")`;
    // One line of JSON is enough to turn "starting" into "running". After that the script never
    // reads its input, so a request to shut down has no effect, and the file of trades grows by
    // four bytes about every 10 ms.
    writeFileSync(
      join(folder, "hangs.cjs"),
      `console.log('{"type":"log"}'); setInterval(() => ${trade}, 10);`,
    );
    // The `echo` keeps the shell alive as the parent: some shells replace themselves with their
    // last command, and then there would be no grandchild to end.
    const script = `#!/bin/sh\n"${process.execPath}" hangs.cjs\necho ended`;
    writeFileSync(join(folder, "engine.sh"), script, { mode: 0o755 });
    vi.stubEnv("TAVREK_ENGINE", "engine.sh");
    const running = waitForStatus("running");
    await supervisor.start();
    await running;
    await vi.waitFor(() => expect(existsSync(trades)).toBe(true));
    const stopped = waitForStatus("stopped");
    await supervisor.stop();
    await stopped;
    // A surviving engine would append about twenty times in the 200 ms that follow, so an equal
    // size shows that it has ended and not just the shell.
    const { size } = statSync(trades);
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(statSync(trades).size).toBe(size);
  },
);

test.skipIf(process.platform === "win32")("a file that can't be run is a failed start", async () => {
  // The file exists, so the resolver accepts it; without the right to execute, it fails only when
  // it is spawned.
  writeFileSync(join(folder, "notes.txt"), "no program", { mode: 0o644 });
  vi.stubEnv("TAVREK_ENGINE", "notes.txt");
  const crashed = waitForStatus("crashed");
  await supervisor.start();
  expect(await crashed).toMatchObject({
    pythonOk: false,
    lastError: expect.stringMatching(/^spawn failed: .*EACCES/),
  });
});

/**
 * Resolves with the first matching status that the listener gets. It has no time limit of its own,
 * so a status that never comes ends in the timeout of the test. The listener must not be called
 * with a match while it is still being subscribed, since `unsubscribe` has no value until then.
 */
function waitForStatus(status: BackendInfo["status"]): Promise<BackendInfo> {
  return new Promise((resolve) => {
    const unsubscribe = supervisor.onStatusChange((info) => {
      if (info.status !== status) return;
      unsubscribe();
      resolve(info);
    });
  });
}
