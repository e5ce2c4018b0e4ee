import { readFileSync } from "node:fs";
import { buildWhatChanged } from "./buildWhatChanged.mjs";
import { installedElectron, isRunning } from "./electron.mjs";
import { errorText } from "./errorText.mjs";
import { isNodeAtLeast } from "./isNodeAtLeast.mjs";
import { runCommand } from "./runCommand.mjs";

/** @typedef {Record<string, { version?: string, optional?: boolean }>} LockedPackages */

/** Makes a clone ready to run: packages installed, everything built from what the folders hold now. */
export async function prepare() {
  if (!isNodeAtLeast(20, 19)) stop("Tavrek Wendrel needs Node.js 20.19 or newer.");
  try {
    await installPackages();
    await buildWhatChanged();
  } catch (error) {
    stop(errorText(error));
  }
}

/** @param {string} reason */
function stop(reason) {
  console.error(reason);
  process.exit(1);
}

/** Installs the packages that package-lock.json names, unless just these are there. */
async function installPackages() {
  if (isInstalled(readPackages("package-lock.json"), readPackages("node_modules/.package-lock.json"))) return;
  const electron = installedElectron();
  if (electron && isRunning(electron))
    throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  console.error("Installing packages…");
  await runCommand("npm", ["ci", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"]);
}

/**
 * @param {LockedPackages} wanted
 * @param {LockedPackages} found
 */
function isInstalled(wanted, found) {
  return Object.entries(wanted).every(
    ([path, { version, optional }]) =>
      path === "" || (found[path] ? found[path].version === version : optional),
  );
}

/**
 * @param {string} lockFile
 * @returns {LockedPackages}
 */
function readPackages(lockFile) {
  try {
    return JSON.parse(readFileSync(lockFile, "utf8")).packages;
  } catch {
    return {};
  }
}
