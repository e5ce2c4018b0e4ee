import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { dirname, join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { installedElectron, isRunning } from "./electron.mjs";
import { runCommand } from "./runCommand.mjs";

/** @typedef {Record<string, { version?: string, optional?: boolean }>} LockedPackages */

/** Holds the ids of the start that installs and of its npm, until both have succeeded. */
const MARK = "build/installing";
/** Longer than any installation takes. What bears the id of an older mark is another program. */
const MARK_AGE_MAX_MS = 10 * 60 * 1000;
const CHECK_MS = 200;
/** Longer than a start takes from looking for a mark to leaving its own. */
const CLAIM_MS = 500;

const INSTALL = ["ci", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"];

/** Installs the packages that package-lock.json names, unless just these are there. */
export async function installPackages() {
  do {
    await waitForInstaller();
    if (!existsSync(MARK) && isInstalled()) return;
    const electron = installedElectron();
    if (electron && isRunning(electron))
      throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  } while (!(await claimInstallation()));
  console.error("Installing packages…");
  await runNpm(INSTALL, (pid) => appendFileSync(MARK, ` ${pid}`));
  removeMark();
}

/** Of several starts at the same moment, the last to leave its mark installs, and the others wait for it. */
async function claimInstallation() {
  removeMark();
  mkdirSync(dirname(MARK), { recursive: true });
  writeFileSync(MARK, String(process.pid));
  await wait(CLAIM_MS);
  return readMark()[0] === String(process.pid);
}

/** Whatever lies there. */
function removeMark() {
  rmSync(MARK, { recursive: true, force: true });
}

/**
 * @param {string[]} args
 * @param {(pid: number | undefined) => void} onStart
 */
function runNpm(args, onStart) {
  if (process.platform !== "win32") return runCommand("npm", args, onStart);
  // There npm is a batch file, which only a shell can run, and that one's id tells nothing.
  const program = join(dirname(process.execPath), "node_modules/npm/bin/npm-cli.js");
  return runCommand(process.execPath, [program, ...args], onStart);
}

/** An interrupted npm goes on in the background until it has undone its work; another start may also be installing. */
async function waitForInstaller() {
  if (!isInstallerRunning()) return;
  console.error(`Waiting for an earlier installation to end… If there is none, delete ${MARK}.`);
  while (isInstallerRunning()) await wait(CHECK_MS);
}

function isInstallerRunning() {
  if (!readMark().some((id) => id !== String(process.pid) && isAlive(id))) return false;
  const markedAt = statSync(MARK, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return Date.now() - markedAt < MARK_AGE_MAX_MS;
}

/** The ids in it; none without a mark. */
function readMark() {
  try {
    return readFileSync(MARK, "utf8").split(" ");
  } catch {
    return [];
  }
}

/** @param {string} id */
function isAlive(id) {
  try {
    // Containers often keep processes that have ended, for want of a parent that asks how they did.
    if (process.platform === "linux") return !/^State:\s*Z/m.test(readFileSync(`/proc/${id}/status`, "utf8"));
    // The signal 0 only asks, on Windows too.
    return process.kill(Number.parseInt(id, 10), 0);
  } catch {
    return false;
  }
}

/** Whether each package lies in its folder, with the version wanted. Those for other systems may be missing. */
function isInstalled() {
  const found = readPackages("node_modules/.package-lock.json");
  return Object.entries(readPackages("package-lock.json")).every(([path, { version, optional }]) => {
    if (path === "") return true;
    return found[path] ? found[path].version === version && existsSync(join(path, "package.json")) : optional;
  });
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
