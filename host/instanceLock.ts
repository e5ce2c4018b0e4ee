import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { closeSync, constants, openSync, realpathSync, rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";

/** What the command `flock` ends with when another process holds the lock. */
const FLOCK_IS_HELD = 1;
/** macOS locks the file that it opens with this flag, for which Node has no name. */
const O_EXLOCK = 0x20;
const RETRY_MS = 200;
/** How long a process that ends may hold the lock when it answers no more. */
const LAST_MOMENTS_MS = 1000;
/** A process that hangs takes connections all the same. */
const ANSWER_TIMEOUT_MS = 5000;

/** Who holds the lock: this process, or one that answers, takes the connection without a word, or can't be reached. */
type Holder = "us" | "running" | "quitting" | "silent" | "unreachable";

/** Called when a later start finds the lock held; false when this process is about to end and can't stand in for it. */
type SecondStartListener = () => boolean;

/**
 * Lets one process at a time work on a data folder, under Electron or its stand-in: Electron's own lock knows
 * only Electron. Resolves to false when another process holds it, whose `onSecondStart` is then called. While that
 * one quits, this waits for its end.
 */
export async function lockDataFolder(
  folder: string,
  onSecondStart: SecondStartListener,
  openFile = openSync,
): Promise<boolean> {
  const socket = socketPath(folder);
  const holdFolder = () => holdFile(join(folder, "instance.lock"), openFile);
  const lock = () =>
    process.platform === "win32"
      ? lockWithPipe(socket, onSecondStart)
      : lockWithFile(holdFolder, socket, onSecondStart);
  let givesUpAt = Date.now() + LAST_MOMENTS_MS;
  for (;;) {
    const holder = await lock();
    if (holder === "us" || holder === "running") return holder === "us";
    if (holder === "quitting" && givesUpAt < Number.POSITIVE_INFINITY) {
      console.error("Waiting until Tavrek Wendrel has quit…");
      givesUpAt = Number.POSITIVE_INFINITY;
    }
    if (Date.now() > givesUpAt) return false;
    await wait(RETRY_MS);
  }
}

async function lockWithFile(
  holdFolder: () => boolean,
  socket: string,
  onSecondStart: SecondStartListener,
): Promise<Holder> {
  if (!holdFolder()) return findHolder(socket);
  // One that crashed has left its socket behind.
  rmSync(socket, { force: true });
  await listen(socket, onSecondStart).catch((error) =>
    // Some file systems, such as those of USB sticks, hold no sockets. The folder is locked all the same.
    console.error("a later start won't bring the window back:", error),
  );
  return "us";
}

/** Locks a file until this process ends, however it does. */
function holdFile(path: string, openFile: typeof openSync): boolean {
  return process.platform === "linux"
    ? lockOpened(openToLock(path, 0, openFile))
    : openLocked(path, openFile);
}

function openToLock(path: string, flags: number, openFile: typeof openSync): number {
  try {
    return openFile(path, flags | constants.O_WRONLY | constants.O_CREAT, 0o600);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "EROFS") throw error;
    // Systems make a disk that fails read-only. The application that runs on it still trades, and has to be found.
    return openFile(path, flags);
  }
}

function openLocked(path: string, openFile: typeof openSync): boolean {
  try {
    openToLock(path, constants.O_NONBLOCK | O_EXLOCK, openFile);
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "EAGAIN") return false;
    throw error;
  }
}

function lockOpened(file: number): boolean {
  // Node can't lock files. The lock belongs to the opened file, so it outlasts the command that takes it.
  const { status, error, stderr } = spawnSync("flock", ["-n", "3"], {
    stdio: ["ignore", "ignore", "pipe", file],
    encoding: "utf8",
  });
  if (status === 0) return true;
  closeSync(file);
  if (status === FLOCK_IS_HELD) return false;
  throw new Error(`The command "flock" can't lock the data folder: ${error?.message ?? stderr}`);
}

/** Windows gives a pipe's name to one process at a time, and frees it at its end. */
async function lockWithPipe(pipe: string, onSecondStart: SecondStartListener): Promise<Holder> {
  return (await listen(pipe, onSecondStart)) ? "us" : findHolder(pipe);
}

function listen(path: string, onSecondStart: SecondStartListener): Promise<boolean> {
  const server = createServer((socket) => {
    socket.on("error", () => {}).end((onSecondStart() ? "running" : "quitting") satisfies Holder);
  });
  return once(server.listen(path).unref(), "listening").then(
    () => true,
    (error: NodeJS.ErrnoException) => (error.code === "EADDRINUSE" ? false : Promise.reject(error)),
  );
}

/** Tells the process that listens there of this start. */
async function findHolder(path: string): Promise<Holder> {
  let holder: Holder = "unreachable";
  const socket = connect(path)
    .on("error", () => {})
    .on("connect", () => (holder = "silent"))
    .on("data", (answer) => (holder = answer.toString() as Holder));
  socket.setTimeout(ANSWER_TIMEOUT_MS, () => socket.destroy());
  await new Promise((resolve) => socket.on("close", resolve));
  return holder;
}

function socketPath(folder: string): string {
  // A socket's path may have 107 bytes, which those of data folders can exceed. There, no other user of the computer can
  // hold the lock or knock.
  if (process.platform === "linux") return `/proc/self/fd/${openSync(folder, "r")}/instance.sock`;
  const hash = createHash("sha256").update(realpathSync.native(folder)).digest("hex");
  const name = `tavrek-${hash.slice(0, 32)}`;
  return process.platform === "win32" ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`);
}
