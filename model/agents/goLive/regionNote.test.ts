/*
 * Checks the tone and the exact ending of the note for each region status.
 */
import { expect, it } from "vitest";
import type { RegionStatus } from "../../engine/credentials";
import { regionNote } from "./regionNote";

// The end anchors show where the place goes: before the full stop when allowed, after it when
// blocked, and nowhere when the status is unknown.
it.each<[RegionStatus, string, RegExp]>([
  [{ status: "allowed", country: "FR" }, "good", /from this connection \(FR\)\.$/],
  [{ status: "allowed", refusedOrder: true }, "bad", /all be refused\.$/],
  [{ status: "blocked", region: "Ontario", country: "CA" }, "bad", /all be refused\. \(Ontario\)$/],
  [{ status: "close_only" }, "warn", /only lets you close/],
  [{ status: "unknown", region: "Ontario" }, "warn", /unconfirmed\.$/],
])("%j is %s", (check, tone, text) => {
  expect(regionNote(check)).toEqual({ tone, text: expect.stringMatching(text) });
});
