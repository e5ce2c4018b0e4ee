/*
 * Tests how the kind of engine that ran last decides the account mode at the next start. A real
 * settings store works on a temporary folder, while a stub host records the broadcasts and window
 * messages. Reading the settings a second time plays a restart and tells what reached the disk
 * from what is only held in memory.
 */
import { mkdirSync, mkdtempSync, rmdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import type { AppState, LastEngine } from "#model/state/appState";
import { changeConfig } from "./changeSettings";
import type { HostServices } from "./hostServices";
import { rememberEngine } from "./rememberEngine";
import { FileSettingsStore } from "./settings/fileSettingsStore";

let folder: string;
/** The states that were saved since the host began. */
let saved: AppState[];
/**
 * Names of the messages sent to the windows, without their payload.
 */
let pushed: string[];
let host: HostServices;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "last-engine-"));
  saved = [];
  pushed = [];
  host = {
    settings: readSettings(),
    broadcastState: (state: AppState) => saved.push(state),
    pushConfigToBackend: async () => {},
    pushToWindows: (push: string) => pushed.push(push),
  } as unknown as HostServices;
});

afterEach(() => rmSync(folder, { recursive: true }));

/** As the next start of the application does. */
function readSettings(): FileSettingsStore {
  return new FileSettingsStore({ dataFolder: folder, vaultPath: () => null });
}

const settingsOfUser = { enableTrading: true, mcpTradeMode: "live", accountMode: "live" } as const;

// The last column joins the engine noted afterwards and the account mode. With null for the last
// engine, the practice folder decides: if it exists, the start is treated like one after practice
// and moves to Paper.
it.each<[next: "practice" | "real", last: LastEngine | null, hasPracticeFolder: boolean, becomes: string]>([
  ["real", "practice", true, "realMovedToPaper paper"],
  ["real", null, true, "realMovedToPaper paper"],
  ["real", null, false, "real live"],
  ["real", "real", true, "real live"],
  ["practice", "real", false, "practice live"],
  ["practice", null, false, "practice live"],
])("a Live account, %s after %s, practice folder %s: %s", (next, lastEngine, hasPracticeFolder, becomes) => {
  host.settings.patchConfig(settingsOfUser, { lastEngine });
  if (hasPracticeFolder) mkdirSync(join(folder, "data", "practice"), { recursive: true });
  // Taken after the setup, so that it holds exactly what a start finds.
  const before = host.settings.getState();
  rememberEngine(host, folder, next === "practice");
  // The second start must add nothing: after a move the noted engine is "realMovedToPaper", which
  // matches no branch, so one save stays one.
  rememberEngine(host, folder, next === "practice");

  const state = host.settings.getState();
  expect(`${state.lastEngine} ${state.config.accountMode}`).toBe(becomes);
  const { accountMode, terminalPaperMode } = state.config;
  // Apart from the two fields of the account mode, the config must survive the move, including the
  // user's trade mode.
  expect(state.config).toEqual({ ...before.config, accountMode, terminalPaperMode });
  // Mode and engine are never saved apart, and neither a restart nor a real engine as such saves anything.
  const isSaved = becomes !== "real live";
  // A first real engine is noted in memory only, which is why "real live" expects no save and an
  // unchanged file.
  expect(saved).toEqual(isSaved ? [state] : []);
  expect(readSettings().getState()).toEqual(isSaved ? state : before);
});

it("an open window forgets what the other kind of engine said, once", () => {
  host.settings.patchConfig({}, { lastEngine: "practice" });
  rememberEngine(host, folder, true);
  // Practice after practice is the same kind, so what the window shows still holds.
  expect(pushed).toEqual([]);
  rememberEngine(host, folder);
  // The noted engine is "real" by now, so this start sends no second message.
  rememberEngine(host, folder);
  expect(pushed).toEqual(["app:dataReset"]);
});

/** Nothing can be saved, as on a full disk, until the function that it returns is called. */
function refuseSaves(): () => void {
  // A folder under the name of the store's temporary file makes each save fail.
  const obstacle = join(folder, "settings.json.tmp");
  mkdirSync(obstacle);
  return () => rmdirSync(obstacle);
}

it("a full disk keeps no real engine from starting, nor the user's later choice of Live from the next start", () => {
  host.settings.patchConfig({}, { lastEngine: "practice" });
  const allowSaves = refuseSaves();
  // The account isn't Live here, so the engine is only held in memory and the blocked save doesn't
  // matter.
  rememberEngine(host, folder);
  allowSaves();
  // This save also carries the held "real" to the disk. Without it the restart would still find
  // "practice" and move the user's Live back to Paper.
  void changeConfig(host, { accountMode: "live" });
  host.settings = readSettings();
  rememberEngine(host, folder);
  expect(host.settings.getState().config.accountMode).toBe("live");
});

it("a start that can't save the move doesn't hide it from the next one", () => {
  host.settings.patchConfig(settingsOfUser, { lastEngine: "practice" });
  const allowSaves = refuseSaves();
  // A Live account has to be moved, and that needs a save, so here the failure must reach the
  // caller. The noted engine stays "practice", and the next call tries the move again.
  expect(() => rememberEngine(host, folder)).toThrow();
  allowSaves();
  rememberEngine(host, folder);
  expect(host.settings.getState()).toMatchObject({
    lastEngine: "realMovedToPaper",
    config: { accountMode: "paper", terminalPaperMode: true },
  });
});

it.each(["live", "paper"] as const)("the user's choice of %s holds at the next start", (accountMode) => {
  host.settings.patchConfig(settingsOfUser, { lastEngine: "practice" });
  rememberEngine(host, folder);
  // A change that doesn't touch the account mode is no choice of one, so the note of the move has
  // to stay.
  void changeConfig(host, { maxOpenPositions: 3 });
  expect(host.settings.getState().lastEngine).toBe("realMovedToPaper");
  void changeConfig(host, { accountMode });
  rememberEngine(host, folder);
  // `rememberEngine` leaves "realMovedToPaper" as it is, so "real" comes from the change of mode
  // before it. The chosen mode then holds even if it is Live.
  expect(host.settings.getState()).toMatchObject({ lastEngine: "real", config: { accountMode } });
});
