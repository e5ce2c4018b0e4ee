import { appendFileSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { setTimeout as wait } from "node:timers/promises";

/** Longer than any turn takes. What bears the id of an older mark is another program. */
const MARK_AGE_MAX_MS = 10 * 60 * 1000;
const CHECK_MS = 200;
/** Longer than a start takes from looking for a mark to leaving its own. */
const CLAIM_MS = 500;

/**
 * Lets one start at a time do what changes files that all of them use. The mark holds the ids of that start and of the
 * program that works for it, until `endTurn`.
 *
 * @param {string} mark
 * @param {() => boolean} isNeeded Asked after every wait: the start before may have done it.
 * @returns {Promise<boolean>} Whether it is still needed, and this start's turn.
 */
export async function takeTurn(mark, isNeeded) {
  do {
    await waitForOthers(mark);
    if (!isNeeded()) return false;
  } while (!(await claim(mark)));
  return true;
}

/**
 * An interrupted program may go on in the background, as npm does until it has undone its work.
 *
 * @param {string} mark
 * @param {number | undefined} pid
 */
export function addToTurn(mark, pid) {
  appendFileSync(mark, ` ${pid}`);
}

/**
 * Whatever lies there.
 *
 * @param {string} mark
 */
export function endTurn(mark) {
  rmSync(mark, { recursive: true, force: true });
}

/**
 * Of several starts at the same moment, the last to leave its mark has the turn, and the others wait for it.
 *
 * @param {string} mark
 */
async function claim(mark) {
  endTurn(mark);
  mkdirSync(dirname(mark), { recursive: true });
  writeFileSync(mark, String(process.pid));
  await wait(CLAIM_MS);
  return readIds(mark)[0] === String(process.pid);
}

/** @param {string} mark */
async function waitForOthers(mark) {
  if (!isTaken(mark)) return;
  console.error(`Waiting for an earlier start to end its work… If there is none, delete ${mark}.`);
  while (isTaken(mark)) await wait(CHECK_MS);
}

/** @param {string} mark */
function isTaken(mark) {
  if (!readIds(mark).some((id) => id !== String(process.pid) && isAlive(id))) return false;
  const markedAt = statSync(mark, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return Date.now() - markedAt < MARK_AGE_MAX_MS;
}

/**
 * None without a mark.
 *
 * @param {string} mark
 */
function readIds(mark) {
  try {
    return readFileSync(mark, "utf8").split(" ");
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
