import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";
import { findElectron, runElectron } from "./electron.mjs";
import { errorText } from "./errorText.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";

const folder = fileURLToPath(new URL("..", import.meta.url));
const args = process.argv.slice(2);
const PARENT_CHECK_MS = 500;

// Whoever read the output may have ended, as `head` does; that ends neither the launcher nor what it runs.
for (const stream of [process.stdout, process.stderr]) stream.on("error", () => {});
process.chdir(folder);
endWithNpm();
await prepare();
if (wantsWindow()) await openWindow();
startStandIn();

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

/** Runs Electron and exits with it. Where it can't run, a browser is found for the stand-in's window. */
async function openWindow() {
  try {
    if (!process.env.TAVREK_BROWSER) await runElectron(findElectron(), [folder, ...args]);
  } catch (error) {
    console.error(`${errorText(error)}. The window opens in a browser.`);
  }
  const browser = await findOrInstallBrowser();
  if (browser) process.env.TAVREK_WINDOW_BROWSER = browser;
  else console.error(BROWSER_ADVICE);
}

/** Runs the host in this process, where Node finds the stand-in under Electron's name. */
function startStandIn() {
  const isOnlyServing = !process.env.TAVREK_WINDOW_BROWSER;
  process.argv = [process.execPath, folder, ...(isOnlyServing ? ["--serve"] : []), ...args];
  createRequire(import.meta.url)(folder);
}
