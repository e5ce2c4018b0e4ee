/*
 * Checks that a data folder goes to one holder at a time, with real files and sockets in temporary
 * folders. `lockDataFolder` offers no release, so calls within this one process compete as
 * separate starts would: a later one gets false, and the holder's `onSecondStart` runs. Conditions
 * that are hard to bring about, such as a read-only disk or the locking of macOS, come in through
 * the `openFile` parameter.
 */
import {
  constants,
  mkdirSync,
  mkdtempSync,
  openSync,
  readdirSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, expect, it, onTestFinished, vi } from "vitest";
import { lockDataFolder } from "./instanceLock";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllEnvs();
});

function makeFolder(): string {
  const root = mkdtempSync(join(tmpdir(), "lock-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  return root;
}

it("refuses a second lock on a folder, by whichever path, and calls the holder", async () => {
  const root = makeFolder();
  // Longer than the path of a socket may be.
  const [folder, link] = [join(root, "account".repeat(20)), join(root, "link")];
  mkdirSync(folder);
  symlinkSync(folder, link, "junction");
  const onSecondStart = vi.fn(() => true);

  expect(await lockDataFolder(folder, onSecondStart)).toBe(true);
  expect(await lockDataFolder(link, onSecondStart)).toBe(false);
  // The parent has a lock of its own, so this succeeds without calling the first holder, whose
  // count stays at one.
  expect(await lockDataFolder(root, onSecondStart)).toBe(true);
  await vi.waitFor(() => expect(onSecondStart).toHaveBeenCalledOnce());

  // As on a disk that has failed since.
  const openReadOnly: typeof openSync = (path, flags) => {
    // The first attempt asks for `O_WRONLY` and fails, which sends `openToLock` to its second one
    // without it. A lock taken by a writer has to be noticed there too.
    if (typeof flags !== "number" || flags & constants.O_WRONLY)
      throw Object.assign(new Error("EROFS"), { code: "EROFS" });
    return openSync(path, flags);
  };
  expect(await lockDataFolder(folder, onSecondStart, openReadOnly)).toBe(false);
  await vi.waitFor(() => expect(onSecondStart).toHaveBeenCalledTimes(2));

  // As on a file system that holds no sockets.
  rmSync(join(folder, "instance.sock"), { force: true });
  // On Linux nobody can be reached now, so this tries again every 200 ms and gives up after about
  // a second.
  expect(await lockDataFolder(folder, onSecondStart)).toBe(false);
});

it("goes to one of several starts after a crash, which leaves a socket that nobody answers", async () => {
  const folder = makeFolder();
  writeFileSync(join(folder, "instance.sock"), "");
  const onSecondStart = vi.fn(() => true);
  const starts = await Promise.all([1, 2, 3].map(() => lockDataFolder(folder, onSecondStart)));
  expect(starts.filter(Boolean)).toHaveLength(1);
  expect(await lockDataFolder(folder, onSecondStart)).toBe(false);
  await vi.waitFor(() => expect(onSecondStart).toHaveBeenCalled());
});

it.skipIf(process.platform === "win32")(
  "does so on macOS too, where opening the file locks it, and a socket holds nothing",
  async () => {
    const folder = makeFolder();
    vi.spyOn(process, "platform", "get").mockReturnValue("darwin");
    // On macOS the socket goes to the temporary folder under a hashed name. This brings it into
    // the test's folder, where its ending is enough to find it.
    vi.stubEnv("TMPDIR", folder);
    let refusal: string | undefined;
    const openFile: typeof openSync = (path, flags) => {
      // The bit is that of `O_EXLOCK`. `refusal` plays the lock's state: unset while it is free,
      // else the code that the next locking attempt fails with.
      const isLocked = (Number(flags) & 0x20) !== 0;
      if (isLocked && refusal) throw Object.assign(new Error(refusal), { code: refusal });
      if (isLocked) refusal = "EAGAIN";
      return openSync(path, "a");
    };
    const start = () => lockDataFolder(folder, () => true, openFile);

    expect(await start()).toBe(true);
    const socket = join(folder, readdirSync(folder).find((name) => name.endsWith(".sock")) ?? "");
    rmSync(socket);
    writeFileSync(socket, "");
    // From here on the first holder counts as ended, with only its dead socket left.
    refusal = undefined;
    const starts = await Promise.all([start(), start(), start()]);
    expect(starts.filter(Boolean)).toHaveLength(1);

    // Only `EAGAIN` means that the lock is held; another error has to reach the caller instead of
    // passing for a second start.
    refusal = "EACCES";
    await expect(start()).rejects.toThrow("EACCES");
  },
);
