import {
  existsSync,
  fstatSync,
  fsyncSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { normalizeProfile } from "#model/profiles/normalizeProfile";
import { defaultAppState } from "#model/state/appState";
import { FileSettingsStore } from "./fileSettingsStore";

vi.mock("node:fs", async (load) => {
  const fs = await load<typeof import("node:fs")>();
  return { ...fs, fsyncSync: vi.fn(fs.fsyncSync) };
});

let folder: string;
let reports: string[];
const fileOf = (name: string) => join(folder, name);
const openingsIn = (name: string) => JSON.parse(readFileSync(fileOf(name), "utf8")).config.maxOpenPositions;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "tavrek-settings-"));
  reports = [];
});

afterEach(() => {
  vi.useRealTimers();
  rmSync(folder, { recursive: true });
});

/** Every store is a new start of the application on the same files. */
function startAgain(): FileSettingsStore {
  return new FileSettingsStore({
    dataFolder: join(folder, "data"),
    vaultPath: () => join(folder, "vault.json"),
    report: (line) => reports.push(line),
  });
}

function saveTwice(): void {
  const store = startAgain();
  store.patchConfig({ maxOpenPositions: 1 });
  store.patchConfig({ maxOpenPositions: 2 });
}

test("a first start writes the defaults, and the vault waits for a choice of the user's", () => {
  const store = startAgain();
  expect(store.getState()).toEqual(defaultAppState);
  store.saveState({ ...store.getState(), startMinimized: true });
  expect(existsSync(fileOf("vault.json"))).toBe(false);
  store.patchConfig({});
  expect(openingsIn("vault.json")).toBe(25);
});

test("the file holds the whole state as plain JSON", () => {
  const store = startAgain();
  const profile = normalizeProfile({ id: "p_1", name: 'Line\n  "customProfiles": ', config: { rules: [] } });
  const config = { ...defaultConfig, customProfiles: [] };
  const state = store.saveState({ ...store.getState(), config, customProfiles: profile ? [profile] : [] });
  expect(readFileSync(fileOf("data/settings.json"), "utf8")).toBe(JSON.stringify(state, null, 2));
});

const damages: [string, string | null][] = [
  ["deleted", null],
  ["emptied", ""],
  ["truncated", '{ "config": { "maxOpenPos'],
  ["filled with zeros", "\0".repeat(100)],
  ["replaced by null", "null"],
  ["replaced by a list", "[]"],
  ["replaced by an empty record", "{}"],
];

test.each(damages)("settings survive a file that was %s", (_, rubbish) => {
  saveTwice();
  const damage = () => {
    if (rubbish === null) rmSync(fileOf("data/settings.json"));
    else writeFileSync(fileOf("data/settings.json"), rubbish);
  };
  damage();
  expect(startAgain().getState().config.maxOpenPositions).toBe(2);

  rmSync(fileOf("vault.json"));
  damage();
  const store = startAgain();
  const { maxOpenPositions } = store.getState().config;
  // Without the vault there is the backup, one save behind.
  expect(maxOpenPositions).toBe(1);
  expect(reports.at(-1)).toContain("settings.json.bak");

  store.saveState({ ...store.getState(), startMinimized: true });
  expect(openingsIn("data/settings.json.bak")).toBe(1);
  expect(openingsIn("vault.json")).toBe(1);
  const kept = readdirSync(fileOf("data")).filter((name) => name.includes(".corrupt-"));
  expect(kept.length > 0).toBe(rubbish !== null);
});

test("settings that an editor saved with a byte-order mark are no damaged ones", () => {
  saveTwice();
  const path = fileOf("data/settings.json");
  const edited = readFileSync(path, "utf8").replace('"maxOpenPositions": 2', '"maxOpenPositions": 7');
  writeFileSync(path, `\ufeff${edited}`);
  expect(startAgain().getState().config.maxOpenPositions).toBe(7);
});

test.each([
  ["the backup when a save could not reach the vault", { backup: 2, vault: 1 }, 1],
  ["the vault when two saves were too quick for the clock of the file system", { backup: 1, vault: 1 }, 2],
])("a deleted file comes back from %s", (_, savedAt, openings) => {
  saveTwice();
  rmSync(fileOf("data/settings.json"));
  utimesSync(fileOf("data/settings.json.bak"), savedAt.backup, savedAt.backup);
  utimesSync(fileOf("vault.json"), savedAt.vault, savedAt.vault);
  expect(startAgain().getState().config.maxOpenPositions).toBe(openings);
});

test.each([
  ["settings alone were deleted", "live"],
  ["whole folder was deleted: it had bought within seconds", "paper"],
])("settings come back where the %s", (_, accountMode) => {
  mkdirSync(fileOf("data/data"), { recursive: true });
  startAgain().patchConfig({ accountMode: "live", maxOpenPositions: 3 });
  rmSync(fileOf(accountMode === "live" ? "data/settings.json" : "data"), { recursive: true });
  expect(startAgain().getState().config).toMatchObject({ accountMode, maxOpenPositions: 3 });
});

