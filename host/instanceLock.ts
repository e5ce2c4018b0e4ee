import { createHash } from "node:crypto";
import { once } from "node:events";
import { realpathSync, rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Versions of Node differ in whether they pad an abstract socket's name to this length, so it is padded here. */
const ABSTRACT_NAME_BYTES = 108;

/**
 * Lets one process at a time work on a data folder, under Electron or its stand-in: Electron's own lock knows
 * only Electron. Resolves to false when another process holds it, whose `onSecondStart` is then called.
 */
export async function lockDataFolder(folder: string, onSecondStart: () => void): Promise<boolean> {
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

/** A name that the system frees with the process, where it has such names. */
function socketPath(folder: string): string {
  const hash = createHash("sha256").update(realpathSync.native(folder)).digest("hex");
  const name = `tavrek-${hash.slice(0, 32)}`;
  if (process.platform === "win32") return `\\\\.\\pipe\\${name}`;
  if (process.platform === "linux") return `\0${name}`.padEnd(ABSTRACT_NAME_BYTES, "\0");
  return join(tmpdir(), `${name}.sock`);
}
