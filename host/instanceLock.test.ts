import { mkdirSync, mkdtempSync, rmSync, symlinkSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, it, onTestFinished, vi } from "vitest";
import { lockDataFolder } from "./instanceLock";

it("refuses a second lock on a folder, by whichever path, and calls the holder", async () => {
  const root = mkdtempSync(join(tmpdir(), "lock-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const [folder, link] = [join(root, "account"), join(root, "link")];
  mkdirSync(folder);
  symlinkSync(folder, link, "junction");
  const onSecondStart = vi.fn();

  expect(await lockDataFolder(folder, onSecondStart)).toBe(true);
  expect(await lockDataFolder(link, () => {})).toBe(false);
  expect(await lockDataFolder(root, () => {})).toBe(true);
  await vi.waitFor(() => expect(onSecondStart).toHaveBeenCalledOnce());
});
