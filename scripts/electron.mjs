import { spawn } from "node:child_process";
import { once } from "node:events";
import { closeSync, existsSync, openSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { downloadElectron } from "./downloadElectron.mjs";
import { isNodeAtLeast } from "./isNodeAtLeast.cjs";
import { END_SIGNALS } from "./runCommand.mjs";

const PACKAGE_FOLDER = "node_modules/electron";

/** The program of Electron's runtime, downloaded when it is missing. Fails with a few words on why it can't be had. */
export function findElectron() {
  if (process.getuid?.() === 0) throw new Error("Electron doesn't run for the system's administrator");
  if (!installedElectron()) {
    if (!isNodeAtLeast(22, 12)) throw new Error("Electron can't be had without Node.js 22.12 or newer");
    downloadElectron(PACKAGE_FOLDER);
  }
  const program = installedElectron();
  if (!program) throw new Error("Electron can't be had here");
  return program;
}

/** The program's path, undefined while it is missing. */
export function installedElectron() {
  const pathFile = join(PACKAGE_FOLDER, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(PACKAGE_FOLDER, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

/**
 * Systems refuse to open a program for writing while it runs.
 *
 * @param {string} program
 */
export function isRunning(program) {
  try {
    closeSync(openSync(program, "r+"));
    return false;
  } catch (error) {
    return ["EBUSY", "ETXTBSY"].includes(/** @type {NodeJS.ErrnoException} */ (error).code ?? "");
  }
}

/**
 * Runs Electron and exits with it. Fails with a few words when the system doesn't let it run.
 *
 * @param {string} program
 * @param {string[]} args
 */
export async function runElectron(program, args) {
  const child = await spawnElectron(program, args);
  let isQuitting = false;
  const quit = () => {
    isQuitting = true;
    child.send("quit", () => {});
  };
  for (const signal of END_SIGNALS) process.on(signal, quit);
  console.log("Closing the window keeps Tavrek Wendrel running. To quit, press Ctrl+C or use the tray icon.");
  const [code, signal] = await once(child, "exit");
  for (const signal of END_SIGNALS) process.off(signal, quit);
  // Newer Ubuntu releases deny it its sandbox: it then dies of this signal before showing anything.
  if (signal === "SIGTRAP" && !isQuitting)
    throw new Error("Electron crashed, as it does where the system denies it its sandbox");
  process.exit(code ?? 1);
}

/**
 * @param {string} program
 * @param {string[]} args
 */
async function spawnElectron(program, args) {
  // Terminals inside Electron applications set this variable, which would run ours as plain Node.
  const env = { ...process.env, ELECTRON_RUN_AS_NODE: undefined };
  try {
    // A closed terminal ends what it started, on Windows at once. Detached, Electron has the time to shut down.
    const child = spawn(program, args, {
      stdio: ["inherit", "inherit", "inherit", "ipc"],
      env,
      detached: true,
    });
    await once(child, "spawn");
    return child;
  } catch {
    throw new Error(`This system refuses to run ${program}`);
  }
}
