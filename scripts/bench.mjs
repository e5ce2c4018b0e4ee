/*
 * Runs the benchmark through Vite from the repository's root after `prepare`; without a browser it
 * prints advice and goes on.
 */
import { fileURLToPath } from "node:url";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";

process.chdir(fileURLToPath(new URL("..", import.meta.url)));
await prepare();
if (!(await findOrInstallBrowser())) console.error(BROWSER_ADVICE);

const { runnerImport } = await import("vite");
await runnerImport("./bench/main.ts", { configFile: false });
