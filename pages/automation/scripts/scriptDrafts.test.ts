// @vitest-environment happy-dom
import { expect, it } from "vitest";
import { Store } from "#ui/state/store";
import { keepDrafts, readStoredDrafts, type ScriptDrafts } from "./scriptDrafts";

/**
 * Each call has its own store and its own record of what it last stored, over shared storage. The
 * event reaches both windows, but only one with a waiting change writes.
 */
function openWindow() {
  const store = new Store(readStoredDrafts());
  keepDrafts(store);
  return (drafts: ScriptDrafts) => {
    store.set(drafts);
    dispatchEvent(new Event("pagehide"));
  };
}
const edits = (code: string) => ({ code, base: "" });

it("stores the unsaved edits of two windows, each without those that it has discarded", () => {
  const [storeFirst, storeSecond] = [openWindow(), openWindow()];
  storeFirst({ a: edits("first") });
  storeSecond({ b: edits("second") });
  expect(readStoredDrafts()).toEqual({ a: edits("first"), b: edits("second") });

  storeFirst({});
  expect(readStoredDrafts()).toEqual({ b: edits("second") });

  // The first window has not touched `a` since dropping it, so its next write keeps this one.
  storeSecond({ a: edits("again") });
  storeFirst({ c: edits("first") });
  expect(readStoredDrafts()).toEqual({ a: edits("again"), c: edits("first") });
});
