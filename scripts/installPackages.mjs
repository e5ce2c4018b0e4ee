import { existsSync, readFileSync, symlinkSync, unlinkSync } from "node:fs";
import { dirname, join } from "node:path";
import { installedElectron, isRunning } from "./electron.mjs";
import { runCommand } from "./runCommand.mjs";
import { addToTurn, endTurn, takeTurn } from "./turns.mjs";

/**
 * @typedef {Partial<Record<"os" | "cpu" | "libc", string[]>>} Systems What a package runs on; "!win32" is any but that.
 * @typedef {Record<string, { version?: string, optional?: boolean } & Systems>} LockedPackages
 */

/** Lies there until npm has succeeded. */
const MARK = "build/installing";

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

/** Installs the packages that package-lock.json names, unless just these are there. */
export async function installPackages() {
  if (!(await takeTurn(MARK, isNeeded))) return;
  console.error("Installing packages…");
  try {
    await runNpm(canLink() ? INSTALL : [...INSTALL, "--bin-links=false"], (pid) => addToTurn(MARK, pid));
  } catch {
    throw new Error(
      "npm could not install the packages, often for want of a network; the next start tries again.",
    );
  }
  endTurn(MARK);
  // It reports success without the optional ones that it failed to fetch.
  const missing = findMissing();
  if (missing.length > 0)
    throw new Error(`npm could not install ${missing.join(", ")}; the next start tries again.`);
}

/**
 * Some file systems, such as those of USB sticks and shared folders, hold no links. npm would fail there over those to
 * the packages' programs, which only people call. On Windows it writes files instead.
 */
function canLink() {
  const link = `${MARK}-${process.pid}`;
  try {
    symlinkSync("nowhere", link);
    unlinkSync(link);
    return true;
  } catch {
    return process.platform === "win32";
  }
}

function isNeeded() {
  if (!existsSync(MARK) && findMissing().length === 0) return false;
  const electron = installedElectron();
  if (electron && isRunning(electron))
    throw new Error("Quit Tavrek Wendrel first: its packages have changed.");
  return true;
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
