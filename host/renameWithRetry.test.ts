/*
 * Drives the retry loop with a mocked `renameSync` that throws a given code a given number of
 * times and then succeeds.
 */
import { renameSync } from "node:fs";
import { expect, it, vi } from "vitest";
import { renameWithRetry } from "./renameWithRetry";

vi.mock("node:fs", () => ({ renameSync: vi.fn() }));

// ENOENT fails just once, so a single retry would succeed and break that row.
it.each([
  ["EPERM", 2, "renamed"],
  ["EBUSY", Number.POSITIVE_INFINITY, "EBUSY"],
  ["ENOENT", 1, "ENOENT"],
])("a rename that fails with %s %d times ends as %s", (code, failures, outcome) => {
  let attempts = 0;
  vi.mocked(renameSync).mockImplementation(() => {
    if (++attempts <= failures) throw Object.assign(new Error(code), { code });
  });
  const rename = () => renameWithRetry("a", "b");
  if (outcome === "renamed") expect(rename).not.toThrow();
  else expect(rename).toThrow(outcome);
});
