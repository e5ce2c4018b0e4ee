import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { rmSync } from "node:fs";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Lets one process at a time work on a data folder; that one hears of every later try. */
export function lockDataFolder(folder: string, onLaterTry: () => void): boolean {
  const path = socketPath(folder);
  if (listen(path, onLaterTry)) return true;
  if (canReach(path)) return false;
  // Nobody answers, so the process that had the lock is gone. Only macOS leaves a file behind.
  if (process.platform === "darwin") rmSync(path, { force: true });
  return listen(path, onLaterTry);
}

function listen(path: string, onConnection: () => void): boolean {
  const server = createServer((socket) => {
    socket.on("error", () => {}).destroy();
    onConnection();
  });
  server.on("error", () => {});
  server.listen(path);
  server.unref();
  return server.listening;
}

/** Asks in a process of its own: the caller needs the answer at once, and sockets answer later. */
function canReach(path: string): boolean {
  const script = `require("node:net").connect(${JSON.stringify(path)}).on("connect", () => process.exit())`;
  return spawnSync(process.execPath, ["-e", script], { stdio: "ignore" }).status === 0;
}

/** A name that the system frees with the process, where it has such names. */
function socketPath(folder: string): string {
  const name = `tavrek-${createHash("sha256").update(folder).digest("hex").slice(0, 32)}`;
  if (process.platform === "win32") return `\\\\.\\pipe\\${name}`;
  return process.platform === "linux" ? `\0${name}` : join(tmpdir(), `${name}.sock`);
}
