/*
 * Checks which leftover profile locks are removed, using real links in temporary folders.
 */
import { mkdtempSync, readdirSync, rmSync, symlinkSync } from "node:fs";
import { hostname, tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { removeForeignLock } from "./chromiumWindow";

test.skipIf(process.platform === "win32")("a profile's lock stays only under the computer's name", () => {
  // Of the second owner just "-7" is cut off, so "-laptop" still sets it apart from this
  // computer's name.
  const left = [`${hostname()}-7`, `${hostname()}-laptop-7`, `old-${hostname()}-7`].map((owner) => {
    const profile = mkdtempSync(join(tmpdir(), "profile-"));
    symlinkSync(owner, join(profile, "SingletonLock"));
    removeForeignLock(profile);
    // The lock is the sole entry: 1 means kept, 0 removed.
    const { length } = readdirSync(profile);
    rmSync(profile, { recursive: true });
    return length;
  });
  expect(left).toEqual([1, 0, 0]);
});