test("an older file that a backup brought back starts nothing that was stopped since", () => {
  startAgain().patchConfig({ accountMode: "live", enableTrading: true, maxOpenPositions: 3 });
  const older = readFileSync(fileOf("data/settings.json"));
  startAgain().patchConfig({ accountMode: "paper", crypto15mEnabled: true, maxOpenPositions: 4 });
  writeFileSync(fileOf("data/settings.json"), older);
  utimesSync(fileOf("data/settings.json"), 1, 1);
  expect(startAgain().getState().config).toMatchObject({
    accountMode: "paper",
    enableTrading: true,
    crypto15mEnabled: false,
    maxOpenPositions: 3,
  });
});

test("the last choice comes back although the clock was set back before it", () => {
  startAgain().patchConfig({ accountMode: "live" });
  const ahead = Date.now() / 1000 + 7200;
  utimesSync(fileOf("data/settings.json"), ahead, ahead);
  startAgain().patchConfig({ accountMode: "paper" });
  writeFileSync(fileOf("data/settings.json"), "");
  expect(startAgain().getState().config.accountMode).toBe("paper");
});

test("a power cut right after a save doesn't bring back the settings before it", () => {
  const store = startAgain();
  store.patchConfig({ enableTrading: true });
  let afterPowerCut = "";
  // Which file has the name is only on the disk once the folder is.
  vi.mocked(fsyncSync).mockImplementation((file) => {
    if (fstatSync(file).isDirectory()) afterPowerCut = readFileSync(fileOf("data/settings.json"), "utf8");
  });
  store.patchConfig({ enableTrading: false });
  vi.mocked(fsyncSync).mockReset();
  expect(afterPowerCut).toContain('"enableTrading": false');
});

test("a crash between two steps of a save costs that save at most", () => {
  saveTwice();
  for (const name of ["settings.json.tmp", "settings.json.bak.tmp", "settings.json.bak"]) {
    writeFileSync(fileOf(`data/${name}`), '{ "config": {');
  }
  const store = startAgain();
  expect(store.getState().config.maxOpenPositions).toBe(2);
  store.patchConfig({ maxOpenPositions: 3 });
  expect([openingsIn("data/settings.json"), openingsIn("data/settings.json.bak")]).toEqual([3, 2]);
});

test("a save that fails says so and leaves the settings and every file as they were", () => {
  saveTwice();
  mkdirSync(fileOf("data/settings.json.tmp"));
  const store = startAgain();
  expect(() => store.patchConfig({ maxOpenPositions: 3 })).toThrow();
  expect(store.getState().config.maxOpenPositions).toBe(2);
  expect([openingsIn("data/settings.json"), openingsIn("data/settings.json.bak")]).toEqual([2, 1]);

  rmSync(fileOf("data/settings.json"));
  expect(() => startAgain().getState()).toThrow();
  expect([openingsIn("data/settings.json.bak"), openingsIn("vault.json")]).toEqual([1, 2]);
});

test("a stop that a full disk refused is on the disk once there is room: the next start had traded again", () => {
  vi.useFakeTimers();
  const store = startAgain();
  store.patchConfig({ enableTrading: true });
  mkdirSync(fileOf("data/settings.json.tmp"));
  expect(() => store.patchConfig({ enableTrading: false })).toThrow();
  vi.advanceTimersByTime(60_000);
  rmSync(fileOf("data/settings.json.tmp"), { recursive: true });
  vi.advanceTimersByTime(60_000);
  expect(startAgain().getState().config.enableTrading).toBe(false);
  expect(vi.getTimerCount()).toBe(0);
});

test("settings that can neither be read nor kept are not replaced by defaults", () => {
  mkdirSync(fileOf("data/settings.json"), { recursive: true });
  expect(() => startAgain().getState()).toThrow("EISDIR");
});

test("nobody changes a state, or the defaults, behind the store's back", () => {
  const store = startAgain();
  const state = store.patchConfig({ copyWallets: ["0x1"] });
  expect(() => state.config.copyWallets.push("0x2")).toThrow(TypeError);
  expect(() => state.config.rules.push({ field: "edge", op: ">", value: 1 })).toThrow(TypeError);
  expect(store.resetConfig().config.copyWallets).toEqual([]);
});

test("a reset keeps what belongs to the account", () => {
  const store = startAgain();
  store.saveState({ ...store.getState(), activeProfileId: "p_1", activePerpsProfileId: "p_2" });
  store.patchConfig({
    accountMode: "live",
    mcpPort: 1,
    aiEnabled: true,
    enableTrading: true,
    maxOpenPositions: 9,
  });
  const state = store.resetConfig();
  expect(state).toMatchObject({ activeProfileId: null, activePerpsProfileId: null });
  expect(state.config).toEqual({
    ...defaultConfig,
    accountMode: "live",
    terminalPaperMode: false,
    mcpPort: 1,
    aiEnabled: true,
  });
});
