/*
 * Tests launchAccount with real child processes: one run starts a small script that records its
 * arguments, the others point execPath at a file that isn't there.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { launchAccount } from "./launchAccount";

// The folder is read only when getAppPath is called, by which time beforeEach has set it.
vi.mock("electron", () => ({ app: { getAppPath: () => join(folder, "app.cjs") } }));

let folder: string;
const { execPath } = process;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "launch-"));
});
afterEach(() => {
  // Both belong to the global process object and would otherwise leak into the next test.
  Object.assign(process, { execPath, defaultApp: undefined });
  rmSync(folder, { recursive: true });
});

it("starts this application again with the account as its only argument", async () => {
  const script = join(folder, "app.cjs");
  const args = join(folder, "args.json");
  writeFileSync(
    script,
    `require("fs").writeFileSync(${JSON.stringify(args)}, JSON.stringify(process.argv.slice(2)))`,
  );
  Object.assign(process, { defaultApp: true });
  expect(await launchAccount("--hidden")).toEqual({ ok: true });
  // The launch resolves once the process has spawned, so the file may still be missing or
  // incomplete; each failed read is tried again.
  await vi.waitFor(
    () => expect(JSON.parse(readFileSync(args, "utf8"))).toEqual(["--account=--hidden"]),
    10_000,
  );
});

it.each(["Спорт", "Bot!", "Bot (copy)", " Bot", "default"])(
  "opens no other account in place of the folder %j, whose name no account can have",
  async (name) => {
    // Should the name be let through, the message would be about the failed spawn and would not
    // contain the name.
    process.execPath = join(folder, "missing");
    expect(await launchAccount(name)).toMatchObject({ ok: false, message: expect.stringContaining(name) });
  },
);

it("tells why no process could be started", async () => {
  process.execPath = join(folder, "missing");
  expect(await launchAccount("Bot")).toMatchObject({ ok: false, message: expect.stringContaining("ENOENT") });
});
