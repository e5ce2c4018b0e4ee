import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { open } from "node:fs/promises";
import { dirname, join } from "node:path";
import { buildTargets, SHARED_INPUTS } from "./buildTargets.mjs";
import { runCommand } from "./runCommand.mjs";
import { takeTurn } from "./turns.mjs";

/** @import { BuildTarget } from "./buildTargets.mjs" */

const STAMPS_FILE = "build/stamps.json";
/** Any NODE_ENV but "development", such as the test runner's, gets the production build. */
const BUILD_KIND = process.env.NODE_ENV === "development" ? "development" : "production";

/** Builds each target whose inputs differ from those it was last built from. */
export async function buildWhatChanged() {
  const hashes = Object.fromEntries(
    Object.entries(buildTargets).map(([name, target]) => [name, hashInputs(target)]),
  );
  // An application would start with what another start has written half.
  await takeTurn(
    () => findOutdated(hashes).length > 0,
    () => build(hashes),
  );
}

/** @param {Record<string, string>} hashes */
async function build(hashes) {
  const outdated = findOutdated(hashes);
  console.error(`Building ${outdated.join(", ")}…`);
  // A build that fails halfway leaves outputs that the old stamps no longer describe.
  const stamps = readStamps();
  for (const name of outdated) delete stamps[name];
  writeStamps(stamps);
  await runCommand(process.execPath, ["scripts/build.mjs", BUILD_KIND, ...outdated]);
  // A power cut would leave empty files under new stamps, and a blank window from then on.
  for (const path of filesIn(dirname(STAMPS_FILE))) await flushFile(path);
  writeStamps(hashes);
}

/** @param {string} path */
async function flushFile(path) {
  try {
    const file = await open(path, "r+");
    await file.sync().finally(() => file.close());
  } catch {
    // Some file systems flush no files, and the build is good all the same.
  }
}

/** @param {Record<string, string>} hashes */
function findOutdated(hashes) {
  const stamps = readStamps();
  return Object.entries(buildTargets)
    .filter(([name, { output }]) => stamps[name] !== hashes[name] || !existsSync(output))
    .map(([name]) => name);
}

/** @param {Record<string, string>} stamps */
function writeStamps(stamps) {
  mkdirSync(dirname(STAMPS_FILE), { recursive: true });
  writeFileSync(STAMPS_FILE, JSON.stringify(stamps, null, 2));
}

/** @returns {Record<string, string>} */
function readStamps() {
  try {
    return JSON.parse(readFileSync(STAMPS_FILE, "utf8"));
  } catch {
    return {};
  }
}

/** @type {Map<string, string>} */
const hashesByInput = new Map();

/** @param {BuildTarget} target */
function hashInputs({ entry, folders = [] }) {
  const inputs = [...SHARED_INPUTS, dirname(entry), ...folders];
  return hashText([BUILD_KIND, ...inputs.map(hashInput)].join());
}

/** @param {string} input A file, or a folder with everything in it but tests. */
function hashInput(input) {
  const known = hashesByInput.get(input);
  if (known) return known;
  const files = statSync(input, { throwIfNoEntry: false })?.isFile() ? [input] : filesIn(input);
  const hash = hashText(files.map(describeFile).join("\0"));
  hashesByInput.set(input, hash);
  return hash;
}

/**
 * Changes whenever the file does. Reading every source and all the media would slow each start.
 *
 * @param {string} file
 */
function describeFile(file) {
  const { size, mtimeMs, ctimeMs } = statSync(file);
  return [file, size, mtimeMs, ctimeMs].join();
}

/** @param {string} folder */
function filesIn(folder) {
  if (!existsSync(folder)) return [];
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
    .map((entry) => join(entry.parentPath, entry.name))
    .sort();
}

/** @param {string} text */
function hashText(text) {
  return createHash("sha256").update(text).digest("hex");
}
