import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { closeSync, openSync, realpathSync, rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** What the command `flock` ends with when another process holds the lock. */
const FLOCK_IS_HELD = 1;

/**
 * Lets one process at a time work on a data folder, under Electron or its stand-in: Electron's own lock knows
 * only Electron. Resolves to false when another process holds it, whose `onSecondStart` is then called.
 */
export function lockDataFolder(folder: string, onSecondStart: () => void): Promise<boolean> {
  const lock = process.platform === "linux" ? lockWithFile : lockWithSocket;
  return lock(folder, onSecondStart);
}

/** Everything lies in the data folder, where no other user of the computer can hold the lock or knock. */
async function lockWithFile(folder: string, onSecondStart: () => void): Promise<boolean> {
  const isOurs = holdFile(join(folder, "instance.lock"));
  // A socket's path may have 107 bytes, which those of data folders can exceed.
  const socket = `/proc/self/fd/${openSync(folder, "r")}/instance.sock`;
  if (!isOurs) {
    await canConnect(socket);
    return false;
  }
  // One that crashed has left its socket behind.
  rmSync(socket, { force: true });
  await listen(socket, onSecondStart).catch((error) =>
    // Some file systems, such as those of USB sticks, hold no sockets. The folder is locked all the same.
    console.error("a later start won't bring the window back:", error),
  );
  return true;
}

/** Locks a file until this process ends, however it does. */
function holdFile(path: string): boolean {
  const file = openSync(path, "a", 0o600);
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

async function lockWithSocket(folder: string, onSecondStart: () => void): Promise<boolean> {
  const path = socketPath(folder);
  if (await listen(path, onSecondStart)) return true;
  if (await canConnect(path)) return false;
  // Nobody answers, so the process that held the lock is gone. Only macOS leaves a file behind.
  if (process.platform === "darwin") rmSync(path, { force: true });
  return listen(path, onSecondStart);
}

function listen(path: string, onConnection: () => void): Promise<boolean> {
  const server = createServer((socket) => {
    socket.on("error", () => {}).destroy();
    onConnection();
  });
  return once(server.listen(path).unref(), "listening").then(
    () => true,
    (error: NodeJS.ErrnoException) => (error.code === "EADDRINUSE" ? false : Promise.reject(error)),
  );
}

function canConnect(path: string): Promise<boolean> {
  const socket = connect(path).on("error", () => {});
  return once(socket, "connect").then(
    () => true,
    () => false,
  );
}

function socketPath(folder: string): string {
  const hash = createHash("sha256").update(realpathSync.native(folder)).digest("hex");
  const name = `tavrek-${hash.slice(0, 32)}`;
  return process.platform === "win32" ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`);
}
