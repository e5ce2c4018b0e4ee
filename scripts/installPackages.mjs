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

/**
 * @typedef {Partial<Record<"os" | "cpu" | "libc", string[]>>} Systems What a package runs on; "!win32" is any but that.
 * @typedef {Record<string, { version?: string, optional?: boolean } & Systems>} LockedPackages
 */

/** Holds the ids of the start that installs and of its npm, until both have succeeded. */
const MARK = "build/installing";
/** Longer than any installation takes. What bears the id of an older mark is another program. */
const MARK_AGE_MAX_MS = 10 * 60 * 1000;
const CHECK_MS = 200;
/** Longer than a start takes from looking for a mark to leaving its own. */
const CLAIM_MS = 500;

const INSTALL = ["ci", "--include=dev", "--include=optional", "--no-audit", "--no-fund", "--loglevel=error"];

/** Installs the packages that package-lock.json names, unless just these are there. */
export async function installPackages() {
  do {
    await waitForInstaller();
    if (!existsSync(MARK) && findMissing().length === 0) return;
    const electron = installedElectron();
    if (electron && isRunning(electron))
      throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  } while (!(await claimInstallation()));
  console.error("Installing packages…");
  try {
    await runNpm(INSTALL, (pid) => appendFileSync(MARK, ` ${pid}`));
  } catch {
    throw new Error(
      "npm could not install the packages, often for want of a network; the next start tries again.",
    );
  }
  removeMark();
  // It reports success without the optional ones that it failed to fetch.
  const missing = findMissing();
  if (missing.length > 0)
    throw new Error(`npm could not install ${missing.join(", ")}; the next start tries again.`);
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

/** The packages that don't lie in their folders with the versions wanted. Those for other systems may be missing. */
function findMissing() {
  const found = readPackages("node_modules/.package-lock.json");
  const system = { os: process.platform, cpu: process.arch, libc: findLibc() };
  return Object.entries(readPackages("package-lock.json")).flatMap(([path, wanted]) => {
    if (path === "") return [];
    const isThere = found[path]
      ? found[path].version === wanted.version && existsSync(join(path, "package.json"))
      : wanted.optional && !isMadeFor(system, wanted);
    return isThere ? [] : [path.replace(/^.*node_modules\//, "")];
  });
}

/**
 * False also for a package that names no system: npm leaves out what only the others need.
 *
 * @param {{ os: string, cpu: string, libc: string }} system
 * @param {Systems} wanted
 */
function isMadeFor(system, { os, cpu, libc }) {
  return Boolean(os || cpu) && fits(os, system.os) && fits(cpu, system.cpu) && fits(libc, system.libc);
}

/**
 * @param {string[] | undefined} names
 * @param {string} own
 */
function fits(names, own) {
  if (!names || names.includes(own)) return true;
  return names.every((name) => name.startsWith("!") && name !== `!${own}`);
}

/** The C library that Node runs on: "glibc" or, as in Alpine Linux, "musl". */
function findLibc() {
  const { header } = /** @type {{ header: object }} */ (process.report.getReport());
  return "glibcVersionRuntime" in header ? "glibc" : "musl";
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
