// @vitest-environment happy-dom
import { expect, it, vi } from "vitest";

/**
 * Clearing the module registry makes each import evaluate the module afresh, so two calls have
 * separate module state but share one page and its storage, as two windows would.
 */
async function openWindow() {
  vi.resetModules();
  return import("./keptDrafts");
}
const edits = (code: string) => ({ code, base: "" });
/**
 * Waiting edits are written on this event, which spares the test the 500 ms delay.
 */
const closeWindows = () => dispatchEvent(new Event("pagehide"));

it("stores the unsaved edits of two windows, each without those that it has discarded", async () => {
  const [first, second] = [await openWindow(), await openWindow()];
  first.keptDrafts.set({ a: edits("first") });
  closeWindows();
  second.keptDrafts.set({ b: edits("second") });
  closeWindows();
  expect(first.readStoredDrafts()).toEqual({ a: edits("first"), b: edits("second") });

  first.keptDrafts.set({});
  closeWindows();
  expect(first.readStoredDrafts()).toEqual({ b: edits("second") });

  second.keptDrafts.set({ a: edits("again") });
  closeWindows();
  first.keptDrafts.set({ c: edits("first") });
  closeWindows();
  expect(first.readStoredDrafts()).toEqual({ a: edits("again"), c: edits("first") });
});
