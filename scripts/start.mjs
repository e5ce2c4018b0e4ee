import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { isNodeAtLeast } from "./isNodeAtLeast.mjs";
import { prepare } from "./prepare.mjs";

const folder = fileURLToPath(new URL("..", import.meta.url));
const args = process.argv.slice(2);
const PARENT_CHECK_MS = 500;
const ELECTRON_FOLDER = "node_modules/electron";
/** Left behind by a download that failed, so that the next starts don't wait for another one. */
const FAILURE_MARK = "build/electron-download-failed";
const RETRY_AFTER_MS = 24 * 60 * 60 * 1000;

process.chdir(folder);
endWithNpm();
await prepare();
const namesBrowser = Boolean(process.env.TAVREK_BROWSER);
const electron = wantsWindow() && !namesBrowser ? findElectron() : undefined;
if (electron) await runElectron(electron);
await startStandIn();

/** A terminated npm leaves its scripts running; nobody would find the application again. */
function endWithNpm() {
  const parent = process.ppid;
  if (process.env.npm_lifecycle_event === undefined) return;
  setInterval(() => {
    if (process.ppid !== parent) process.kill(process.pid, "SIGTERM");
  }, PARENT_CHECK_MS).unref();
}

function wantsWindow() {
  const { DISPLAY, WAYLAND_DISPLAY } = process.env;
  return !args.includes("--serve") && (process.platform !== "linux" || Boolean(DISPLAY || WAYLAND_DISPLAY));
}

/**
 * Runs Electron and exits with it. Returns only when the system denies Electron its sandbox, as newer Ubuntu
 * releases do: it then dies of SIGTRAP before showing anything.
 *
 * @param {string} program
 */
async function runElectron(program) {
  // Terminals inside Electron applications set this variable, which would run ours as plain Node.
  const env = { ...process.env, ELECTRON_RUN_AS_NODE: undefined };
  const child = spawn(program, [folder, ...args], { stdio: "inherit", env });
  console.log("Closing the window keeps Tavrek Wendrel running. To quit, press Ctrl+C or use the tray icon.");
  // A terminal sends Ctrl+C to Electron too, and a second signal would kill it without a shutdown.
  let isEnding = false;
  const end = () => {
    // On Windows every signal kills at once; there Electron acts on the console's Ctrl+C by itself.
    if (!isEnding && process.platform !== "win32") child.kill("SIGTERM");
    isEnding = true;
  };
  process.on("SIGINT", end).on("SIGTERM", end);
  const [code, signal] = await once(child, "exit");
  process.off("SIGINT", end).off("SIGTERM", end);
  if (signal !== "SIGTRAP") process.exit(code ?? 1);
}

/** Runs the host in this process, where Node finds the stand-in under Electron's name. */
async function startStandIn() {
  if (wantsWindow()) {
    const browser = await findOrInstallBrowser();
    if (!browser) console.error(BROWSER_ADVICE);
    else if (!namesBrowser) console.error("Electron can't be had here: the window opens in a browser.");
    if (browser) process.env.TAVREK_WINDOW_BROWSER = browser;
  }
  const isOnlyServing = !process.env.TAVREK_WINDOW_BROWSER;
  process.argv = [process.execPath, folder, ...(isOnlyServing ? ["--serve"] : []), ...args];
  createRequire(import.meta.url)(folder);
}

/** The program of Electron's runtime, downloaded when it is missing; undefined when it can't be had. */
function findElectron() {
  // Electron refuses to run for the system's administrator.
  if (process.getuid?.() === 0) return undefined;
  const found = installedProgram();
  if (found || !mayDownload()) return found;
  console.error("Downloading Electron…");
  const { status } = spawnSync(process.execPath, [join(ELECTRON_FOLDER, "install.js")], { stdio: "ignore" });
  if (status !== 0) writeFileSync(FAILURE_MARK, "");
  return installedProgram();
}

function installedProgram() {
  const pathFile = join(ELECTRON_FOLDER, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(ELECTRON_FOLDER, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

function mayDownload() {
  const failedAt = statSync(FAILURE_MARK, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return isNodeAtLeast(22, 12) && Date.now() - failedAt > RETRY_AFTER_MS;
}
