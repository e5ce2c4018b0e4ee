import { spawn } from "node:child_process";
import { once } from "node:events";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";
import { findElectron } from "./findElectron.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";

const folder = fileURLToPath(new URL("..", import.meta.url));
const args = process.argv.slice(2);
const PARENT_CHECK_MS = 500;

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
 * Ends this process together with Electron. Comes back only when the system denies Electron its sandbox, as
 * newer Ubuntus do: it then stops at a trap before it shows anything.
 *
 * @param {string} program
 */
async function runElectron(program) {
  // Terminals inside other Electron applications hand down this variable, which makes a plain Node of ours.
  const env = { ...process.env, ELECTRON_RUN_AS_NODE: undefined };
  const child = spawn(program, [folder, ...args], { stdio: "inherit", env });
  console.log("Closing the window keeps Tavrek Wendrel running. To quit, press Ctrl+C or use the tray icon.");
  // A terminal sends Ctrl+C to Electron too, which takes any signal that comes twice as an order to stop dead.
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
