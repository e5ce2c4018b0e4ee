import { rmSync, statSync, writeFileSync } from "node:fs";

const RETRY_AFTER_MS = 24 * 60 * 60 * 1000;

/**
 * Whether something could not be installed within the last day: the next starts don't wait for it again.
 *
 * @param {string} name
 */
export function hasFailedLately(name) {
  const failedAt = statSync(markOf(name), { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return Date.now() - failedAt < RETRY_AFTER_MS;
}

/** @param {string} name */
export function markFailure(name) {
  writeFileSync(markOf(name), "");
}

/** @param {string} name */
export function unmarkFailure(name) {
  rmSync(markOf(name));
}

/** @param {string} name */
function markOf(name) {
  return `build/${name}-failed`;
}
