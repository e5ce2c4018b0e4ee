import { spawn } from "node:child_process";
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
const electron = wantsWindow() && !namesBrowser ? await findElectron() : undefined;
if (electron) startElectron(electron);
else await startStandIn();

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

/** @param {string} program */
function startElectron(program) {
  const child = spawn(program, [folder, ...args], { stdio: "inherit" });
  for (const signal of /** @type {const} */ (["SIGINT", "SIGTERM"]))
    process.on(signal, () => child.kill(signal));
  child.on("exit", (code) => process.exit(code ?? 1));
}

/** Runs the host in this process, where Node finds the stand-in under Electron's name. */
async function startStandIn() {
  if (wantsWindow()) {
    const browser = await findOrInstallBrowser();
    if (!browser) console.error(BROWSER_ADVICE);
    else if (!namesBrowser) console.error("Electron can't be had here: the window opens in a browser.");
    if (browser) process.env.TAVREK_WINDOW_BROWSER = browser;
  }
  process.argv = [process.execPath, folder, ...args];
  createRequire(import.meta.url)(folder);
}
