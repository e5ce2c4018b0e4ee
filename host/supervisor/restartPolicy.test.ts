/*
 * Takes one crash at a time through `recoverFromCrash` and then `restartDelayMs`, on both sides of
 * the 30-second limit and of the fifth crash.
 */
import { expect, test } from "vitest";
import { initialRecovery, type Recovery, recoverFromCrash, restartDelayMs } from "./restartPolicy";

/**
 * Such a state follows a slow retry, which clears `gaveUp` but keeps `crashNotified`.
 */
const worn: Recovery = { restartAttempts: 3, gaveUp: false, crashNotified: true, slowRetryCount: 2 };

// Each start-up crash adds 2000 ms: the fourth waits 8000, and the fifth 10,000, still below the
// cap of 20,000.
test.each<[string, Recovery, number, Partial<Recovery>, number]>([
  ["a first start-up crash waits", initialRecovery, 0, { restartAttempts: 1, gaveUp: false }, 2000],
  ["just inside the start-up time", initialRecovery, 29_999, { restartAttempts: 1 }, 2000],
  ["a real run forgets all earlier trouble", worn, 30_000, initialRecovery, 0],
  ["a further crash waits longer", worn, 10, { ...worn, restartAttempts: 4 }, 8000],
  ["the fifth gives up", { ...worn, restartAttempts: 4 }, 10, { gaveUp: true, slowRetryCount: 2 }, 10_000],
])("%s", (_name, recovery, uptimeMs, expected, delayMs) => {
  const next = recoverFromCrash(recovery, uptimeMs);
  expect(next).toMatchObject(expected);
  expect(restartDelayMs(next)).toBe(delayMs);
});
