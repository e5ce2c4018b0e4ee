import { spawn } from "node:child_process";
import { fileURLToPath } from "node:url";
import { findElectron } from "./findElectron.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";

const folder = fileURLToPath(new URL("..", import.meta.url));
const args = process.argv.slice(2);

process.chdir(folder);
await prepare();

// Pages that others open are served by the stand-in only.
const electron = args.includes("--serve") ? null : await findElectron();
if (electron) {
  run(electron, [folder, ...args], process.env);
} else {
  run(process.execPath, [folder, ...args], { ...process.env, TAVREK_BROWSER: await browserForWindow() });
}

/** The browser that shows the window, or undefined when nobody is to see one. */
async function browserForWindow() {
  if (args.includes("--serve")) return undefined;
  const browser = await findOrInstallBrowser();
  console.error(
    browser
      ? "Electron's runtime can't be had here, so the window opens in the installed browser."
      : `Electron's runtime can't be had here, and no browser was found. ${BROWSER_ADVICE}`,
  );
  return browser;
}

/**
 * @param {string} program
 * @param {string[]} programArgs
 * @param {NodeJS.ProcessEnv} env
 */
function run(program, programArgs, env) {
  const child = spawn(program, programArgs, { stdio: "inherit", env });
  // Ctrl+C reaches the application too, which ends its engine before it ends itself.
  for (const signal of /** @type {const} */ (["SIGINT", "SIGTERM"]))
    process.on(signal, () => child.kill(signal));
  child.on("exit", (code) => process.exit(code ?? 1));
}
