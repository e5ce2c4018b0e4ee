import { readFileSync, rmSync, symlinkSync, unlinkSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { installedElectron, isRunning } from "./electron.mjs";
import { runCommand } from "./runCommand.mjs";
import { takeTurn } from "./turns.mjs";

const LOCK = "package-lock.json";
/** A copy of it, from the last time that npm succeeded. */
export const INSTALLED_LOCK = "node_modules/.installed-lock.json";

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

/** Installs the packages that package-lock.json names, unless just these were installed last. */
export function installPackages() {
  return takeTurn(isNeeded, install);
}

function isNeeded() {
  try {
    return !readFileSync(INSTALLED_LOCK).equals(readFileSync(LOCK));
  } catch {
    return true;
  }
}

/** @param {AbortSignal} ending */
async function install(ending) {
  const electron = installedElectron();
  if (electron && isRunning(electron))
    throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  console.error("Installing packages…");
  const lock = readFileSync(LOCK);
  rmSync(INSTALLED_LOCK, { force: true });
  try {
    // An interrupted npm would take long to undo what the next one deletes anyway.
    await runNpm(canLink() ? INSTALL : [...INSTALL, "--bin-links=false"], ending);
  } catch {
    throw new Error(
      "npm could not install the packages, often for want of a network; the next start tries again.",
    );
  }
  writeFileSync(INSTALLED_LOCK, lock);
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
