import { mkdirSync, rmSync, statSync, utimes, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { END_SIGNALS } from "./runCommand.mjs";

const TURN = "build/turn";
const CHECK_MS = 200;
const SIGN_OF_LIFE_MS = 1000;
/** Whoever is silent for longer was killed, or the power went. */
const SILENCE_MAX_MS = 10_000;

/**
 * Lets one start at a time change the files that all of them use.
 *
 * @param {() => boolean} isNeeded Asked again after a wait: the start before may have done it.
 * @param {(ending: AbortSignal) => Promise<void>} work This start ends only after it, so that the next doesn't meet it.
 */
export async function takeTurn(isNeeded, work) {
  if (!isNeeded()) return;
  if (!claim()) {
    console.error("Waiting for an earlier start to end its work…");
    while (!claim()) await wait(CHECK_MS);
  }
  const life = setInterval(() => utimes(TURN, new Date(), new Date(), () => {}), SIGN_OF_LIFE_MS);
  const ending = new AbortController();
  const end = () => ending.abort();
  for (const signal of END_SIGNALS) process.on(signal, end);
  try {
    if (isNeeded()) await work(ending.signal);
  } finally {
    clearInterval(life);
    rmSync(TURN, { force: true });
    for (const signal of END_SIGNALS) process.off(signal, end);
    if (ending.signal.aborted) process.exit(1);
  }
}

function claim() {
  mkdirSync(dirname(TURN), { recursive: true });
  try {
    writeFileSync(TURN, "", { flag: "wx" });
    return true;
  } catch (error) {
    if (/** @type {NodeJS.ErrnoException} */ (error).code !== "EEXIST") throw error;
    const seenAt = statSync(TURN, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
    if (Math.abs(Date.now() - seenAt) > SILENCE_MAX_MS) rmSync(TURN, { force: true });
    return false;
  }
}
