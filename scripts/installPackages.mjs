import { existsSync, readFileSync, symlinkSync, unlinkSync } from "node:fs";
import { dirname, join } from "node:path";
import { installedElectron, isRunning } from "./electron.mjs";
import { runCommand } from "./runCommand.mjs";
import { takeTurn } from "./turns.mjs";

/** npm writes it last, once all packages are there. */
export const INSTALLED_LOCK = "node_modules/.package-lock.json";

/**
 * Whatever the user's settings for npm say, and also where a folder above takes the clone for its workspace. A least age
 * is for versions that npm chooses; it would refuse locked ones, too, since the lock file names no addresses.
 */
const AS_LOCKED = [
  "--workspaces=false",
  "--install-strategy=hoisted",
  "--engine-strict=false",
  "--min-release-age=0",
];
const EVERYTHING = ["--include=dev", "--include=optional"];
const INSTALL = ["ci", ...AS_LOCKED, ...EVERYTHING, "--no-audit", "--no-fund", "--loglevel=error"];

/** Installs the packages that package-lock.json names, unless npm has done so, whoever called it. */
export function installPackages() {
  return takeTurn(isNeeded, install);
}

function isNeeded() {
  try {
    const { "": _clone, ...locked } = readJson("package-lock.json").packages;
    const packages = Object.entries(locked);
    const isThere = packages.every(
      ([path, { version, optional }]) => optional || readJson(`${path}/package.json`).version === version,
    );
    // npm leaves out optional ones for other systems. Without any for this one, nothing can be built.
    const isNativeThere = packages.some(
      ([path, { os }]) => os?.includes(process.platform) && existsSync(path),
    );
    return !isThere || !isNativeThere || !existsSync(INSTALLED_LOCK);
  } catch {
    return true;
  }
}

/** @param {string} path */
function readJson(path) {
  return JSON.parse(readFileSync(path, "utf8"));
}

/** @param {AbortSignal} ending */
async function install(ending) {
  const electron = installedElectron();
  if (electron && isRunning(electron))
    throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  console.error("Installing packages…");
  try {
    // An interrupted npm would take long to undo what the next one deletes anyway.
    await runNpm(canLink() ? INSTALL : [...INSTALL, "--bin-links=false"], ending);
  } catch {
    throw new Error(
      "npm could not install the packages, often for want of a network; the next start tries again.",
    );
  }
}

/**
 * Some file systems, such as those of USB sticks and shared folders, hold no links. npm would fail there over those to
 * the packages' programs, which only people call. On Windows it writes files instead.
 */
function canLink() {
  const link = `build/link-${process.pid}`;
  try {
    symlinkSync("nowhere", link);
    unlinkSync(link);
    return true;
  } catch {
    return process.platform === "win32";
  }
}

/**
 * @param {string[]} args
 * @param {AbortSignal} ending
 */
function runNpm(args, ending) {
  if (process.platform !== "win32") return runCommand("npm", args, ending);
  // There npm is a batch file, which only a shell can run.
  const program = join(dirname(process.execPath), "node_modules/npm/bin/npm-cli.js");
  return runCommand(process.execPath, [program, ...args], ending);
}
