/*
 * Runs the `app` and `state` handlers against a fake Electron and a real temporary folder. The
 * handlers get one shared `call`, whose settings live in the variable `saved` and whose engine is
 * the mock `request`. What a test expects is read back from `desktop`, from `saved` or from the
 * file on the disk. `beforeEach` sets these anew, so no test relies on what an earlier one left
 * there.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { EngineError } from "#model/engine/engineError";
import { defaultAppState } from "#model/state/appState";
import { desktop } from "../testing/fakeElectron";
import { appHandlers } from "./appHandlers";
import type { HandlerCall } from "./handlerTable";
import { stateHandlers } from "./stateHandlers";

// Vitest lifts this above the imports, so the handlers already load the fake in place of Electron.
vi.mock("electron", () => import("../testing/fakeElectron"));

const { app } = appHandlers;
const { state } = stateHandlers;

let folder: string;
let saved = defaultAppState;
const broadcastState = vi.fn();
const request = vi.fn();
/**
 * Holds just the members that these handlers touch; the cast hides that the rest of `HandlerCall`
 * is absent.
 */
const call = {
  window: null,
  broadcastState,
  engine: { isRunning: () => true, request },
  settings: {
    getState: () => saved,
    saveState: (next: typeof saved) => {
      saved = next;
      return next;
    },
  },
} as unknown as HandlerCall;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "videos-"));
  // The answer that the fake save dialog gives: a path inside the temporary folder, so `afterEach`
  // removes the file too.
  desktop.chosenFile = join(folder, "trailer");
  desktop.openedOutside = [];
  broadcastState.mockClear();
  saved = defaultAppState;
});
afterEach(() => rmSync(folder, { recursive: true }));

it("opens addresses of the web and of mail outside, and nothing else", async () => {
  const addresses = [
    "HTTPS://example.com",
    "mailto:a@example.com",
    "file:///etc/passwd",
    "javascript:alert(1)",
    7,
  ];
  // The cast lets the number 7 through, as a page could send it. Just the first two addresses may
  // arrive, and the capitals of `HTTPS` stay as they were.
  for (const address of addresses) await app.openExternal(call, address as string);
  expect(desktop.openedOutside).toEqual(addresses.slice(0, 2));
});

it("saves a recording where the user wants it", async () => {
  const bytes = new Uint8Array([1, 2, 3]);
  // "MP4" in capitals isn't exactly "mp4", so the offered name ends in `.webm`; the blank and the
  // exclamation marks of the name turn into hyphens.
  const video = { bytes, ext: "MP4" as "mp4", name: "My trailer!!" };
  expect(await app.saveVideo(call, video)).toMatchObject({ ok: true, data: desktop.chosenFile });
  expect(desktop.offeredFile).toBe(join("/videos", "My-trailer-.webm"));
  expect(desktop.revealedFile).toBe(desktop.chosenFile);
  expect([...readFileSync(join(folder, "trailer"))]).toEqual([1, 2, 3]);

  // No chosen file stands for a dialog that the user dismissed.
  desktop.chosenFile = undefined;
  expect(await app.saveVideo(call, { ...video, name: undefined })).toEqual({
    ok: false,
    message: "canceled",
  });
  expect(desktop.offeredFile).toBe(join("/videos", "tavrek-wendrel-trailer.webm"));
  expect(await app.saveVideo(call, { ...video, bytes: new Uint8Array() })).toEqual({
    ok: false,
    message: "Nothing was recorded.",
  });
});

it.each([
  [{ deleted: { trades: 3, signals: "2", notes: "a" } }, "Cleared 5 row(s)"],
  [null, "Cleared 0 row(s)"],
])("counts the rows that a reset deleted: %j", async (reply, message) => {
  // The first reply adds up to 3 + 2 + 0 = 5: the text "2" counts as a number and "a" as nothing.
  request.mockResolvedValueOnce(reply);
  expect(await app.factoryReset(call)).toEqual({ ok: true, data: reply, message });
});

it("reports a deletion as refused only when the engine says so", async () => {
  request.mockRejectedValueOnce(new EngineError("The disk is full"));
  expect(await app.clearHistory(call)).toEqual({ ok: false, message: "The disk is full" });
  // A timeout doesn't tell whether the rows are gone, so it must reject and not come back as a
  // refusal.
  request.mockRejectedValueOnce(new Error("RPC clearHistory timed out after 30000ms"));
  await expect(app.clearHistory(call)).rejects.toThrow("timed out");
});

it("takes whatever a page sends for a preference as one of its values", () => {
  // Neither value is a valid one: "Advanced" with a capital ends as "simple", and the text "no"
  // ends as true.
  state.setUiMode(call, "Advanced" as "advanced");
  state.setStartMinimized(call, "no" as never);
  expect(saved).toEqual({ ...defaultAppState, uiMode: "simple", startMinimized: true });
});

it("raises the onboarding level once, and a second look at the disclaimer leaves it", () => {
  state.acceptDisclaimer(call);
  state.markOnboardingSeen(call);
  state.markOnboardingSeen(call);
  // Three calls but two broadcasts: a call that changes nothing isn't announced.
  expect(broadcastState).toHaveBeenCalledTimes(2);
  state.resetOnboarding(call);
  expect(saved).toMatchObject({ acceptedDisclaimer: false, onboardingSeen: 3 });
});
