import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { buildTargets, SHARED_INPUTS } from "./buildTargets.mjs";

/** @import { BuildTarget } from "./buildTargets.mjs" */

const STAMPS_FILE = "build/stamps.json";

/** Builds each target whose inputs differ from those it was last built from. */
export async function buildWhatChanged() {
  const stamps = readStamps();
  const hashes = Object.fromEntries(
    Object.entries(buildTargets).map(([name, target]) => [name, hashInputs(target)]),
  );
  const outdated = Object.entries(buildTargets).filter(
    ([name, { entry, output }]) =>
      existsSync(entry) && (stamps[name] !== hashes[name] || !existsSync(output)),
  );
  if (outdated.length === 0) return;

  console.error(`Building ${outdated.map(([name]) => name).join(", ")}…`);
  const { buildTarget } = await import("./buildTarget.mjs");
  await Promise.all(outdated.map(([, target]) => buildTarget(target)));
  mkdirSync(dirname(STAMPS_FILE), { recursive: true });
  writeFileSync(STAMPS_FILE, JSON.stringify(hashes, null, 2));
}

/** @returns {Record<string, string>} */
function readStamps() {
  try {
    return JSON.parse(readFileSync(STAMPS_FILE, "utf8"));
  } catch {
    return {};
  }
}

/** @param {BuildTarget} target */
function hashInputs({ entry, folders = [] }) {
  const hash = createHash("sha256");
  for (const input of [...SHARED_INPUTS, dirname(entry), ...folders]) addToHash(hash, input);
  return hash.digest("hex");
}

/**
 * @param {import("node:crypto").Hash} hash
 * @param {string} path
 */
function addToHash(hash, path) {
  if (!existsSync(path) || /\.test\.tsx?$/.test(path)) return;
  if (statSync(path).isDirectory()) {
    for (const name of readdirSync(path).sort()) addToHash(hash, join(path, name));
    return;
  }
  hash.update(`${path}\0`).update(readFileSync(path)).update("\0");
}
